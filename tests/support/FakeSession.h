// The dialogs around a session, answered by the test.
#pragma once

#include <functional>

#include "shell/app/SessionControl.h"

class FakeSession : public SessionControl {
 public:
  std::function<Logout()> logout = [] { return Logout::SaveLayout; };
  std::function<void()> lock = [] {};

  bool RunLogonDialog() override { return false; }
  void endLogonDialog() override {}
  bool onLogonRefused(const LogonRefusal&) override { return false; }
  bool onLinkRefused(LinkFailure) override { return false; }
  bool registerComputer() override { return false; }
  void endRegistration() override {}
  void onRegistrationLogon() override {}
  bool onRegistrationLinkLost() override { return false; }
  bool changePin(const QString&, bool) override { return false; }
  void endPinChange() override {}
  bool chooseAccounts() override { return false; }
  void endAccountChoice() override {}
  bool showRiskNotice(const std::function<void()>&) override { return false; }
  void endRiskNotice() override {}
  void showCalendarNotice(const CApiReplyData&) override {}
  bool remindOfPinChange() override { return false; }
  bool runRiskQuiz(const QString&) override { return false; }
  std::optional<QString> reconnect(bool, LinkFailure) override { return std::nullopt; }
  void lockScreen() override { lock(); }
  Logout askToLogOut() override { return logout(); }
};
