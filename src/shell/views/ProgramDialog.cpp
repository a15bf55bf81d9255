#include "shell/views/ProgramDialog.h"

#include <QAbstractButton>
#include <QKeyEvent>
#include <QLineEdit>
#include <QScreen>
#include <QTimer>
#include <QWindow>

#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/KeyTaker.h"
#include "platform/windows/KeyboardStays.h"
#include "platform/windows/SwitchedOff.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/ScreenLock.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/ControlNames.h"
#include "shell/views/DialogKeys.h"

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

QRect onScreen(const QWidget& widget) { return {widget.mapToGlobal(QPoint()), widget.size()}; }

}  // namespace

ProgramDialog::ProgramDialog() : QDialog(&theApp().mainFrame()), keys_(new DialogKeys(*this)) {
  setWindowIcon(CHalvexClientApp::GetAppIcon());
}

void ProgramDialog::setVisible(bool visible) {
  if (visible && !isVisible() && !testAttribute(Qt::WA_Moved)) place();
  if (visible) keys_->interrupt(workBehind());
  QDialog::setVisible(visible);
  if (!visible || !windowHandle()) return;
  // The first logon is what the user has started the program for: they may type their PIN at once.
  const bool isAwaited = isExpected_ || platform::isUserActing() || !platform::Application::hasBeenUsed();
  keys_->begin(!isAwaited);
  windowHandle()->installEventFilter(keys_);
  nameControls(*this);
}

// Behind another dialog that has only buttons, they are still where they were before it.
QWidget* ProgramDialog::workBehind() {
  QWidget* focus = QApplication::focusWidget();
  QWidget* modal = QApplication::activeModalWidget();
  const auto* below = dynamic_cast<ProgramDialog*>(modal);
  if (below && below->keys_->work() && !qobject_cast<QLineEdit*>(focus)) return below->keys_->work();
  if (focus) return focus;
  return modal ? modal->focusWidget() : theApp().mainFrame().focusWidget();  // the desktop has yet to hand it back
}

// What follows is the user's doing, even where the dialog itself came up by itself.
int ProgramDialog::exec() {
  if (!standsOverLock() && !theApp().mainFrame().screenLock().waitForUser()) return Rejected;
  isAnswered_ = false;
  const int result = QDialog::exec();
  if (hadKeyboard_) bringKeyboardBack();
  keys_->end();
  if (isAnswered_) {
    platform::Turn::handOn();
    platform::KeyboardStays::letGo();
  }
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
}

// A click beside it may have been meant for the order pad that lies there.
bool ProgramDialog::event(QEvent* event) {
  if (event->type() != platform::BlockedClicks::eventType()) return QDialog::event(event);
  const platform::MdiFrame* frame = platform::MdiFrame::around(QApplication::widgetAt(QCursor::pos()));
  if (auto* taker = frame ? dynamic_cast<platform::KeyTaker*>(frame->view()) : nullptr) taker->missClick();
  return true;
}

// Qt would hand it to the default button, and so confirm while the focus is on "Cancel".
void ProgramDialog::keyPressEvent(QKeyEvent* event) {
  auto* button = qobject_cast<QAbstractButton*>(focusWidget());
  if (DialogKeys::isEnter(*event) && button && !button->isCheckable())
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
