// The base of all dialogs. They belong to the main window and so outlive the window that asked; they stand over
// whatever is on top, and in the middle of the screen while the main window is hidden.
//
// Enter presses the button that has the focus, else the default one. Which keys and clicks a dialog hears at all is in
// DialogKeys.h.
#pragma once

#include <QDialog>
#include <QPointer>

class DialogKeys;

class ProgramDialog : public QDialog {
 public:
  ProgramDialog();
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
  bool event(QEvent* event) override;

 protected:
  void keyPressEvent(QKeyEvent* event) override;
  bool focusNextPrevChild(bool next) override;
  // While the screen is locked, only what guards or ends the session comes up by itself.
  virtual bool standsOverLock() const { return false; }

 private:
  static QWidget* workBehind();
  void place();
  QRect placeAside() const;

  DialogKeys* const keys_;
  QPointer<const QWidget> subject_;
  bool isExpected_ = false, isAnswered_ = false;
  bool hadKeyboard_ = false;  // until it closed
};
