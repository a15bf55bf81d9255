#include "shell/frame/CloseSequence.h"

#include <QCoreApplication>

#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/LayoutCommands.h"
#include "shell/requests/RequestWatch.h"
#include "shell/views/CMdiBackground.h"

bool CloseSequence::isToAsk() const {
  const CHalvexClientApp& app = theApp();
  // Before the desktop has been shown, there is nothing to save and no window to stay in.
  return app.isConnected() && frame_.isVisible() && !app.m_bForcedOff;
}

// Asks before the program leaves requests unanswered: the user would take a refused order or payment for done.
bool CloseSequence::mayLeaveAnswers() const {
  return !frame_.requestWatch().isWaiting() || CMessageDlg::Ask(Text::ProductName, Text::LeaveUnanswered);
}

void CloseSequence::OnClose() {
  if (state_ == State::Ending) {
    theModel().settings.keepUnanswered();
    theApp().StopThreads();
    frame_.hide();
    QCoreApplication::exit(0);
    return;
  }
  if (!isToAsk()) return end(false);
  if (state_ == State::Asking) return;

  state_ = State::Asking;
  using Logout = SessionControl::Logout;
  const Logout answer = frame_.desktop().agreesToCloseAll() ? theApp().session().askToLogOut() : Logout::Cancel;
  const bool isMeant = state_ != State::Ending && answer != Logout::Cancel && mayLeaveAnswers();
  if (state_ == State::Ending) return;  // the session was ended while a question stood
  state_ = State::Open;
  if (isMeant) end(answer == Logout::SaveLayout);
}

void CloseSequence::end(bool saveLayout) {
  state_ = State::Ending;
  theApp().m_bClosing = true;
  frame_.stopTimers();
  if (!saveLayout || !theApp().layout().isOpen()) return frame_.PostClose();

  frame_.SaveLayout();
  // Not the whole window: the alert that the layout was not saved lies inside it, and has to be answered.
  for (QWidget* part : std::initializer_list<QWidget*>{frame_.menuWidget(), frame_.centralWidget(), frame_.statusBar()})
    part->setEnabled(false);
  patience_.startOnce(std::chrono::seconds(10), [this] { onSaved(false); });
  theModel().settings.FlushSettings([this](bool taken) { onSaved(taken); });
}

void CloseSequence::onSaved(bool taken) {
  if (std::exchange(isSettled_, true)) return;  // the answer has come after the time limit
  if (!taken) CAlertDlg::Show(theModel().settings.keepUnanswered() ? kLayoutSavedLater : kLayoutNotSaved);
  frame_.PostClose();
}
