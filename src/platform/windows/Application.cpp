#include "platform/windows/Application.h"

#include <QAbstractButton>
#include <QAbstractItemView>
#include <QAbstractSpinBox>
#include <QComboBox>
#include <QLineEdit>
#include <QMouseEvent>
#include <QThread>
#include <QWindow>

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
#include "platform/windows/PressStages.h"
#include "platform/windows/TypingKey.h"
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

// True for an event that its receiver must not get, or not yet.
bool isHeldBack(QObject& receiver, const QEvent& event) {
  if (event.type() == QEvent::DeferredDelete) return InputUse::postponesDeleting(&receiver);
  if (!receiver.isWidgetType()) return false;
  if (event.type() == QEvent::UpdateRequest && MessageQueue::ofThisThread().comesBeforePainting()) {
    QCoreApplication::postEvent(&receiver, new QEvent(QEvent::UpdateRequest), Qt::LowEventPriority);
    return true;
  }
  return Application::input().keyboardPlace.hides(receiver, event.type()) ||
         KeyboardStays::hides(&receiver, event.type());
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
      // The window is painted only once the desktop shows it: a Wayland desktop would keep the size that was painted
      // before. Qt marks a hidden window as shown, too, when one of its dialogs is.
      if (widget.isWindow() && !event.spontaneous()) widget.setAttribute(Qt::WA_Mapped, false);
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
  installNativeEventFilter(&menuKeys_);
  installEventFilter(this);
}

// Leads keys to the windows that may take them. A screen reader hears of each key first, by a filter that comes before
// this one, and Qt delivers the key when the reader has answered. A hotkey that was taken any earlier would overtake
// the digits typed before it.
bool Application::eventFilter(QObject* receiver, QEvent* event) {
  if (event->type() == QEvent::KeyRelease && receiver->isWindowType()) input_->lastPress.noteRelease();
  return event->type() == QEvent::KeyPress && receiver->isWindowType() &&
         takeAlong(*receiver, static_cast<const QKeyEvent&>(*event), mainKeyTaker_);
}

Hand& Application::hand() { return *static_cast<Application*>(qApp)->hand_; }
InputState& Application::input() { return *static_cast<Application*>(qApp)->input_; }
const HeldKeys& Application::heldKeys() { return static_cast<Application*>(qApp)->heldKeys_; }
MdiArea* Application::desktop() { return static_cast<Application*>(qApp)->desktop_; }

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
  if (endsAtWindow(*receiver, *event, mainKeyTaker_)) return true;
  hand_->follow(*receiver, *event);
  if (isHeldBack(*receiver, *event) || endsBeforeControl(*receiver, *event)) return true;
  if (receiver->isWidgetType()) prepareFor(*event, *static_cast<QWidget*>(receiver));

  const FrameUse use(receiver);
  const InputUse input(receiver, *event);
  if (event->type() == QEvent::KeyPress && receiver->isWidgetType()) input_->lastPress.reach(focusWidget());
  std::optional<Turn> turn;
  if (const auto whose = whoseDoing(*event)) turn.emplace(*whose, std::chrono::milliseconds(), pressTime(*event));
  if (endsAtControl(*receiver, *event, mainKeyTaker_)) return true;

  if (QWidget* there = missingClick(*receiver, *event)) emit hand_->clickLost(there);
  QPointer<MdiFrame> reached = frameToActivate(receiver, event->type());
  if (reached) reached->area().activate(*reached, false);
  if (reached && isReachedByTab(*event)) reached->area().scrollToField(*static_cast<QWidget*>(receiver));
  const bool accepted = QApplication::notify(receiver, event);
  const bool isKey = event->type() == QEvent::KeyPress && receiver->isWindowType();
  if (isKey && !event->isAccepted() && !isModifier(static_cast<QKeyEvent&>(*event)))
    qCDebug(pressLog, "no window and no control uses the key");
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
