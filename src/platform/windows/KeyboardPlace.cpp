#include "platform/windows/KeyboardPlace.h"

#include <QApplication>
#include <QFocusEvent>
#include <QMainWindow>
#include <QScopedValueRollback>
#include <QVariant>
#include <QWindow>

#include <algorithm>

#include "platform/windows/Application.h"
#include "platform/windows/InputState.h"

namespace platform {
namespace {

constexpr char kHasHeard[] = "knowsThatItIsSwitchedOff";

using Layer = KeyboardPlace::Layer;

const std::vector<Layer>& layers() { return Application::input().keyboardPlace.layers(); }

bool isWithin(const QWidget& whole, const QWidget& part) { return &whole == &part || whole.isAncestorOf(&part); }

const Layer* layerAround(const QWidget& part) {
  const auto layer = std::ranges::find_if(layers(), [&](const Layer& each) { return isWithin(*each.whole, part); });
  return layer == layers().end() ? nullptr : &*layer;
}

// The control that had the keyboard before any dialog lay inside the window, or that has been focused there since.
QWidget* focusBelowDialogs(const QWidget& window) {
  const auto* mainWindow = qobject_cast<const QMainWindow*>(&window);
  return mainWindow && mainWindow->centralWidget() ? mainWindow->centralWidget()->focusWidget() : window.focusWidget();
}

// The control to which Qt would give the keyboard if the dialog were a window of the desktop.
QWidget* firstControl(const QDialog& dialog) {
  for (QWidget* next = dialog.nextInFocusChain(); next != &dialog; next = next->nextInFocusChain())
    if (next->focusPolicy() & Qt::TabFocus && !next->focusProxy() && dialog.isAncestorOf(next) && next->isEnabled() &&
        next->isVisibleTo(&dialog))
      return next;
  return nullptr;
}

// Hides the words that an input method offers for a field below the dialog. fcitx5 deletes their window by
// deleteLater() when the keyboard leaves the field, and so only after the dialog.
void hideOfferedWords() {
  for (QWindow* window : QGuiApplication::topLevelWindows())
    if (window->type() == Qt::ToolTip && !window->inherits("QWidgetWindow")) window->hide();
}

}  // namespace

QWidget* frontDialog() {
  if (QWidget* modal = QApplication::activeModalWidget()) return modal;
  QDialog* front = layers().empty() ? nullptr : layers().back().dialog;
  return front && front->isVisible() ? front : nullptr;
}

QWidget* dialogAround(const QWidget& part) {
  const Layer* layer = layerAround(part);
  return layer ? layer->dialog : part.window();
}

QWidget* windowAround(const QWidget& part) {
  MdiFrame* frame = MdiFrame::around(&part);
  return frame ? frame : dialogAround(part);
}

QWidget* focusAround(const QWidget& part) {
  if (const Layer* layer = layerAround(part)) return layer->dialog->focusWidget();
  QWidget* focus = part.window()->focusWidget();
  return focus && !layerAround(*focus) ? focus : focusBelowDialogs(*part.window());
}

bool isSwitchingOff(const QWidget& part) {
  const QWidget* focused = focusAround(part);
  return focused && !focused->isEnabled() && !focused->property(kHasHeard).isValid();
}

void KeyboardPlace::open(const Layer& layer) { layers_.push_back(layer); }

// Gives the keyboard to the first control of the front dialog, and sends it a focus event as of the Tab key: a field
// then selects its text, as in a window of the desktop.
void KeyboardPlace::enterFront() {
  const auto& [dialog, whole, chosen] = layers_.back();
  QWidget* first = chosen && chosen != dialog ? chosen.data() : firstControl(*dialog);
  if (!first || !first->isEnabled()) first = dialog;
  first->setFocus(Qt::ActiveWindowFocusReason);
  QFocusEvent entered(QEvent::FocusIn, Qt::TabFocusReason);
  QCoreApplication::sendEvent(first, &entered);
  hideOfferedWords();
}

void KeyboardPlace::close(const QDialog& dialog) {
  const auto closed = std::ranges::find(layers_, &dialog, &Layer::dialog);
  if (closed == layers_.end()) return;
  const bool wasInFront = closed + 1 == layers_.end();
  layers_.erase(closed);
  if (!wasInFront) return;
  QWidget* next = layers_.empty() ? focusBelowDialogs(*dialog.window()) : layers_.back().dialog->focusWidget();
  // Qt focuses no control that is switched off, and the dialog would hear no key.
  if (!layers_.empty() && !(next && next->isEnabled())) next = layers_.back().dialog;
  if (next && next->isVisible()) next->setFocus(Qt::ActiveWindowFocusReason);
}

bool KeyboardPlace::hides(const QObject& receiver, QEvent::Type type) {
  if ((type != QEvent::FocusIn && type != QEvent::FocusOut) || layers_.empty() || !receiver.isWidgetType())
    return false;
  if (isReturning_) return true;
  QDialog& front = *layers_.back().dialog;
  const auto isBelow = [&front](const QWidget* widget) {
    return widget && widget->window() == front.window() && !isWithin(front, *widget);
  };
  if (!front.isVisible()) return false;
  const auto& control = static_cast<const QWidget&>(receiver);
  const QWidget* now = QApplication::focusWidget();
  if (type == QEvent::FocusOut) return isBelow(now) && !isBelow(&control);
  if (!isBelow(&control)) return false;
  const QScopedValueRollback returning(isReturning_, true);
  QWidget* own = front.focusWidget();
  if (&control == now) (own ? own : &front)->setFocus(Qt::ActiveWindowFocusReason);
  return true;
}

// Gives the keyboard to a control that is switched on and was to have it. Qt does not give it to one that is switched
// off, such as the button that has opened a dialog.
void KeyboardPlace::noteEnabled(QWidget& control) {
  if (!control.isEnabled()) {
    if (focusAround(control) == &control) control.setProperty(kHasHeard, true);
    return;
  }
  control.setProperty(kHasHeard, {});
  if (!control.window()->focusWidget() && focusAround(control) == &control)
    control.setFocus(Qt::ActiveWindowFocusReason);
}

}  // namespace platform
