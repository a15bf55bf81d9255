#include "shell/frame/FrameTimers.h"

#include "model/MarketTime.h"
#include "model/options/CurrentOptions.h"
#include "model/records/HotPickRules.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/NoticeRequests.h"
#include "shell/frame/StatusBar.h"
#include "shell/windows/WindowKind.h"

using namespace std::chrono_literals;

namespace {

void RequestHotPicks(CMainFrame& frame) { frame.SendRequest(BuildHotPicksRequest(theApp().GetUserID())); }

}  // namespace

FrameTimers::FrameTimers(CMainFrame& frame) : frame_(frame), lastHeartbeat_(platform::steadyNow()) {
  tick_.start(500ms, [this] { onTick(); });
}

void FrameTimers::ArmNoticeRequests() {
  noticesArmed_ = adsArmed_ = platform::steadyNow();
  RequestHotPicks(frame_);
}

void FrameTimers::onTick() {
  isHalfSecond_ = !isHalfSecond_;
  if (!isHalfSecond_) onSecond();
  frame_.statusPanes().blink();
  frame_.statusPanes().showKeyboardLocks();
}

void FrameTimers::onSecond() {
  const Milliseconds now = platform::steadyNow();
  sendHeartbeat(now);
  askForNotices(now);
  showClock();
  UpdateHotPickIndicator();
  UpdateServicesIndicator();
}

void FrameTimers::sendHeartbeat(Milliseconds now) {
  // Due 45 s after the last one; after a stall of more than a minute, at second 45 of the next minute.
  if ((now - lastHeartbeat_) % 60s < 45s) return;
  theApp().Heartbeat();
  lastHeartbeat_ = now;
}

void FrameTimers::askForNotices(Milliseconds now) {
  const QString user = theApp().GetUserID();
  if (noticesArmed_ && now - *noticesArmed_ >= 1s) {
    noticesArmed_.reset();
    frame_.SendRequest(BuildNoticeUnviewedRequest(user, currentOptions().importantNotices));
  }
  if (adsArmed_ && now - *adsArmed_ >= 2s) {
    adsArmed_.reset();
    frame_.SendRequest(BuildAdsUnviewedRequest(user));
  }
}

void FrameTimers::showClock() {
  const QDateTime now = platform::wallNow();
  const bool hasClockWindow = theApp().m_windows.find(WindowKind::ClockView);
  QString text = QLocale::c().toString(
      now, hasClockWindow ? QStringLiteral("dd-MMM-yyyy") : QStringLiteral("dd-MMM-yyyy   HH:mm:ss"));
  // All lists show Hong Kong's time, so it stands beside the local one. The day may differ, too.
  const bool isElsewhere = !isHongKongTimeHere();
  if (isElsewhere)
    text += QStringLiteral("   ") +
            asHongKongTime(QLocale::c().toString(platform::hongKongNow(), QStringLiteral("dd-MMM HH:mm:ss")));
  frame_.statusPanes().setClock(text, isElsewhere ? textOf(Text::ListsInHongKongTime) : QString());
}

void FrameTimers::UpdateHotPickIndicator() {
  const CMainStorage& model = theModel();
  const qint64 now = platform::wallNow().toSecsSinceEpoch();
  bool waits = false;
  if (!currentOptions().noHotPickReceive)
    for (const CHotPick& pick : model.system.HotPicks) waits |= !pick.IsViewed && isInEffect(pick, now);
  frame_.statusPanes().setWaiting(StatusBar::HotPicks, waits);
}

void FrameTimers::UpdateServicesIndicator() {
  bool waits = false;
  for (const CAccountService& offered : theModel().accounts.GetAccountServices())
    waits |= offered.StatusFlag.startsWith(u'Y');
  frame_.SetServiceWaiting(waits);
}
