// The frame of a dialog that lies inside the main window: a caption, a line around it, and the dialog.
//
// The desktop gives the keyboard to a window of its own only after a while, and drops the keys that are pressed
// meanwhile. Inside the main window the keyboard moves from one control to another, and no key is lost
// (KeyboardPlace.h).
//
// Nothing behind a modal dialog hears a key or a click. A note, which is not modal, leaves both to the windows behind:
// no control of it takes the keyboard. Notes lie below every modal dialog.
#pragma once

#include <QDialog>
#include <QMainWindow>

#include <optional>
#include <vector>

#include "look/Look.h"

namespace platform {

class InsideDialog : public QWidget {
  Q_OBJECT

 public:
  // Call this when the dialog is about to appear. It comes to the middle of the main window, until it is moved.
  InsideDialog(QDialog& dialog, QWidget& mainWindow, const look::ZoneColours& colours);
  // Call this when the dialog has disappeared. The dialog belongs to the main window as before, and this frame will be
  // freed.
  void end();

  void moveTo(const QPoint& place);            // in the main window
  void moveBeside(const QWidget& part);        // of the main window, if there is room
  QDialog* dialog() const { return dialog_; }  // null when it has disappeared

  // The size of the largest dialog for which the main window has room.
  static QSize roomIn(const QWidget& mainWindow);

 protected:
  bool eventFilter(QObject* watched, QEvent* event) override;
  void paintEvent(QPaintEvent* event) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseMoveEvent(QMouseEvent* event) override;
  void mouseReleaseEvent(QMouseEvent* event) override;
  void leaveEvent(QEvent* event) override;
  // A key that the dialog does not use goes to no window behind. Nor does Tab, when the dialog has only one control.
  void keyPressEvent(QKeyEvent*) override {}
  bool focusNextPrevChild(bool) override { return true; }

 private:
  QRect closeBox() const;  // empty for a dialog that has to be answered
  void fitDialog();
  QPoint middle() const;
  void stayInside();
  void point(bool isAtCloseBox);

  QDialog* dialog_;
  const Qt::WindowFlags flags_;  // of the dialog as a window of the desktop
  const look::ZoneColours colours_;
  // Where the frame was last moved; it may stand elsewhere while the main window is too small.
  std::optional<QPoint> place_;
  std::optional<QPoint> heldAt_;  // while the caption is dragged
  bool isAtCloseBox_ = false;
};

// Finds the dialogs of a main window, or their frames: T is the class of either. The search leaves out the desktop,
// which has thousands of controls and no dialog.
template <class T>
std::vector<T*> dialogsOf(const QWidget& mainWindow) {
  const auto* window = qobject_cast<const QMainWindow*>(&mainWindow);
  std::vector<T*> found;
  for (QObject* part : mainWindow.children()) {
    if (window && part == window->centralWidget()) continue;
    if (auto* dialog = qobject_cast<T*>(part)) found.push_back(dialog);
    for (T* dialog : part->findChildren<T*>()) found.push_back(dialog);
  }
  return found;
}

}  // namespace platform
