// The base of all dialogs. They belong to the main window, and so outlive the window that opened them.
//
// A dialog lies inside the main window (platform::InsideDialog). It is a window of the desktop only while there is no
// main window to be seen, when it guards the session, and over another such window.
//
// Enter presses the button that has the focus, else the default one. DialogKeys.h tells which keys and clicks a dialog
// hears at all.
#pragma once

#include <QDialog>
#include <QPointer>

#include <optional>
#include <vector>

#include "platform/windows/TypedAhead.h"

class DialogKeys;
namespace platform {
class InsideDialog;
}

class ProgramDialog : public QDialog {
 public:
  ProgramDialog();
  ~ProgramDialog() override;
  void setVisible(bool visible) override;
  int exec() override;
  // Call this for a dialog that answers the user's own key, only later than usual, when they have typed nothing since.
  // It hears keys and clicks at once, like a dialog that the user has opened.
  void expect() { isExpected_ = true; }
  void done(int result) override;
  // Gives the keyboard to the button that refuses, for a question that the user may not expect. When they type on, the
  // keyboard returns to that button: the next Enter is not meant for the question.
  void beginWithRefusal(QWidget& button);

  // Shows the dialog as a note: it asks nothing of the user, and lies beside the window in which they type and click
  // on. Once closed, it is freed.
  void showAside();
  // Keeps the dialog from covering this window where there is room: the user is to look at it.
  void leaveInSight(const QWidget& subject) { subject_ = &subject; }
  // Call this when the user begins to work in a frame: notes that cover it go back to a corner.
  static void keepClearOf(const QWidget& frame);
  // Closes the newest note in the main window. False when there is none.
  static bool closeNote(const QWidget& mainWindow);

 protected:
  void keyPressEvent(QKeyEvent* event) override;
  bool focusNextPrevChild(bool next) override;
  // True for dialogs that guard or end the session: while the screen is locked, no others come up by themselves.
  virtual bool standsOverLock() const { return false; }
  // The greatest height at which the buttons stay in sight, in the main window or on the screen.
  int highest() const;

 private:
  static std::vector<ProgramDialog*> notesIn(const QWidget& mainWindow);  // visible ones, the newest last
  bool comesByItself() const;
  bool liesInside() const;
  bool isOverMainWindow() const;
  void appear();
  void disappear();
  void fitRoom();
  void centre();
  void lieAside();

  DialogKeys* const keys_;
  QPointer<platform::InsideDialog> inside_;
  std::optional<platform::TypedAhead::Pause> typedAhead_;  // from done() until exec() returns
  QPointer<const QWidget> subject_;
  bool isExpected_ = false, isAnswered_ = false, isRunning_ = false;
};
