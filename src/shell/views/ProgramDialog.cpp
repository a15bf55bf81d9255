#include "shell/views/ProgramDialog.h"

#include <QAbstractButton>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPointer>
#include <QScreen>
#include <QTimer>
#include <QWindow>

#include "controls/edit/CFloatEdit.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/InputState.h"
#include "platform/windows/KeyTaker.h"
#include "platform/windows/KeyboardStays.h"
#include "platform/windows/SwitchedOff.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/ScreenLock.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/ControlNames.h"
#include "shell/views/CutShort.h"
#include "shell/views/DialogKeys.h"

using namespace dialogkeys;

namespace {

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

// In the middle of a number or a code.
bool isBeingTypedInto(const QWidget* field) {
  constexpr std::chrono::seconds kPause(3);  // between two figures, at the most
  const auto last = field ? platform::Application::lastInputIn(*field) : std::nullopt;
  return last && platform::steadyNow() - *last < kPause && isHalfTyped(field);
}

// Whoever goes on typing there as if nothing had happened would order something else.
void tellPadOfCut(const QWidget& field) {
  const auto* frame = platform::MdiFrame::around(&field);
  if (auto* form = frame ? dynamic_cast<platform::KeyTaker*>(frame->view()) : nullptr) form->missClick();
}

// It may have been for a price, which one of them was to take: the one at work, if it is a pad.
QWidget* tellPadsOfClick(const platform::MdiFrame& clicked, QWidget* work) {
  QWidget* pad = nullptr;
  for (platform::MdiFrame* frame : theApp().mainFrame().desktop().frames()) {
    auto* taker = dynamic_cast<platform::KeyTaker*>(frame->view());
    if (!taker || frame == &clicked || !taker->hasHotkeysInFields()) continue;
    taker->missClick();
    const bool isAtWork = frame->isAncestorOf(work);
    if (isAtWork || !pad) pad = isAtWork ? work : frame->view();
  }
  return pad;
}

bool isInPad(const QWidget* work) {
  const auto* frame = platform::MdiFrame::around(work);
  const auto* taker = frame ? dynamic_cast<const platform::KeyTaker*>(frame->view()) : nullptr;
  return taker && taker->hasHotkeysInFields();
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
    const bool isMissed = mayBeMissed && tellThoseBehind(key, dialog_.openedFrom_);
    // The next Enter does not confirm what is asked about here.
    if (isMissed) isAskingForOther_ = !dialog_.isNews() && isDeaf(dialog_.focusWidget());
    // It may lead to a pad, and the order that follows would pass for sent.
    if (isForBehind && !isMissed && !isText(key) && dialog_.isNews() && !isInPad(dialog_.openedFrom_))
      tellOfLostCommand(key, dialog_.openedFrom_);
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
  cameUpAt_ = platform::steadyNow();
  isOpenedByUser_ = platform::isUserActing();
  if (isOpenedByUser_) openedFrom_ = focusBehind;
  // The first logon is what the user has started the program for: they may type their PIN at once.
  if (!platform::isUserActing() && platform::Application::hasBeenUsed()) {
    focusBehind_ = focusBehind;
    hasCutShort_ = isBeingTypedInto(focusBehind);
    windowHandle()->installEventFilter(new BusyHandsFilter(this, focusBehind_, isExpected_, !isNews()));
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
  // Who has been interrupted at a code or number types it anew as often as they go on, and two in one are a wrong one.
  auto* interrupted = dynamic_cast<SelectAllEdit*>(workBehind());
  if (interrupted && platform::steadyNow() - cameUpAt_ >= kRest) {
    interrupted->QLineEdit::selectAll();
    if (hasCutShort_) {
      noteCutShort(*interrupted);
      tellPadOfCut(*interrupted);
    }
  }
  if (isAnswered_) {
    platform::Turn::handOn();
    platform::KeyboardStays::letGo();
  }
  if (clickedBeside_ && focusBehind_) goTo(*clickedBeside_);
  return result;
}

// Another window would close an open menu, and a click that is on its way to that would reach what lies beneath it.
void ProgramDialog::showAside() {
  constexpr std::chrono::milliseconds kNextLook(50);
  setAttribute(Qt::WA_DeleteOnClose);
  setAttribute(Qt::WA_ShowWithoutActivating);
  if (QApplication::activePopupWidget()) return QTimer::singleShot(kNextLook, this, &ProgramDialog::showAside);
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
  // A note beside the work has covered none.
  auto* uncovered = isModal() ? dynamic_cast<ProgramDialog*>(QApplication::activeModalWidget()) : nullptr;
  if (uncovered && how != AnswerFilter::Click) uncovered->answers_->waitForRest();
  // Its fields, and those of the main window, take Enter before any filter sees it.
  const QWidget& next = uncovered ? static_cast<QWidget&>(*uncovered) : theApp().mainFrame();
  if (how == AnswerFilter::Space || (how == AnswerFilter::Enter && (uncovered || takesSecondEnter())))
    platform::Application::input().strayKeys.ignoreFor(kRest, next);
}

bool ProgramDialog::event(QEvent* event) {
  if (event->type() != platform::BlockedClicks::eventType()) return QDialog::event(event);
  const QPoint at = QCursor::pos();
  QWidget* there = QApplication::widgetAt(at);
  const auto* clicked = platform::MdiFrame::around(there);
  if (platform::steadyNow() - cameUpAt_ < kRest) {
    clickedBeside_ = at;
    if (!isOpenedByUser_) tellOfLostClick(at);
  }
  if (!clicked) return true;
  QPointer<QWidget>& work = focusBehind_ ? focusBehind_ : openedFrom_;
  QWidget* pad = tellPadsOfClick(*clicked, work);
  // What is typed now is for that field, or else for the pad that a price was to fill.
  const bool isField = there->testAttribute(Qt::WA_InputMethodEnabled);
  if (work && (isField || pad)) work = isField ? there : pad;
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

// Where it covers neither the window in use nor what it speaks of, nor another note, nor what the mouse is on: in a
// corner, or else beside them.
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
  const QRegion mouse = QRect(QCursor::pos(), QSize(1, 1)) + QMargins(margin, margin, margin, margin);
  const QRegion inUse = placeOf(desktop.activeFrame()) + mouse, subject = placeOf(subject_);
  QRegion notes;
  for (const QWidget* window : QApplication::topLevelWidgets())
    if (window != this && window->isVisible() && window->testAttribute(Qt::WA_ShowWithoutActivating))
      notes += window->frameGeometry();
  for (const QRegion& taken : {inUse + subject + notes, inUse + subject, inUse})
    for (const int left : lefts)
      for (const int top : tops)
        if (const QRect place({left, top}, size()); all.contains(place) && !taken.intersects(place)) return place;
  return {{lefts.front(), tops.front()}, size()};  // forms and lists begin at the other end
}
