#include "platform/windows/KeyChain.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QMenuBar>
#include <QWindow>

#include "platform/windows/Application.h"
#include "platform/windows/FrameUse.h"
#include "platform/windows/InputState.h"
#include "platform/windows/InsideDialog.h"
#include "platform/windows/MdiFrame.h"
#include "platform/windows/TypingKey.h"

namespace platform {
namespace {

// Lists say that they take text, too, as long as they are empty.
bool takesText(const QWidget& field) {
  return field.testAttribute(Qt::WA_InputMethodEnabled) && !qobject_cast<const QAbstractItemView*>(&field);
}

// The first along the way of which `asked` is true. Its handler may open a dialog, or close its own window.
template <class Ask>
bool anyAlong(QWidget* focus, KeyTaker* mainWindow, const QKeyEvent& key, const Ask& asked) {
  const FrameUse use(focus);
  bool isText = takesText(*focus) && editsText(key);
  for (QWidget* widget = focus; widget; widget = widget->isWindow() ? nullptr : widget->parentWidget()) {
    auto* taker = dynamic_cast<KeyTaker*>(widget);
    if (!taker || taker == mainWindow) continue;
    if (asked(*taker)) return true;
    if (taker->leavesToField(key)) return false;
    isText = isText && !taker->hasHotkeysInFields();
  }

  if (!mainWindow || isText || platform::frontDialog()) return false;
  const FrameUse ofNone(nullptr);  // a dialog that it opens has nothing to do with the focused frame
  return asked(*mainWindow);
}

// A control that is switched off keeps the keyboard, also behind a dialog; but Qt gives it no focus when that has gone.
QWidget* keptFocus() {
  QWidget* window = QApplication::activeWindow();
  QWidget* kept = window ? focusAround(*window) : nullptr;
  return kept && kept->isVisible() ? kept : window;
}

}  // namespace

bool passAlong(QObject* receiver, QEvent* event, KeyTaker* mainWindow) {
  const QEvent::Type type = event->type();
  if (type != QEvent::ShortcutOverride && type != QEvent::KeyPress) return false;
  if (QApplication::activePopupWidget()) return false;
  QWidget* focus = QApplication::focusWidget();
  if (!focus) focus = keptFocus();
  if (!focus) return false;
  auto* key = static_cast<QKeyEvent*>(event);
  // The way out of the menu bar, which stays lit when its menu has closed.
  if (qobject_cast<QMenuBar*>(focus) && key->key() == Qt::Key_Escape) return false;

  // At the native window a press is seen once; at the widgets, once for each parent that it passes.
  if (type == QEvent::KeyPress) {
    if (receiver != focus->window()->windowHandle()) return false;
    // Enter is pressed once, however long it is held: it would run through a form, and send it.
    const bool isEnter = key->key() == Qt::Key_Return || key->key() == Qt::Key_Enter;
    if (Application::input().strayKeys.isStray(*key, *focus) || (isEnter && key->isAutoRepeat())) return true;
    // Escape is meant for what the mouse holds, a window or the head of a column, whatever it is bound to.
    if (key->key() == Qt::Key_Escape && QGuiApplication::mouseButtons() & Qt::LeftButton) {
      MdiFrame* frame = MdiFrame::around(focus);
      return frame && frame->takeBackMove();
    }
    return anyAlong(focus, mainWindow, *key, [&](KeyTaker& t) { return t.takeKey(*key); });
  }
  if (receiver != focus) return false;

  if (!anyAlong(focus, mainWindow, *key, [&](KeyTaker& t) { return t.wantsKey(*key); })) return false;
  event->accept();
  return true;
}

}  // namespace platform
