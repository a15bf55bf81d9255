#include "shell/views/ProgramDialog.h"

#include <QAbstractButton>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPointer>
#include <QScreen>
#include <QTextEdit>
#include <QTimer>
#include <QWindow>

#include "controls/edit/SelectAllEdit.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/KeyTaker.h"
#include "platform/windows/KeyboardStays.h"
#include "platform/windows/StrayKeys.h"
#include "platform/windows/SwitchedOff.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/ScreenLock.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/ControlNames.h"

namespace {

constexpr std::chrono::milliseconds kRest{700};
constexpr std::chrono::seconds kLongRest(3);  // for who still waits for what a key has started that has not arrived

bool isEnter(const QKeyEvent& key) { return key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter; }

// With another key it is a hotkey of the windows behind, which may cancel or sell: it answers nothing.
bool isHotkeyWithEnter(const QKeyEvent& key) {
  return isEnter(key) && key.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::ShiftModifier);
}

bool isCommand(const QKeyEvent& key) {
  return key.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier);
}

bool isText(const QKeyEvent& key) {
  return !isCommand(key) && !key.text().isEmpty() && key.text().front().isPrint() && key.key() != Qt::Key_Space;
}

// Of the windows behind.
bool isHotkey(const QKeyEvent& key) {
  return (key.key() >= Qt::Key_F1 && key.key() <= Qt::Key_F35) || isHotkeyWithEnter(key);
}

bool isDeaf(const QWidget* focus) {
  const auto* page = qobject_cast<const QTextEdit*>(focus);
  return !focus || qobject_cast<const QAbstractButton*>(focus) || (page && page->isReadOnly());
}

// A letter or a digit where nothing takes it, or a hotkey of the windows behind.
bool isForNobody(const QKeyEvent& key, const QWidget* focus) { return isHotkey(key) || (isText(key) && isDeaf(focus)); }

bool leadsOn(const QKeyEvent& key) {
  constexpr Qt::Key keys[] = {Qt::Key_Tab, Qt::Key_Backtab, Qt::Key_Left, Qt::Key_Right, Qt::Key_Up, Qt::Key_Down};
  return std::ranges::find(keys, key.key()) != std::end(keys);
}

// Whether it would have changed what they are about to do.
bool tellThoseBehind(const QKeyEvent& key, QWidget* focusBehind) {
  bool matters = false;
  for (QWidget* widget = focusBehind; widget; widget = widget->parentWidget())
    if (auto* taker = dynamic_cast<platform::KeyTaker*>(widget)) matters |= taker->missKey(key);
  return matters;
}

// A dialog that no key or click has opened comes up under hands that are at something else. It hears keys once they
// have rested, or have clicked in it, and no click that was under way. Who types a code at its buttons has not seen it
// yet, however long it has stood there: the Enter that follows is meant for what lies behind it. There, only the
// beginning of a code or number has arrived: it goes, or the next hotkey would send it. The windows around it hear of
// each key that they have missed. An Enter that waits for a question of theirs does not answer this one, and no key of
// theirs leads to another of its buttons.
class BusyHandsFilter : public QObject {
 public:
  BusyHandsFilter(QWidget* dialog, QWidget* focusBehind, bool isExpected, bool isQuestion)
      : QObject(dialog),
        dialog_(*dialog),
        focusBehind_(focusBehind),
        isExpected_(isExpected),
        isQuestion_(isQuestion) {}

  bool eventFilter(QObject*, QEvent* event) override {
    const auto now = platform::steadyNow();
    if (event->type() == QEvent::MouseButtonPress) {
      rested_ = rested_ || now - shownAt_ >= kTimeToSee;
      return !rested_;
    }
    if (event->type() != QEvent::KeyPress) return false;
    const auto& key = *static_cast<QKeyEvent*>(event);
    if (isForNobody(key, dialog_.focusWidget())) {
      if (auto* interrupted = dynamic_cast<SelectAllEdit*>(focusBehind_.data()); interrupted && isText(key))
        interrupted->dropHalf();
      tellThoseBehind(key, focusBehind_);
      last_ = now;
      rested_ = isExpected_ = false;
      hasMissedKeys_ = true;
      return true;
    }
    if (rested_) return false;
    const auto rest = now - std::exchange(last_, now);
    if (isExpected_ && now - shownAt_ < kTimeToSee) return true;
    const bool isForBehind = isQuestion_ && isEnter(key) && std::exchange(hasMissedKeys_, false) && rest < kLongRest;
    const bool isTooEarly = rest < kRest || (leadsOn(key) && now - shownAt_ < kLongRest);
    if (!isExpected_ && (isTooEarly || isForBehind)) {
      tellThoseBehind(key, focusBehind_);
      return true;
    }
    rested_ = true;
    return false;
  }

 private:
  static constexpr std::chrono::milliseconds kTimeToSee{300};
  const QWidget& dialog_;
  const QPointer<QWidget> focusBehind_;
  const std::chrono::milliseconds shownAt_ = platform::steadyNow();
  std::chrono::milliseconds last_ = shownAt_;
  bool rested_ = false, isExpected_, hasMissedKeys_ = false;
  const bool isQuestion_;
};

// The desktop would give it to the newest window, perhaps a note beside the work that has come up meanwhile. Not before
// the work behind the dialog has gone on: until then its buttons are switched off.
void bringKeyboardBack() {
  QTimer::singleShot(0, &theApp().mainFrame(), [] {
    QWidget* modal = QApplication::activeModalWidget();
    QWidget& next = modal ? *modal : theApp().mainFrame();
    if (next.isVisible() && !next.isActiveWindow()) next.activateWindow();
  });
}

// A click that was under way as the dialog came up has led nowhere. The keys that follow are for what lies there.
void goTo(const QPoint& clicked) {
  QTimer::singleShot(0, &theApp().mainFrame(), [clicked] {
    QWidget* there = QApplication::activeModalWidget() ? nullptr : QApplication::widgetAt(clicked);
    auto* frame = platform::MdiFrame::around(there);
    if (!frame) return;
    const platform::Turn theirs(platform::Turn::User);
    frame->activate();
    if (there->focusPolicy() & Qt::ClickFocus) there->setFocus(Qt::MouseFocusReason);
  });
}

QRect onScreen(const QWidget& widget) { return {widget.mapToGlobal(QPoint()), widget.size()}; }

}  // namespace

// At the native window, which sees a key before the button that has the focus.
class ProgramDialog::AnswerFilter : public QObject {
 public:
  explicit AnswerFilter(ProgramDialog& dialog) : QObject(&dialog), dialog_(dialog) {}
  bool eventFilter(QObject*, QEvent* event) override {
    if (event->type() == QEvent::MouseButtonPress) last_ = Click;
    if (event->type() != QEvent::KeyPress) return false;
    const auto& key = *static_cast<QKeyEvent*>(event);
    const bool isForBehind = isForNobody(key, dialog_.focusWidget()) && !dialog_.takesHotkeys();
    const bool isForButtons = isEnter(key) || (leadsOn(key) && !dialog_.isNews()) || key.key() == Qt::Key_Space ||
                              key.key() == Qt::Key_Escape;
    const bool mayBeMissed = isForBehind || isCommand(key) || (isDeaf(dialog_.focusWidget()) && !isForButtons);
    if (mayBeMissed && tellThoseBehind(key, dialog_.openedFrom_))
      isAskingForOther_ = !dialog_.isNews() && isDeaf(dialog_.focusWidget());
    if (isForBehind && isEnter(key)) return true;
    // Whoever has just turned or changed the order would not confirm the one that is asked about.
    if (isEnter(key) && std::exchange(isAskingForOther_, false)) return waitForRest(), true;
    last_ = isEnter(key) ? Enter : key.key() == Qt::Key_Space ? Space : OtherKey;
    if (key.isAutoRepeat()) return isEnter(key) || key.key() == Qt::Key_Escape;
    if (isText(key)) busyAt_ = -kRest;
    if (!isEnter(key) || platform::steadyNow() - busyAt_ >= kRest) return false;
    waitForRest();
    tellThoseBehind(key, dialog_.openedFrom_);
    return true;
  }
  // The next Enter is still meant for something else: a code that nothing here has taken, or a dialog that lay above.
  void waitForRest() { busyAt_ = platform::steadyNow(); }
  enum Input { None, Click, Enter, Space, OtherKey };
  Input last() const { return last_; }

 private:
  const ProgramDialog& dialog_;
  bool isAskingForOther_ = false;
  std::chrono::milliseconds busyAt_ = -kRest;
  Input last_ = None;
};

ProgramDialog::ProgramDialog() : QDialog(&theApp().mainFrame()), answers_(new AnswerFilter(*this)) {
  setWindowIcon(CHalvexClientApp::GetAppIcon());
}

void ProgramDialog::setVisible(bool visible) {
  if (visible && !isVisible() && !testAttribute(Qt::WA_Moved)) place();
  QWidget* focusBehind = focusOfWork();
  QDialog::setVisible(visible);
  if (!visible || !windowHandle()) return;
  windowHandle()->installEventFilter(answers_);
  if (isNews()) answers_->waitForRest();
  if (platform::isUserActing()) openedFrom_ = focusBehind;
  // The first logon is what the user has started the program for: they may type their PIN at once.
  if (!platform::isUserActing() && platform::Application::hasBeenUsed()) {
    focusBehind_ = focusBehind;
    windowHandle()->installEventFilter(new BusyHandsFilter(this, focusBehind, isExpected_, !isNews()));
  }
  nameControls(*this);
}

// Another dialog may have come up by itself just before: the hands are still at what lies behind both.
QWidget* ProgramDialog::focusOfWork() {
  QWidget* focus = QApplication::focusWidget();
  QWidget* modal = QApplication::activeModalWidget();
  const auto* below = dynamic_cast<ProgramDialog*>(modal);
  if (below && below->focusBehind_ && !qobject_cast<QLineEdit*>(focus)) return below->focusBehind_;
  if (focus) return focus;
  return modal ? modal->focusWidget() : theApp().mainFrame().focusWidget();  // the desktop has yet to hand it back
}

// What follows is the user's doing, even where the dialog itself came up by itself.
int ProgramDialog::exec() {
  if (!standsOverLock() && !theApp().mainFrame().screenLock().waitForUser()) return Rejected;
  isAnswered_ = false;
  const int result = QDialog::exec();
  if (hadKeyboard_) bringKeyboardBack();
  if (isAnswered_) {
    platform::Turn::handOn();
    platform::KeyboardStays::letGo();
  }
  if (clickedBeside_ && focusBehind_) goTo(*clickedBeside_);
  return result;
}

void ProgramDialog::showAside() {
  setAttribute(Qt::WA_DeleteOnClose);
  setAttribute(Qt::WA_ShowWithoutActivating);
  adjustSize();
  move(placeAside().topLeft());
  theApp().mainFrame().screenLock().show(*this);
}

void ProgramDialog::keepClearOf(const QWidget& frame) {
  for (QWidget* window : QApplication::topLevelWidgets()) {
    auto* dialog = dynamic_cast<ProgramDialog*>(window);
    const bool isAside = dialog && dialog->isVisible() && dialog->testAttribute(Qt::WA_ShowWithoutActivating);
    if (isAside && dialog->frameGeometry().intersects(onScreen(frame))) dialog->move(dialog->placeAside().topLeft());
  }
}

void ProgramDialog::done(int result) {
  isAnswered_ = platform::isUserActing();
  hadKeyboard_ = isActiveWindow();
  QDialog::done(result);
  const auto how = isAnswered_ ? answers_->last() : AnswerFilter::None;
  auto* uncovered = dynamic_cast<ProgramDialog*>(QApplication::activeModalWidget());
  if (uncovered && how != AnswerFilter::Click) uncovered->answers_->waitForRest();
  // Its fields, and those of the main window, take Enter before any filter sees it.
  const QWidget& next = uncovered ? static_cast<QWidget&>(*uncovered) : theApp().mainFrame();
  if (how == AnswerFilter::Space || (how == AnswerFilter::Enter && (uncovered || takesSecondEnter())))
    platform::ignoreButtonKeysFor(kRest, next);
}

bool ProgramDialog::event(QEvent* event) {
  if (event->type() != platform::BlockedClicks::eventType()) return QDialog::event(event);
  clickedBeside_ = QCursor::pos();
  // It may have been for a price, which a pad was to take.
  const auto* clicked = platform::MdiFrame::around(QApplication::widgetAt(*clickedBeside_));
  for (platform::MdiFrame* frame : theApp().mainFrame().desktop().frames())
    if (auto* taker = dynamic_cast<platform::KeyTaker*>(frame->view()); taker && clicked && frame != clicked)
      taker->missClick();
  return true;
}

// Qt would hand it to the default button, and so confirm while the focus is on "Cancel".
void ProgramDialog::keyPressEvent(QKeyEvent* event) {
  if (isText(*event)) answers_->waitForRest();
  auto* button = qobject_cast<QAbstractButton*>(focusWidget());
  if (isEnter(*event) && button && !button->isCheckable())
    button->click();
  else
    QDialog::keyPressEvent(event);
}

bool ProgramDialog::focusNextPrevChild(bool next) {
  return platform::isSwitchingOff(*this) || QDialog::focusNextPrevChild(next);
}

void ProgramDialog::place() {
  ensurePolished();
  const QWidget* below = QApplication::activeModalWidget();
  // Stacked on it, though that dialog may end first.
  if (below) {
    winId();
    windowHandle()->setTransientParent(below->windowHandle());
  } else if (theApp().mainFrame().isVisible()) {
    below = &theApp().mainFrame();
  }
  const QRect screen = (below ? below->screen() : QGuiApplication::primaryScreen())->availableGeometry();
  if (!testAttribute(Qt::WA_Resized)) {
    adjustSize();  // stops at two thirds of the screen, which at 200 % cuts many a text short
    const QSize wanted = sizeHint(), most = screen.size() * .9;
    if (wanted.width() > screen.width() * 2 / 3 || wanted.height() > screen.height() * 2 / 3)
      resize(wanted.boundedTo(most));
  }
  QRect place({}, frameGeometry().size());
  place.moveCenter(below ? below->frameGeometry().center() : screen.center());
  move(std::clamp(place.left(), screen.left(), std::max(screen.left(), screen.right() - place.width())),
       std::clamp(place.top(), screen.top(), std::max(screen.top(), screen.bottom() - place.height())));
}

// Where it covers neither the window in use nor what it speaks of, nor another note: in a corner, or else beside them.
QRect ProgramDialog::placeAside() const {
  constexpr int margin = 32;  // also for its title
  CMdiBackground& desktop = theApp().mainFrame().desktop();
  const QRect all = onScreen(desktop).adjusted(margin, margin, -margin, -margin);
  std::vector<int> lefts = {all.right() + 1 - width(), all.left()}, tops = {all.bottom() + 1 - height(), all.top()};
  const auto placeOf = [&](const QWidget* frame) {
    if (!frame) return QRegion();
    const QRect place = onScreen(*frame);
    lefts.insert(lefts.end(), {place.left() - margin - width(), place.right() + margin});
    tops.insert(tops.end(), {place.top() - margin - height(), place.bottom() + margin});
    return QRegion(place);
  };
  const QRegion inUse = placeOf(desktop.activeFrame()), subject = placeOf(subject_);
  QRegion notes;
  for (const QWidget* window : QApplication::topLevelWidgets())
    if (window != this && window->isVisible() && window->testAttribute(Qt::WA_ShowWithoutActivating))
      notes += window->frameGeometry();
  for (const QRegion& taken : {inUse + subject + notes, inUse + subject, inUse})
    for (const int left : lefts)
      for (const int top : tops)
        if (const QRect place({left, top}, size()); all.contains(place) && !taken.intersects(place)) return place;
  return {all.topLeft(), size()};
}
