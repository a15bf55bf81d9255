// The bar at the bottom of the main window: the link and its server on the left, then pages, the clock and notices that
// wait for the user. It only reports what was clicked.
#pragma once

#include <QStatusBar>

#include <array>

class BarButton;
class QHBoxLayout;
class QLabel;

class StatusBar : public QStatusBar {
  Q_OBJECT

 public:
  enum Link { Connected = 1, Ready = 2, Lost = 3, Connecting = 4 };
  enum Notice { Services, HotPicks, Alerts, NoticeCount };

  StatusBar();

  // In the user's language.
  void retext();
  void setServer(const QString& server);
  void setLink(Link link, bool isVerified);
  void setDataMissing(bool missing);
  void setClock(const QString& text, const QString& tip);
  void showKeyboardLocks();

  // A waiting notice blinks.
  void setWaiting(Notice notice, bool waiting);
  bool isWaiting(Notice notice) const { return waiting_[notice]; }
  void blink();

 signals:
  void basicPricePageWanted();
  void northboundPageWanted();
  void missingDataClicked();
  void clockClicked();
  void noticeClicked(StatusBar::Notice notice);
  void certificateWanted();

 private:
  BarButton* addButton(const char* name);
  QLabel* addText(const char* name, const QString& text = {});
  void addLine();
  void paintNotice(int notice);

  QHBoxLayout* row_;
  BarButton* link_;
  QLabel* server_;
  QLabel* connecting_;  // until the session is ready
  BarButton* missingData_;
  BarButton* basicPrice_;
  BarButton* northbound_;
  BarButton* clock_;
  std::array<BarButton*, NoticeCount> notices_;
  BarButton* security_;
  QLabel* capsLock_;
  QLabel* numLock_;

  std::array<bool, NoticeCount> waiting_{};
  bool blinkPhase_ = true;
};
