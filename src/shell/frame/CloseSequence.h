// Closes the program. The user is asked whether to save the layout, unless the session has ended without their wish.
// The program ends when the server has taken the settings, or has not answered for a while: they then wait on this
// computer for the next logon.
#pragma once

#include "platform/Clock.h"

class CMainFrame;

class CloseSequence {
 public:
  explicit CloseSequence(CMainFrame& frame) : frame_(frame) {}

  // Called for each Close message. Several may come.
  void OnClose();

 private:
  enum class State { Open, Asking, Ending };

  bool isToAsk() const;
  bool mayLeaveAnswers() const;
  void end(bool saveLayout);
  void onSaved(bool taken);

  CMainFrame& frame_;
  State state_ = State::Open;
  platform::Timer patience_;  // for the server's answer
  bool isSettled_ = false;
};
