#include "platform/windows/Application.h"

#include <QAbstractButton>
#include <QAbstractItemView>
#include <QComboBox>
#include <QMouseEvent>
#include <QThread>
#include <QWindow>

#include <algorithm>

#include "platform/Clock.h"
#include "platform/MessageQueue.h"
#include "platform/UsersTurn.h"
#include "platform/windows/FieldChanges.h"
#include "platform/windows/FrameDialogs.h"
#include "platform/windows/FrameUse.h"
#include "platform/windows/Hand.h"
#include "platform/windows/InputState.h"
#include "platform/windows/InputUse.h"
#include "platform/windows/KeyChain.h"
#include "platform/windows/KeyboardStays.h"
#include "platform/windows/MdiArea.h"
#include "platform/windows/WordFields.h"

namespace platform {
namespace {

Turn::Whose ofCurrentFrame() {
  return Application::input().lastPress.wasIn(FrameUse::current()) ? Turn::Awaited : Turn::Others;
}

// A message that was posted in the user's turn is handled in the user's turn. Any other is judged by the window that it
// reaches.
Turn::Mark turnOf(const HandlerCall& call) {
  const auto& posted = call.turn();
  if (posted && posted->whose == Turn::User) return *posted;
  return {ofCurrentFrame(), posted ? posted->askedAt : std::chrono::milliseconds(), {}};
}

qintptr callGuarded(const HandlerCall& call) {
  const FrameUse use(dynamic_cast<const QObject*>(&call.target));
  const auto [whose, askedAt, pressedAt] = turnOf(call);
  const Turn turn(whose, askedAt, pressedAt);
  const KeyboardStays stays;
  return call();
}

// Whose doing this event is. Nothing for events that follow from another, as painting and a moved focus do.
std::optional<Turn::Whose> whoseDoing(const QEvent& event) {
  switch (event.type()) {
    case QEvent::KeyPress:
    case QEvent::KeyRelease:
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseButtonRelease:
    case QEvent::ShortcutOverride:
    case QEvent::InputMethod:
    case QEvent::Wheel:
    case QEvent::ContextMenu:
      return Turn::User;
    case QEvent::Timer:
    case QEvent::MetaCall:
    case QEvent::SockAct:
      return ofCurrentFrame();
    default:
      return event.type() >= QEvent::User ? std::optional(ofCurrentFrame()) : std::nullopt;
  }
}

// When the user pressed the key or button of this event. Events are stamped in 32 bits, by the clock that stands still
// while the computer sleeps. A window system on another computer has a clock of its own, and some events have no stamp:
// those count as pressed now.
std::chrono::milliseconds pressTime(const QEvent& event) {
  using std::chrono::milliseconds;
  constexpr quint32 kLongestPause = 60'000;
  if (!event.isInputEvent()) return {};
  const auto now = std::chrono::duration_cast<milliseconds>(std::chrono::steady_clock::now().time_since_epoch());
  const quint32 late = quint32(now.count()) - quint32(static_cast<const QInputEvent&>(event).timestamp());
  return steadyNow() - milliseconds(late < kLongestPause ? late : 0);
}

// True for Shift+F10, the menu key of keyboards that have none.
bool isMenuKey(const QEvent& event) {
  if (event.type() != QEvent::KeyPress) return false;
  const auto& key = static_cast<const QKeyEvent&>(event);
  return key.key() == Qt::Key_F10 && key.modifiers() == Qt::ShiftModifier;
}

// True when a control gets a letter with Alt or Super held: no window has taken that as a hotkey. A field would write
// the letter all the same, and a list choose by it. AltGr counts as neither: it does write.
bool isLetterOfHotkey(const QObject& receiver, const QEvent& event) {
  if (event.type() != QEvent::KeyPress || !receiver.isWidgetType() || QApplication::activePopupWidget()) return false;
  const auto& key = static_cast<const QKeyEvent&>(event);
  return (key.modifiers() & (Qt::AltModifier | Qt::MetaModifier)) && !key.text().isEmpty();
}

// True for Space and Enter with Ctrl, Shift or Alt at a button or a list, which only the key alone presses or chooses.
// Ctrl+Space switches an input method on, and must not confirm an order.
bool isNoPress(const QObject& receiver, const QEvent& event) {
  const bool isPressed = qobject_cast<const QAbstractButton*>(&receiver) || qobject_cast<const QComboBox*>(&receiver) ||
                         qobject_cast<const QAbstractItemView*>(&receiver);
  if (event.type() != QEvent::KeyPress || !isPressed) return false;
  const auto& key = static_cast<const QKeyEvent&>(event);
  constexpr Qt::Key keys[] = {Qt::Key_Space, Qt::Key_Return, Qt::Key_Enter};
  return (key.modifiers() & (Qt::ControlModifier | Qt::ShiftModifier | Qt::AltModifier | Qt::MetaModifier)) &&
         std::ranges::find(keys, key.key()) != std::end(keys);
}

struct KeyCopy : QKeyEvent {
  KeyCopy(const QKeyEvent& key, const QString& text, bool isRepeat)
      : QKeyEvent(key.type(), key.key(), key.modifiers(), key.nativeScanCode(), key.nativeVirtualKey(),
                  key.nativeModifiers(), text, isRepeat, quint16(key.count())) {
    setTimestamp(key.timestamp());
  }
};

bool openContextMenu(QWidget& focus) {
  const QPoint at = focus.inputMethodQuery(Qt::ImCursorRectangle).toRect().center();
  QContextMenuEvent menu(QContextMenuEvent::Keyboard, at, focus.mapToGlobal(at));
  return QCoreApplication::sendEvent(&focus, &menu);
}

// True for each event of a stray click: the press, the moves with the button held, and the release.
bool isOfStrayClick(const QWidget& control, const QEvent& event) {
  LastPress& last = Application::input().lastPress;
  switch (event.type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
      last.note(control, static_cast<const QMouseEvent&>(event));
      return last.isStray();
    case QEvent::MouseMove:
      return last.isStray() && last.wasClick() && static_cast<const QMouseEvent&>(event).buttons();
    case QEvent::MouseButtonRelease:
      return last.isStray() && last.wasClick();
    default:
      return false;
  }
}

// True for an event that its receiver must not get, or not yet.
bool isHeldBack(QObject& receiver, const QEvent& event) {
  if (event.type() == QEvent::DeferredDelete) return InputUse::postponesDeleting(&receiver);
  if (!receiver.isWidgetType()) return false;
  // A field that takes no words gets no composed text: the user was composing it in another field, and has left that.
  if (event.type() == QEvent::InputMethod) return !takesWords(static_cast<const QWidget&>(receiver));
  if (event.type() == QEvent::UpdateRequest && MessageQueue::ofThisThread().comesBeforePainting()) {
    QCoreApplication::postEvent(&receiver, new QEvent(QEvent::UpdateRequest), Qt::LowEventPriority);
    return true;
  }
  auto& widget = static_cast<QWidget&>(receiver);
  if (Application::input().keyboardPlace.hides(receiver, event.type()) || KeyboardStays::hides(&receiver, event.type()))
    return true;
  const bool isStray = isOfStrayClick(widget, event);
  if (isStray) emit Application::hand().clickLost(&widget);
  return isStray;
}

// A single click in place of the second of a double click, when the user has pressed a key between the two. Else null.
std::unique_ptr<QEvent> asOwnClick(const QObject& receiver, const QEvent& event) {
  const bool isSecond = event.type() == QEvent::MouseButtonDblClick && receiver.isWidgetType();
  if (!isSecond || !Application::input().lastPress.wasKey()) return nullptr;
  const auto& click = static_cast<const QMouseEvent&>(event);
  auto own = std::make_unique<QMouseEvent>(QEvent::MouseButtonPress, click.position(), click.scenePosition(),
                                           click.globalPosition(), click.button(), click.buttons(), click.modifiers(),
                                           click.pointingDevice());
  own->setTimestamp(click.timestamp());
  return own;
}

// The composed text without zero width spaces, if it has any; else null. Cangjie and Quick under IBus show one while
// the user composes, and it stays in the text when they click elsewhere meanwhile.
std::unique_ptr<QEvent> withoutZeroWidthSpaces(const QEvent& event) {
  constexpr QChar kZeroWidthSpace(0x200B);
  if (event.type() != QEvent::InputMethod) return nullptr;
  const auto& composed = static_cast<const QInputMethodEvent&>(event);
  QString text = composed.commitString();
  if (!text.contains(kZeroWidthSpace)) return nullptr;
  auto clean = std::make_unique<QInputMethodEvent>(composed.preeditString(), composed.attributes());
  clean->setCommitString(text.remove(kZeroWidthSpace), composed.replacementStart(), composed.replacementLength());
  return clean;
}

// The key without the modifiers that are still held from the switch of an input method. Null when there are none.
std::unique_ptr<QEvent> withoutSwitch(const QKeyEvent& press, KeyTaker* mainWindow) {
  const Qt::KeyboardModifiers own = Application::input().switchKeys.modifiersOf(press, mainWindow);
  if (own == press.modifiers()) return nullptr;
  auto alone = std::make_unique<KeyCopy>(press, SwitchKeys::textOf(press, own), press.isAutoRepeat());
  alone->setModifiers(own);
  return alone;
}

// The click, movement or release of the mouse without the Ctrl of Ctrl+Space, with which a click would select one more
// order. Null when that is not held.
std::unique_ptr<QEvent> withoutSwitch(const QMouseEvent& mouse) {
  const bool hasCtrl = mouse.modifiers() & Qt::ControlModifier;
  if (!hasCtrl || !Application::input().switchKeys.isCtrlOfSpace()) return nullptr;
  std::unique_ptr<QMouseEvent> alone(mouse.clone());
  alone->setModifiers(mouse.modifiers() & ~Qt::ControlModifier);
  return alone;
}

// The event as it should have come, when the system tells it wrongly. Else null.
std::unique_ptr<QEvent> corrected(const QObject& receiver, const QEvent& event, KeyTaker* mainWindow) {
  if (auto click = asOwnClick(receiver, event)) return click;
  if (auto text = withoutZeroWidthSpaces(event)) return text;
  const bool isMouse = event.type() >= QEvent::MouseButtonPress && event.type() <= QEvent::MouseMove;
  if (receiver.isWindowType() && isMouse) return withoutSwitch(static_cast<const QMouseEvent&>(event));
  if (receiver.isWindowType() && (event.type() == QEvent::KeyPress || event.type() == QEvent::KeyRelease)) {
    const auto& key = static_cast<const QKeyEvent&>(event);
    const bool isRepeat = Application::heldKeys().isRepeat(key);
    if (isRepeat != key.isAutoRepeat()) return std::make_unique<KeyCopy>(key, key.text(), isRepeat);
    if (key.type() == QEvent::KeyPress) return withoutSwitch(key, mainWindow);
  }
  return nullptr;
}

// The window below a tip on which the user has pressed: the click is meant for what the tip covers. The tip is hidden.
// Null for any other event.
QWindow* belowTip(const QObject& receiver, const QEvent& event) {
  const bool isPress = event.type() == QEvent::MouseButtonPress || event.type() == QEvent::MouseButtonDblClick;
  if (!isPress || !receiver.isWindowType() || static_cast<const QWindow&>(receiver).type() != Qt::ToolTip)
    return nullptr;
  const QPoint at = static_cast<const QMouseEvent&>(event).globalPosition().toPoint();
  for (QWidget* window : QApplication::topLevelWidgets())
    if (window->windowHandle() == &receiver) window->hide();
  QWidget* below = QApplication::widgetAt(at);
  return below ? below->window()->windowHandle() : nullptr;
}

// The control that the user has clicked beside an open menu or list. Under X11 and Wayland, that click only closes the
// menu or list, and never reaches the control. Null for any other event.
QWidget* missingClick(const QObject& receiver, const QEvent& event) {
  const QWidget* menu = QApplication::activePopupWidget();
  const bool isPress = event.type() == QEvent::MouseButtonPress && receiver.isWindowType();
  const QString system = QGuiApplication::platformName();
  if (!menu || !isPress || !(system == u"xcb" || system.startsWith(u"wayland"))) return nullptr;
  const QPoint at = static_cast<const QMouseEvent&>(event).globalPosition().toPoint();
  const bool isBeside = !menu->geometry().contains(at);
  QWidget* there = isBeside ? QApplication::widgetAt(at) : nullptr;
  return there && !there->isAncestorOf(menu) ? there : nullptr;  // a click on the list itself closes it, as is meant
}

void prepareFor(const QEvent& event, QWidget& widget) {
  switch (event.type()) {
    case QEvent::Polish:
      return followChanges(widget);
    case QEvent::EnabledChange:
      return Application::input().keyboardPlace.noteEnabled(widget);
    case QEvent::Show:
      if (!widget.isModal()) return;
      if (MdiFrame* opener = FrameUse::current()) rememberOpener(widget, *opener);
      return KeyboardStays::bringBackNow();
    default:
      return;
  }
}

// The frame that becomes the active one by this event: a click or the focus has reached it.
MdiFrame* frameToActivate(QObject* receiver, QEvent::Type type) {
  if (type != QEvent::MouseButtonPress && type != QEvent::FocusIn) return nullptr;
  MdiFrame* frame = MdiFrame::around(receiver);
  return frame && frame->state() != MdiFrame::State::Minimised ? frame : nullptr;
}

bool isReachedByTab(const QEvent& event) {
  if (event.type() != QEvent::FocusIn) return false;
  const Qt::FocusReason why = static_cast<const QFocusEvent&>(event).reason();
  return why == Qt::TabFocusReason || why == Qt::BacktabFocusReason;
}

// Lists that drop down are windows of the desktop. A Wayland desktop gives them the keyboard some time after they have
// opened, and drops what is typed meanwhile. By X11, which such a desktop offers as well, no key is lost.
constexpr char kDisplay[] = "QT_QPA_PLATFORM", kX11First[] = "xcb;wayland";

int& preferX11(int& argc) {
  if (qEnvironmentVariableIsSet("DISPLAY") && !qEnvironmentVariableIsSet(kDisplay)) qputenv(kDisplay, kX11First);
  return argc;
}

}  // namespace

Application::Application(int& argc, char** argv)
    : QApplication(preferX11(argc), argv), hand_(new Hand), input_(new InputState) {
  if (qgetenv(kDisplay) == kX11First) qunsetenv(kDisplay);  // for this program only, not for those that it opens
  // Qt would move a widget by copying its pixels from the screen: also those of another widget that lies above it, and
  // moves as well.
  qputenv("QT_NO_FAST_MOVE", "1");
  wrapHandlersOfThisThread(callGuarded);
  installNativeEventFilter(&heldKeys_);
  installNativeEventFilter(&switchMessages_);
  installNativeEventFilter(&menuKeys_);
  installEventFilter(this);
}

// Leads keys to the windows that may take them. A screen reader hears of each key first, by a filter that comes before
// this one, and Qt delivers the key when the reader has answered. A hotkey that was taken any earlier would overtake
// the digits typed before it.
bool Application::eventFilter(QObject* receiver, QEvent* event) {
  return event->type() == QEvent::KeyPress && receiver->isWindowType() &&
         takeAlong(*receiver, static_cast<const QKeyEvent&>(*event), mainKeyTaker_);
}

Hand& Application::hand() { return *static_cast<Application*>(qApp)->hand_; }
InputState& Application::input() { return *static_cast<Application*>(qApp)->input_; }
const HeldKeys& Application::heldKeys() { return static_cast<Application*>(qApp)->heldKeys_; }

void Application::forgetInput() {
  *input_ = {};
  hand_->forget();
}

std::optional<std::chrono::milliseconds> Application::lastInputIn(const QWidget& whole) {
  return input().lastPress.timeIn(whole);
}
int Application::presses() { return input().lastPress.number(); }
bool Application::wasClick() { return input().lastPress.wasClick(); }

Application::~Application() { wrapHandlersOfThisThread(nullptr); }

bool Application::notify(QObject* receiver, QEvent* event) {
  if (QThread::currentThread() != thread()) return QApplication::notify(receiver, event);
  if (QWindow* below = belowTip(*receiver, *event)) {
    const auto& press = static_cast<const QMouseEvent&>(*event);
    QMouseEvent own(press.type(), below->mapFromGlobal(press.globalPosition()), press.globalPosition(), press.button(),
                    press.buttons(), press.modifiers(), press.pointingDevice());
    own.setTimestamp(press.timestamp());
    return notify(below, &own);
  }
  if (QWindow* behind = MenuKeys::behindClosed(*receiver, *event)) return notify(behind, event);
  if (const auto right = corrected(*receiver, *event, mainKeyTaker_)) {
    const bool done = notify(receiver, right.get());
    event->setAccepted(right->isAccepted());
    return done;
  }
  if (input_->typedAhead.holds(*receiver, *event)) return true;
  hand_->follow(*receiver, *event);
  if (isHeldBack(*receiver, *event)) return true;
  if (receiver->isWidgetType()) prepareFor(*event, *static_cast<QWidget*>(receiver));

  const FrameUse use(receiver);
  const InputUse input(receiver, *event);
  if (event->type() == QEvent::KeyPress && receiver->isWidgetType()) input_->lastPress.reach(focusWidget());
  std::optional<Turn> turn;
  if (const auto whose = whoseDoing(*event)) turn.emplace(*whose, std::chrono::milliseconds(), pressTime(*event));
  if (event->type() == QEvent::ShortcutOverride &&
      wantAlong(*receiver, *static_cast<QKeyEvent*>(event), mainKeyTaker_)) {
    event->accept();
    return true;
  }
  if (isNoPress(*receiver, *event)) return true;
  if (receiver->isWidgetType() && isMenuKey(*event)) return openContextMenu(*static_cast<QWidget*>(receiver));
  if (isLetterOfHotkey(*receiver, *event)) {
    const auto& key = *static_cast<QKeyEvent*>(event);
    KeyCopy silent(key, QString(), key.isAutoRepeat());
    const bool accepted = QApplication::notify(receiver, &silent);
    event->setAccepted(silent.isAccepted());
    return accepted;
  }

  if (QWidget* there = missingClick(*receiver, *event)) emit hand_->clickLost(there);
  QPointer<MdiFrame> reached = frameToActivate(receiver, event->type());
  if (reached) reached->area().activate(*reached, false);
  if (reached && isReachedByTab(*event)) reached->area().scrollToField(*static_cast<QWidget*>(receiver));
  const bool accepted = QApplication::notify(receiver, event);
  if (event->type() == QEvent::InputMethodQuery && receiver->isWidgetType() &&
      !takesWords(static_cast<QWidget&>(*receiver)))
    static_cast<QInputMethodQueryEvent*>(event)->setValue(Qt::ImEnabled, false);
  // A click beside the fields of a frame takes the keyboard from all of them: the frame gives it back to the last one.
  if (reached && event->type() == QEvent::MouseButtonPress && reached->isActive() &&
      !reached->isAncestorOf(QApplication::focusWidget()))
    reached->giveFocus();
  return accepted;
}

}  // namespace platform
