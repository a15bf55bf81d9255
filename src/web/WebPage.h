// A web page in a window.
//
//   auto* page = new WebPage(this);
//   connect(page, &WebPage::titleChanged, this, &QuoteView::onTitle);
//   page->load(QUrl(address));
//
// The engine is loaded with the first page. Where there is none, texts are shown all the same, and an address as a link
// for the system's browser.
//
// A page is outside input. It opens no dialog, reads no file and starts no program; what it has to say, and what has
// gone wrong with it, stands in a line below it.
#pragma once

#include <QPointer>
#include <QWidget>

#include <chrono>
#include <functional>
#include <memory>

#include "platform/windows/KeyTaker.h"
#include "web/WebEngine.h"

class NoticeLine;
class PlainPage;

class WebPage : public QWidget, public platform::KeyTaker {
  Q_OBJECT

 public:
  explicit WebPage(QWidget* parent = nullptr);
  ~WebPage() override;

  // Starts the engine, which holds up the program for a moment: call it while the user cannot trade yet.
  static void prepare();

  // Addresses other than http and https are refused, here and when the page itself wants to go there.
  void load(const QUrl& address) { load(WebRequest{address, {}, {}}); }
  void load(const WebRequest& request);
  // With an origin it counts as a page of that server, whose scripts may then keep cookies.
  void setHtml(const QString& html, const QUrl& origin = {});
  // Below the page, with a button that shows it anew. No sentence takes it back.
  void offerRefresh(const QString& sentence, std::function<void()> refresh);
  // Where what is shown has come from.
  QUrl address() const;
  // A title that is set twice is told once, unless it was forgotten in between.
  void forgetTitle();
  // True once for each click or key of the last second in this page, or in one that it has opened: what the page does
  // now may be what the user wants.
  bool takeInput();

  // Asked before the page goes somewhere else. Not set: it may.
  std::function<bool(const QUrl&)> allowsAddress;
  // Asked when the page opens another window. Null: it opens none. Not set: what the user has asked for opens in the
  // system's browser.
  std::function<WebPage*(const WindowWish&)> makeWindow;

  // What is typed into a page is nobody's hotkey: a letter might cancel orders.
  bool takeKey(const QKeyEvent&) override { return false; }
  bool leavesToField(const QKeyEvent& key) const override;

 signals:
  void titleChanged(const QString& title);
  void loaded();
  void closeWanted();

 private:
  class Events;

  void loadWithoutEngine(const WebRequest& request);
  void openOutside(const QUrl& address);  // in the system's browser

  std::unique_ptr<Events> events_;
  std::unique_ptr<WebEngineView> engine_;  // after them: it still tells of its end
  PlainPage* plain_ = nullptr;             // in place of the engine
  NoticeLine* const line_;
  QList<QPointer<WebPage>> opened_;
  std::chrono::milliseconds takenInput_{};
  std::function<void()> showAgain_;  // what was asked for last
};
