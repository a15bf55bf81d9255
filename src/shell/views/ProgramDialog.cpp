#include "shell/views/ProgramDialog.h"

#include <QAbstractButton>
#include <QKeyEvent>
#include <QLineEdit>
#include <QScreen>
#include <QTimer>
#include <QWindow>

#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/InsideDialog.h"
#include "platform/windows/KeyTaker.h"
#include "platform/windows/KeyboardStays.h"
#include "platform/windows/SwitchedOff.h"
#include "platform/windows/InputState.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/ScreenLock.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/ControlNames.h"
#include "shell/views/DialogKeys.h"

namespace {

QRect onScreen(const QWidget& widget) { return {widget.mapToGlobal(QPoint()), widget.size()}; }

}  // namespace

ProgramDialog::ProgramDialog() : QDialog(&theApp().mainFrame()), keys_(new DialogKeys(*this)) {
  setWindowIcon(CHalvexClientApp::GetAppIcon());
}

void ProgramDialog::setVisible(bool visible) {
  if (!visible) {
    if (inside_ && isRunning_ && !std::exchange(hasClosed_, true)) platform::Application::input().typedAhead.wait();
    if (inside_ && inside_->keyboard) inside_->keyboard->giveBack();
    QDialog::setVisible(false);
    if (inside_) std::exchange(inside_, nullptr)->end();
    return;
  }
  keys_->interrupt(QApplication::focusWidget());
  if (!isVisible()) appear();
  QDialog::setVisible(true);
  if (inside_ && inside_->keyboard) inside_->keyboard->take();
  if (!window()->windowHandle()) return;
  // The first logon is what the user has started the program for: they may type their PIN at once.
  const bool isAwaited = isExpected_ || platform::isUserActing() || !platform::Application::hasBeenUsed();
  keys_->begin(!isAwaited);
  window()->windowHandle()->installEventFilter(keys_);
  nameControls(*this);
}

// What follows is the user's doing, even where the dialog itself came up by itself.
int ProgramDialog::exec() {
  if (!standsOverLock() && !theApp().mainFrame().screenLock().waitForUser()) return Rejected;
  isAnswered_ = false;
  isRunning_ = true;
  const int result = QDialog::exec();
  isRunning_ = false;
  if (std::exchange(hasClosed_, false)) platform::Application::input().typedAhead.goOn();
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

std::vector<ProgramDialog*> ProgramDialog::notes() {
  std::vector<ProgramDialog*> found;
  for (QDialog* dialog : theApp().mainFrame().findChildren<QDialog*>())
    if (auto* note = dynamic_cast<ProgramDialog*>(dialog); note && note->inside_ && !note->isModal())
      found.push_back(note);
  return found;
}

void ProgramDialog::keepClearOf(const QWidget& frame) {
  for (ProgramDialog* note : notes())
    if (note->inside_->placeOnScreen().intersects(onScreen(frame)))
      note->move(note->inside_->mapFromGlobal(note->placeAside().topLeft()));
}

void ProgramDialog::done(int result) {
  isAnswered_ = platform::isUserActing();
  QDialog::done(result);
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

int ProgramDialog::highest() const {
  const CMainFrame& around = theApp().mainFrame();
  const bool isInside = !standsOverLock() && around.isVisible() && !around.isMinimized();
  const int screenful = screen()->availableGeometry().height() - 2 * look::kCaption;
  return isInside ? std::min(around.height() - look::kCaption - 1, screenful) : screenful;
}

void ProgramDialog::appear() {
  ensurePolished();
  CMainFrame& mainFrame = theApp().mainFrame();
  const QWidget* below = QApplication::activeModalWidget();
  if (!below && mainFrame.isVisible()) below = &mainFrame;
  const QRect screen = (below ? below->screen() : QGuiApplication::primaryScreen())->availableGeometry();
  if (!testAttribute(Qt::WA_Resized)) {
    adjustSize();  // stops at two thirds of the screen, which at 200 % cuts many a text short
    const QSize wanted = sizeHint(), most = screen.size() * .9;
    if (wanted.width() > screen.width() * 2 / 3 || wanted.height() > screen.height() * 2 / 3)
      resize(wanted.boundedTo(most));
  }
  // As Qt does it for a modal window: a menu that stays open would lie over the dialog, and obey.
  while (QWidget* popup = isModal() ? QApplication::activePopupWidget() : nullptr) popup->close();
  const bool isNote = !isModal() && testAttribute(Qt::WA_ShowWithoutActivating);
  const bool isInside = isNote || (isModal() && !standsOverLock());
  if (isNote && !testAttribute(Qt::WA_Moved)) move(placeAside().topLeft());
  if (isInside && platform::InsideDialog::hasRoom(*this, mainFrame))
    inside_ = new platform::InsideDialog(*this, mainFrame);
  else if (!testAttribute(Qt::WA_Moved))
    place(below, screen);
}

void ProgramDialog::place(const QWidget* below, const QRect& screen) {
  if (below && below != &theApp().mainFrame()) {  // stacked on it, though that dialog may end first
    winId();
    windowHandle()->setTransientParent(below->windowHandle());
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
  QRegion others;
  for (const ProgramDialog* note : notes())
    if (note != this) others += note->inside_->placeOnScreen();
  for (const QRegion& taken : {inUse + subject + others, inUse + subject, inUse})
    for (const int left : lefts)
      for (const int top : tops)
        if (const QRect place({left, top}, size()); all.contains(place) && !taken.intersects(place)) return place;
  return {{lefts.front(), tops.front()}, size()};  // forms and lists begin at the other end
}
