// The frame of a dialog that lies inside the main window: a caption, a line around it, and the dialog.
//
// The desktop gives the keyboard to a window of its own only after a while, and drops keys that are pressed meanwhile.
// Inside, the keyboard moves from one control to another (DialogFocus.h), and no key is lost. Nothing behind a modal
// dialog hears a key or a click. A note, which is not modal, leaves the keyboard and all else to the windows there.
#pragma once

#include <QDialog>

#include <optional>

#include "platform/windows/DialogFocus.h"

namespace platform {

// The dialog inside the main window, or else the window of the desktop, in which this part lies.
QWidget* dialogAround(const QWidget& part);

class InsideDialog : public QWidget {
  Q_OBJECT

 public:
  static bool hasRoom(const QDialog& dialog, const QWidget& mainWindow);

  // Before the dialog appears: a modal one in the middle, a note where it was put.
  InsideDialog(QDialog& dialog, QWidget& mainWindow);
  // After it has closed: it belongs to the main window again, and this will be freed.
  void end();

  QRect placeOnScreen() const { return {mapToGlobal(QPoint()), size()}; }
  std::optional<DialogFocus> keyboard;  // of a modal one

 protected:
  bool eventFilter(QObject* watched, QEvent* event) override;
  void paintEvent(QPaintEvent* event) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseMoveEvent(QMouseEvent* event) override;
  void mouseReleaseEvent(QMouseEvent*) override { heldAt_.reset(); }
  // What the dialog leaves is for nobody. So is Tab when there is nowhere to go.
  void keyPressEvent(QKeyEvent*) override {}
  bool focusNextPrevChild(bool) override { return true; }

 private:
  friend QWidget* dialogAround(const QWidget& part);
  QRect closeBox() const;
  void fitDialog();
  void moveTo(const QPoint& place);
  void stayInside();

  QDialog& dialog_;
  const Qt::WindowFlags flags_;
  QPoint place_;  // where it lies as soon as the main window has room for that
  std::optional<QPoint> heldAt_;
};

}  // namespace platform
