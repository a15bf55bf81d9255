// The base of all dialogs. They belong to the main window and so outlive the window that asked. A modal one lies inside
// it (platform::InsideDialog); without a main window, without room there, or when it guards the session, it is a window
// of the desktop.
//
// Enter presses the button that has the focus, else the default one. Which keys and clicks a dialog hears at all is in
// DialogKeys.h.
#pragma once

#include <QDialog>
#include <QPointer>

#include <vector>

#include "platform/windows/InsideDialog.h"

class DialogKeys;

class ProgramDialog : public QDialog {
 public:
  ProgramDialog();
  ~ProgramDialog() override { hide(); }
  void setVisible(bool visible) override;
  int exec() override;
  // It answers the user's own key, only later than usual, and they have typed nothing since: it hears them at once,
  // like one that they have opened.
  void expect() { isExpected_ = true; }
  // For what asks nothing of the user: beside the window in use, in which they type and click on. Closed, it is gone.
  void showAside();
  // Nor does it cover this window, at which the user is to look.
  void leaveInSight(const QWidget& subject) { subject_ = &subject; }
  // The user has taken such a dialog over what they now work in: it goes back to a corner.
  static void keepClearOf(const QWidget& frame);
  void done(int result) override;

 protected:
  void keyPressEvent(QKeyEvent* event) override;
  bool focusNextPrevChild(bool next) override;
  // While the screen is locked, only what guards or ends the session comes up by itself.
  virtual bool standsOverLock() const { return false; }
  // So that its buttons stay in sight, in the main window or on the screen.
  int highest() const;

 private:
  static std::vector<ProgramDialog*> notes();  // that lie beside the work now
  void appear();
  void place(const QWidget* below, const QRect& screen);
  QRect placeAside() const;

  DialogKeys* const keys_;
  QPointer<const QWidget> subject_;
  bool isExpected_ = false, isAnswered_ = false, isRunning_ = false, hasClosed_ = false;
  QPointer<platform::InsideDialog> inside_;
};
