#include "orders/options/OpenListKeys.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QKeyEvent>
#include <QLineEdit>
#include <QWindow>

#include "controls/combo/ListSearch.h"
#include "platform/Clock.h"
#include "platform/HandTimes.h"

namespace {

bool movesTheMark(int key) {
  return QList<int>{Qt::Key_Up, Qt::Key_Down, Qt::Key_PageUp, Qt::Key_PageDown}.contains(key);
}

bool staysInOpenList(int key) {
  return movesTheMark(key) ||
         QList<int>{Qt::Key_Escape, Qt::Key_Shift, Qt::Key_Control, Qt::Key_Alt, Qt::Key_CapsLock}.contains(key);
}

}  // namespace

OpenListKeys::OpenListKeys(QComboBox& list, Letters letters) : QObject(&list), list_(list), letters_(letters) {
  ListSearch::of(list);  // before this object, which sees each key first
  list.installEventFilter(this);
  list.view()->installEventFilter(this);
  list.view()->window()->installEventFilter(this);
}

bool OpenListKeys::isOpen(const QComboBox& list) { return list.view()->isVisible(); }

void OpenListKeys::drop(QComboBox& list) {
  ListSearch::of(list).open();
  if (list.currentIndex() < 0) list.view()->selectionModel()->clear();  // the first Down marks the first item
}

void OpenListKeys::takeMarkedItem() {
  const QModelIndexList marked = list_.view()->selectionModel()->selectedIndexes();
  if (marked.isEmpty()) return;
  list_.setCurrentIndex(marked.front().row());
  emit list_.activated(list_.currentIndex());
}

// Passes a click outside the list on to what lies there. X11 loses the click that closes a list, and the next keys
// would go to the old field.
bool OpenListKeys::passOn(const QMouseEvent& press) {
  QWidget* popup = list_.view()->window();
  const QPoint at = press.globalPosition().toPoint();
  if (popup->geometry().contains(at) || list_.rect().contains(list_.mapFromGlobal(at))) return false;
  popup->setAttribute(Qt::WA_NoMouseReplay);  // other systems pass it on themselves
  list_.hidePopup();
  const QWidget* below = QApplication::widgetAt(at);
  QWindow* window = below ? below->window()->windowHandle() : nullptr;
  if (window)
    QCoreApplication::postEvent(
        window, new QMouseEvent(press.type(), window->mapFromGlobal(press.globalPosition()), press.globalPosition(),
                                press.button(), press.buttons(), press.modifiers()));
  return true;
}

bool OpenListKeys::passOn(const QKeyEvent& key) {
  QKeyEvent again(QEvent::KeyPress, key.key(), key.modifiers(), key.nativeScanCode(), key.nativeVirtualKey(),
                  key.nativeModifiers(), key.text(), key.isAutoRepeat());
  again.setTimestamp(key.timestamp());
  QCoreApplication::sendEvent(list_.window()->windowHandle(), &again);
  return true;
}

bool OpenListKeys::hasItems(const QComboBox& list) { return list.count() > 1; }  // the first one is blank

// True for an arrow key that comes before the user can see the items: while there are none, or within 300 ms of another
// such key. If the list comes after the third of five presses of Down, the last two must not choose its second item.
bool OpenListKeys::isTooEarly(const QKeyEvent& key) {
  if (!movesTheMark(key.key())) return false;
  if (hasItems(list_) && platform::steadyNow() - lastEarlyKeyAt_ >= platform::kKeyInARow) return false;
  lastEarlyKeyAt_ = platform::steadyNow();
  emit keyMissed();
  return true;
}

// Opens a closed list when the user types a character, which would choose another item at once. What they type before
// the items have come is kept by the search, and marks one when the list opens.
bool OpenListKeys::openFor(QKeyEvent& typed) {
  if (list_.isEditable() || letters_ != MarkAnItem || !hasItems(list_) || !ListSearch::takes(typed)) return false;
  list_.showPopup();
  QCoreApplication::sendEvent(list_.view(), &typed);
  return true;
}

bool OpenListKeys::eventFilter(QObject* watched, QEvent* event) {
  const bool isPress = event->type() == QEvent::KeyPress;
  if (!list_.isEditable() && isPress && isTooEarly(static_cast<QKeyEvent&>(*event))) return watched == list_.view();
  if (watched == &list_) return isPress && openFor(static_cast<QKeyEvent&>(*event));
  if (watched != list_.view())
    return event->type() == QEvent::MouseButtonPress && passOn(static_cast<QMouseEvent&>(*event));
  if (!isPress) return false;
  auto& key = static_cast<QKeyEvent&>(*event);
  if (staysInOpenList(key.key())) return false;

  if (QLineEdit* edit = list_.lineEdit(); edit && ListSearch::takes(key)) {
    list_.view()->selectionModel()->clear();  // the mark was for the old text
    edit->event(event);
    return true;
  }
  if (letters_ == MarkAnItem && ListSearch::takes(key)) return false;
  takeMarkedItem();
  list_.hidePopup();
  return passOn(key);
}
