// Knows to which control the keyboard belongs.
//
// A main window has layers: its desktop, and above that each open modal dialog (InsideDialog.h). Only the front layer
// has the keyboard. Each layer remembers its own focused control, as Qt does for every widget (QWidget::focusWidget),
// and gets the keyboard back there when the layer above it has closed. A control that the program focuses in a lower
// layer waits there, and hears of nothing before.
//
// A control that is switched off while it has the keyboard keeps it. Qt would go on to the next control, which may be
// the button that places the order.
#pragma once

#include <QDialog>
#include <QEvent>
#include <QPointer>

#include <vector>

namespace platform {

// The modal dialog in front of all others, inside the main window or on the desktop. Null when there is none.
QWidget* frontDialog();
// The modal dialog inside the main window in which this part lies, or else its window of the desktop.
QWidget* dialogAround(const QWidget& part);
// The frame in which this part lies, or else dialogAround(part).
QWidget* windowAround(const QWidget& part);
// The control that has the keyboard in the layer of this part, or gets it when the layers above have closed.
QWidget* focusAround(const QWidget& part);
// True while Qt looks for another control because the focused one is being switched off. For focusNextPrevChild().
bool isSwitchingOff(const QWidget& part);

class KeyboardPlace {
 public:
  struct Layer {
    QDialog* dialog;
    QWidget* whole;           // all that belongs to the dialog, up to the main window
    QPointer<QWidget> first;  // the control that is to have the keyboard; null leaves the choice to Qt's order
  };

  void open(const Layer& layer);                                // when the dialog is about to appear
  void enterFront();                                            // when the dialog has appeared
  void close(const QDialog& dialog);                            // when the dialog is about to disappear
  const std::vector<Layer>& layers() const { return layers_; }  // without the desktop; the front one last

  // True for a focus event that its control must not get: the focus has gone behind the front dialog, and returns to
  // the dialog at once.
  bool hides(const QObject& receiver, QEvent::Type type);
  // Call this when a control gets QEvent::EnabledChange.
  void noteEnabled(QWidget& control);

 private:
  std::vector<Layer> layers_;
  bool isReturning_ = false;
};

}  // namespace platform
