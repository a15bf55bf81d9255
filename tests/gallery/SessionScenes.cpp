#include "gallery/Scenes.h"
#include "session/notices/CExchangeCalendarStatusDlg.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

void showMarketEvents() {
  std::vector<CExchangeCalendarStatus> days(3);
  for (int i = 0; CExchangeCalendarStatus & day : days) {
    day.Exchange = QStringLiteral("HKG");
    day.Date = ParseDateTime(QStringLiteral("202612") + QString::number(23 + i) + QStringLiteral("000000"));
    day.IsTradeDate = i < 2;
    day.IsHalfDay = i++ == 1;
  }
  CExchangeCalendarStatusDlg(std::move(days)).exec();
}

}  // namespace

std::vector<Scene> sessionScenes() {
  const auto session = []() -> SessionControl& { return theApp().session(); };
  return {
      {"logon", [=] { session().RunLogonDialog(); }},
      {"registration", [=] { session().registerComputer(); }},
      {"pin-forced", [=] { session().changePin(QStringLiteral("8@1@2@1@1"), false); }},
      {"pin-first", [=] { session().changePin(QStringLiteral("8@1@2@1@1"), true); }},
      {"pin-reminder", [=] { session().remindOfPinChange(); }},
      {"accounts", [=] { session().chooseAccounts(); }},
      {"risk-notice", [=] { session().showRiskNotice([] {}); }},
      {"risk-quiz", [=] { session().runRiskQuiz(QStringLiteral("CBBC")); }},
      {"market-events", showMarketEvents},
      {"reconnect-lost", [=] { session().reconnect(true, {}); }},
      {"reconnect-failed", [=] { session().reconnect(false, {}); }},
      {"lock", [=] { session().lockScreen(); }},
      {"logout", [=] { session().askToLogOut(); }},
  };
}
