// Decides which keys and clicks a dialog of the program hears.
//
// A dialog that comes up by itself comes while the user's hands are at something else. It hears no click for
// platform::kTypingPause, and no key until the user has pressed none for that long, or has clicked in it. A report
// waits for that pause even when the user has opened it: a double Enter would close it unread. A question waits for
// another pause when the user presses a key that none of its buttons takes: the Enter that follows is not meant for the
// question. Where the question has begun with the button that refuses, the keyboard goes back there, too. With a screen
// reader on, the next Enter then only has the question read out again, since that key has cut the reader short.
//
// The rest of a number or code that the user is typing still reaches its field. After the dialog, it is typed anew.
#pragma once

#include <QKeyEvent>
#include <QPointer>
#include <QWidget>

#include <chrono>

class SelectAllEdit;

class DialogKeys : public QObject {
 public:
  explicit DialogKeys(QWidget& dialog) : QObject(&dialog), dialog_(dialog) {}

  // Call this when the dialog is about to come up: by itself, while that widget has the keyboard; or with null.
  void interrupt(QWidget* work);
  void begin(bool isByItself);  // the dialog is there
  void end();                   // a modal dialog has closed
  // Gives the keyboard back to this button when something is typed that is not for the dialog.
  void returnTo(QWidget& button) { refusal_ = &button; }

 protected:
  // Filters the native window, which gets a key before the button that has the focus.
  bool eventFilter(QObject*, QEvent* event) override;

 private:
  bool isForDialog(const QKeyEvent& key) const;
  bool readAgain();
  bool isReport() const;

  QWidget& dialog_;
  QPointer<QWidget> refusal_;
  QPointer<SelectAllEdit> interrupted_;  // in which the user was typing as the dialog came by itself
  bool isRest_ = false;                  // they have pressed no other key since
  std::chrono::milliseconds hearsClicksAt_{}, lastKeyAt_{};
  bool awaitsPause_ = false;
  bool isUnread_ = false;  // a screen reader was on when a key came that no button takes
};
