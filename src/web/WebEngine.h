// What passes between the program and the web engine's plug-in. Nothing else of the program is known there.
#pragma once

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

// A page wants a window of its own.
struct WindowWish {
  QUrl address;
  bool isByUser = false;  // it follows a click or a key; else a script wants it unasked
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
};

// What a page tells.
class WebEngineEvents {
 public:
  virtual ~WebEngineEvents() = default;
  virtual bool mayOpen(const QUrl& address) = 0;  // asked before it goes there
  virtual void titleChanged(const QString& title) = 0;
  virtual void loaded() = 0;
  virtual void failed(const QString& cause) = 0;  // the server could not be reached
  virtual void died() = 0;                        // its process has ended
  virtual void said(const QString& text) = 0;     // in place of a message box
  // Null: it gets none.
  virtual WebEngineView* windowWanted(const WindowWish& wish) = 0;
  virtual void closeWanted() = 0;  // also of a window that nothing has come to
};

class WebEnginePlugin {
 public:
  virtual ~WebEnginePlugin() = default;
  // Its widget goes with it.
  virtual std::unique_ptr<WebEngineView> createView(WebEngineEvents& events) = 0;
};
