// What passes between the program and the web engine's plug-in. Nothing else of the program is known there.
#pragma once

#include <QByteArray>
#include <QMap>
#include <QString>
#include <QUrl>
#include <QtPlugin>

#include <memory>

class QWidget;

struct WebRequest {
  QUrl address;
  QByteArray post;  // sent as a form; empty: the page is only read
  QMap<QByteArray, QByteArray> headers;
};

// What a page tells.
class WebEngineEvents {
 public:
  virtual ~WebEngineEvents() = default;
  virtual bool mayOpen(const QUrl& address) = 0;  // asked before it goes there
  virtual void titleChanged(const QString& title) = 0;
  virtual void loaded(const QUrl& address, bool ok) = 0;
  // It wants a window of its own. Null: it gets none.
  virtual class WebEngineView* windowWanted() = 0;
};

class WebEngineView {
 public:
  virtual ~WebEngineView() = default;
  virtual QWidget* widget() = 0;
  virtual void load(const WebRequest& request) = 0;
  virtual void setHtml(const QString& html) = 0;
};

class WebEnginePlugin {
 public:
  virtual ~WebEnginePlugin() = default;
  // Its widget goes with it.
  virtual std::unique_ptr<WebEngineView> createView(WebEngineEvents& events) = 0;
};
#define WebEnginePlugin_iid "halvex.WebEnginePlugin/1"
Q_DECLARE_INTERFACE(WebEnginePlugin, WebEnginePlugin_iid)
