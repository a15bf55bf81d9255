// The interface between the program and the web engine's plug-in, which knows nothing else of the program.
#pragma once

#include <QAuthenticator>
#include <QByteArray>
#include <QMap>
#include <QString>
#include <QUrl>

#include <memory>

class QWidget;

struct WebRequest {
  QUrl address;
  QByteArray post;  // sent as a form; empty: the page is only read
  QMap<QByteArray, QByteArray> headers;
};

// A window that a page wants to open.
struct WindowWish {
  QUrl address;
  bool isByUser = false;  // after a click or key; false: a script opens it unasked
  bool isLink = false;    // the user has chosen a link to this very address
};

class WebEngineView {
 public:
  virtual ~WebEngineView() = default;
  virtual QWidget* widget() = 0;
  virtual QUrl address() const = 0;
  virtual void load(const WebRequest& request) = 0;
  virtual void setHtml(const QString& html, const QUrl& origin) = 0;
  virtual void forgetTitle() = 0;
  virtual double zoom() const = 0;  // 1: the page's own size
  virtual void setZoom(double zoom) = 0;
};

// What the plug-in tells the program about a page.
class WebEngineEvents {
 public:
  virtual ~WebEngineEvents() = default;
  virtual bool mayOpen(const QUrl& address) = 0;  // asked before the page goes there
  // The name and password for the proxy on the way to this address. Null: the page does without.
  virtual QAuthenticator proxyLogon(const QUrl& address) = 0;
  virtual void titleChanged(const QString& title) = 0;
  virtual void loaded() = 0;
  virtual void failed(const QString& cause) = 0;  // the server could not be reached
  virtual void died() = 0;                        // the process of the page has ended
  virtual void said(const QString& text) = 0;     // in place of a message box
  // Null: the page gets no window.
  virtual WebEngineView* windowWanted(const WindowWish& wish) = 0;
  virtual void closeWanted() = 0;  // the page closes itself, or its window has stayed empty
};

class WebEnginePlugin {
 public:
  virtual ~WebEnginePlugin() = default;
  // The view owns its widget.
  virtual std::unique_ptr<WebEngineView> createView(WebEngineEvents& events) = 0;
};
