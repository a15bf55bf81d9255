// The base of all dialogs. They belong to the main window and so outlive the window that asked; they stand over
// whatever is on top, and in the middle of the screen while the main window is hidden.
//
// Enter presses the button that has the focus, else the default one. A key that was held down before the dialog came up
// answers nothing, nor does an Enter after a code typed at one without a field: that hand has not seen it. When one has
// ended by a key, Enter counts again after a pause: a second press was meant for that.
#pragma once

#include <QDialog>
#include <QPointer>

class ProgramDialog : public QDialog {
 public:
  ProgramDialog();
  void setVisible(bool visible) override;
  int exec() override;
  // It answers the user's own key, only later than usual: they look out for it, and have typed nothing since. So it
  // hears them as soon as they can have seen it.
  void expect() { isExpected_ = true; }
  // For what asks nothing of the user: beside the window in use, in which they type and click on. Closed, it is gone.
  void showAside();
  // Nor does it cover this window, at which the user is to look.
  void leaveInSight(const QWidget& subject) { subject_ = &subject; }
  // Where the user was at work when it came up.
  QWidget* workBehind() const { return focusBehind_ ? focusBehind_ : openedFrom_; }
  // The user has taken such a dialog over what they now work in: it goes back to a corner.
  static void keepClearOf(const QWidget& frame);
  void done(int result) override;
  bool event(QEvent* event) override;

 protected:
  void keyPressEvent(QKeyEvent* event) override;
  bool focusNextPrevChild(bool next) override;
  // For one after which nobody presses Enter at once in the main window, unless by impatience.
  virtual bool takesSecondEnter() const { return false; }
  // For one that says what the user has to read: the second press of a double Enter must not close it.
  virtual bool isNews() const { return false; }
  // For one in which the user chooses them: Enter with Ctrl, Alt or Shift is one, too.
  virtual bool takesHotkeys() const { return false; }
  // While the screen is locked, only what guards or ends the session comes up by itself.
  virtual bool standsOverLock() const { return false; }

 private:
  class AnswerFilter;
  static QWidget* focusOfWork();
  void place();
  QRect placeAside() const;

  AnswerFilter* const answers_;
  QPointer<const QWidget> subject_;
  bool isAnswered_ = false, isExpected_ = false;
  bool isOpenedByUser_ = false;
  bool hasCutShort_ = false;       // a number or code that was being typed
  bool hadKeyboard_ = false;       // until it closed
  QPointer<QWidget> focusBehind_;  // where the user was at work, if it has come up by itself
  QPointer<QWidget> openedFrom_;   // the same, if they have opened it
  std::chrono::milliseconds cameUpAt_{};
  std::optional<QPoint> clickedBeside_;  // right then
};
