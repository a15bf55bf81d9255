// A web page in a window.
//
//   auto* page = new WebPage(this);
//   connect(page, &WebPage::titleChanged, this, &QuoteView::onTitle);
//   page->load(QUrl(address));
//
// The engine is loaded with the first page. Where there is none, texts are shown all the same, and an address as a link
// for the system's browser.
#pragma once

#include <QWidget>

#include <functional>
#include <memory>

#include "web/WebEngine.h"

class QTextBrowser;

class WebPage : public QWidget {
  Q_OBJECT

 public:
  explicit WebPage(QWidget* parent = nullptr);
  ~WebPage() override;

  // Before the main window is shown, when a page will stand in it: the first one makes its window anew.
  static void prepare();

  // Addresses other than http and https are refused, here and when the page itself wants to go there.
  void load(const QUrl& address) { load(WebRequest{address, {}, {}}); }
  void load(const WebRequest& request);
  void setHtml(const QString& html);

  // Asked before the page goes somewhere else. Not set: it may.
  std::function<bool(const QUrl&)> allowsAddress;
  // Asked when the page opens another window. Not set, or null: it opens none.
  std::function<WebPage*()> makeWindow;

 signals:
  void titleChanged(const QString& title);
  void loaded(const QUrl& address, bool ok);

 private:
  class Events;

  std::unique_ptr<Events> events_;
  std::unique_ptr<WebEngineView> engine_;  // after them: it still tells of its end
  QTextBrowser* text_ = nullptr;           // in place of the engine
};
