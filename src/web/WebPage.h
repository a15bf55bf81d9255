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
  // With an origin, the HTML counts as a page of that server, and its scripts may keep cookies.
  void setHtml(const QString& html, const QUrl& origin = {});
  // Shows the sentence below the page, with a button that calls `refresh`. An empty sentence hides it.
  void offerRefresh(const QString& sentence, std::function<void()> refresh);
  // The address of the page that is shown.
  QUrl address() const;
  // Lets `titleChanged` come again when the page sets the same title once more.
  void forgetTitle();
  // How much larger than usual the page is shown. The user changes it by Ctrl and the wheel.
  double zoom() const;
  void setZoom(double zoom);
  // True when the user has clicked or typed in this page, or in one that it has opened, within the last two seconds,
  // and nowhere else since: what the page does now may be the answer to it. Each click or key counts once.
  bool takeInput();
  // True when the last click or key in any page was within the last two seconds, and takeInput() has not counted it:
  // what the user has clicked there may still come.
  static bool isAnswerDue();

  // Says whether the page may go to an address. Not set: it may go to any.
  std::function<bool(const QUrl&)> allowsAddress;
  // Makes the window that a page wants to open. Null: there is none. Not set: a page that the user has asked for opens
  // in the system's browser.
  std::function<WebPage*(const WindowWish&)> makeWindow;

  // Keys that are typed into a page run no hotkey: a letter may be bound to cancelling orders.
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
  std::unique_ptr<WebEngineView> engine_;  // declared after `events_`, which it calls while it ends
  PlainPage* plain_ = nullptr;             // in place of the engine
  NoticeLine* const line_;
  QList<QPointer<WebPage>> opened_;
  std::function<void()> showAgain_;  // loads the last page once more
};
