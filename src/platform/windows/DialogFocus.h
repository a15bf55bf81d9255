// Where the keyboard belongs while a modal dialog lies inside the main window (InsideDialog.h).
//
// The dialog in front has it until it closes. Then it goes back to where it was, or to what the program has focused
// behind the dialog meanwhile: that waits, and hears of nothing before.
#pragma once

#include <QDialog>
#include <QEvent>
#include <QPointer>

namespace platform {

// The modal dialog in front of all others, inside the main window or on the desktop. Null when there is none.
QWidget* frontDialog();
// The control that has the keyboard in the dialog or window around this part, or gets it back when the dialogs in front
// of that have closed.
QWidget* focusAround(const QWidget& part);

class DialogFocus {
 public:
  explicit DialogFocus(QDialog& dialog);  // it is about to appear
  ~DialogFocus();
  void take();      // it has appeared
  void giveBack();  // it is about to close

  static bool hides(QObject& receiver, QEvent::Type type);
  static void noteEnabled(QWidget& control);  // it has heard whether it can be used

 private:
  friend QWidget* frontDialog();
  friend QWidget* focusAround(const QWidget& part);
  bool isOutside(const QWidget* widget) const;

  QDialog& dialog_;
  QPointer<QWidget> own_;
  QPointer<QWidget> behind_;
};

}  // namespace platform
