// Decides which keys and clicks a dialog of the program hears.
//
// One that comes up by itself comes under hands that are at something else. It hears no key and no click until they
// have rested for 0.7 seconds; after that, or after a click in it, it hears everything. So a report hears no key before
// that, though the user has opened it: a double Enter would close it unread. A question waits for another rest when
// something is typed that none of its buttons takes: the Enter that follows is not meant for it. Where the question has
// begun with the button that refuses, the keyboard goes back there, too.
//
// What it does not hear goes to nobody. But the windows behind learn which keys they have missed: an order pad shows
// its next order before that leaves, and half a number is not sent.
#pragma once

#include <QKeyEvent>
#include <QPointer>
#include <QWidget>

#include <chrono>

class SelectAllEdit;

class DialogKeys : public QObject {
 public:
  explicit DialogKeys(QWidget& dialog) : QObject(&dialog), dialog_(dialog) {}

  // The dialog is about to come up, while the user is at work in that widget.
  void interrupt(QWidget* work);
  void begin(bool isByItself);  // it is there
  void end();  // a modal one
  // The keyboard goes back to this button when something is typed that is not for the dialog.
  void returnTo(QWidget& button) { refusal_ = &button; }

  static bool isEnter(const QKeyEvent& key);

 protected:
  // At the native window, which sees a key before the button that has the focus.
  bool eventFilter(QObject*, QEvent* event) override;

 private:
  bool isForDialog(const QKeyEvent& key) const;
  bool isReport() const;
  bool tellWork(const QKeyEvent& key);

  QWidget& dialog_;
  QPointer<QWidget> work_;
  QPointer<QWidget> refusal_;
  QPointer<SelectAllEdit> interrupted_;  // the field in it, if the dialog has come by itself
  std::chrono::milliseconds hearsClicksAt_{}, lastKeyAt_{};
  bool awaitsRest_ = false;
  bool isInWord_ = false;  // or in a number, when it came
};
