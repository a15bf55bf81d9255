#include "core/XmlNode.h"
#include "gallery/Scenes.h"
#include "shell/app/CHalvexClientApp.h"

std::vector<Scene> sessionScenes() {
  const auto session = []() -> SessionControl& { return theApp().session(); };
  return {
      {"logon", [=] { session().RunLogonDialog(); }},
      {"registration", [=] { session().registerComputer(); }},
      {"pin-forced", [=] { session().changePin(QStringLiteral("8@1@2@1@1"), false); }},
      {"pin-first", [=] { session().changePin(QStringLiteral("8@1@2@1@1"), true); }},
      {"pin-reminder", [=] { session().remindOfPinChange(); }},
      {"accounts", [=] { session().chooseAccounts(); }},
      {"risk-notice", [=] { session().showRiskNotice(); }},
      {"risk-quiz", [=] { session().runRiskQuiz(QStringLiteral("CBBC")); }},
      {"reconnect-lost", [=] { session().reconnect(true, {}); }},
      {"reconnect-failed", [=] { session().reconnect(false, {}); }},
      {"lock", [=] { session().lockScreen(); }},
      {"logout", [=] { session().askToLogOut(); }},
  };
}
