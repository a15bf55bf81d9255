// The base of all dialogs. They belong to the main window, and so outlive the window that asked.
//
// A dialog lies inside the main window (platform::InsideDialog). It is a window of the desktop only while there is no
// main window to be seen, when it guards the session, and over another such window.
//
// Enter presses the button that has the focus, else the default one. Which keys and clicks a dialog hears at all is in
// DialogKeys.h.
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
  // It answers the user's own key, only later than usual, and they have typed nothing since: it hears them at once,
  // like one that they have opened.
  void expect() { isExpected_ = true; }
  void done(int result) override;
  // Gives the keyboard to the button that refuses, for a question that the user may not mean. It returns there when
  // they type on: the next Enter is then not for the question.
  void beginWithRefusal(QWidget& button);

  // Shows a note: it asks nothing of the user, and lies beside the window in which they type and click on. Closed, it
  // is gone.
  void showAside();
  // The note does not cover this window either, at which the user is to look.
  void leaveInSight(const QWidget& subject) { subject_ = &subject; }
  // The user has begun to work in this window: notes that cover it go back to a corner.
  static void keepClearOf(const QWidget& frame);
  // Closes the newest note in the main window. False when there is none.
  static bool closeNote(const QWidget& mainWindow);

 protected:
  void keyPressEvent(QKeyEvent* event) override;
  bool focusNextPrevChild(bool next) override;
  // While the screen is locked, only what guards or ends the session comes up by itself.
  virtual bool standsOverLock() const { return false; }
  // So that its buttons stay in sight, in the main window or on the screen.
  int highest() const;

 private:
  static std::vector<ProgramDialog*> notesIn(const QWidget& mainWindow);  // that can be seen, the newest last
  bool liesInside() const;
  bool isOverMainWindow() const;
  void appear();
  void disappear();
  void fitRoom();
  void centre();
  void lieAside();

  DialogKeys* const keys_;
  QPointer<platform::InsideDialog> inside_;
  std::optional<platform::TypedAhead::Pause> typedAhead_;  // from its end until exec() returns
  QPointer<const QWidget> subject_;
  bool isExpected_ = false, isAnswered_ = false, isRunning_ = false;
};
