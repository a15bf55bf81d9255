#include "shell/views/ProgramDialog.h"

#include <QAbstractButton>
#include <QKeyEvent>
#include <QScreen>
#include <QWindow>

#include "controls/ZoneColours.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/InputState.h"
#include "platform/windows/InsideDialog.h"
#include "platform/windows/KeyboardPlace.h"
#include "platform/windows/KeyboardStays.h"
#include "platform/windows/TypingKey.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/ScreenLock.h"
#include "shell/views/ControlNames.h"
#include "shell/views/DialogKeys.h"
#include "shell/views/NotePlace.h"

ProgramDialog::ProgramDialog() : QDialog(&theApp().mainFrame()), keys_(new DialogKeys(*this)) {
  setWindowIcon(CHalvexClientApp::GetAppIcon());
}

ProgramDialog::~ProgramDialog() { hide(); }

void ProgramDialog::setVisible(bool visible) {
  if (visible != isHidden()) return QDialog::setVisible(visible);  // nothing changes
  visible ? appear() : disappear();
}

void ProgramDialog::appear() {
  platform::Application::input().typedAhead.goOn();
  keys_->interrupt(comesByItself() ? QApplication::focusWidget() : nullptr);
  // Qt closes menus only for a modal window of the desktop. An open menu would lie over the dialog, and get its keys.
  while (QWidget* popup = isModal() ? QApplication::activePopupWidget() : nullptr) popup->close();
  fitRoom();
  if (liesInside())
    inside_ = new platform::InsideDialog(*this, theApp().mainFrame(), coloursOf(theApp().GetZone()));
  else
    centre();
  if (inside_ && !isModal())
    lieAside();
  else if (inside_ && subject_ && subject_->isVisible())
    inside_->moveBeside(*subject_);
  QDialog::setVisible(true);
  nameControls(*this);
  if (!isModal()) return;
  if (inside_) {
    platform::Application::input().keyboardPlace.enterFront();
    QApplication::alert(window());  // for a user who is in another program
  }
  keys_->begin(comesByItself());
  window()->windowHandle()->installEventFilter(keys_);
}

void ProgramDialog::disappear() {
  if (inside_ && isRunning_) typedAhead_.emplace();
  platform::Application::input().keyboardPlace.close(*this);
  QDialog::setVisible(false);
  if (inside_) std::exchange(inside_, nullptr)->end();
}

// The user has started the program for the first logon: they may type their PIN at once.
bool ProgramDialog::comesByItself() const {
  return !isExpected_ && !platform::isUserActing() && platform::Application::hasBeenUsed();
}

// When the user has answered, the caller goes on as the user, even where the dialog came up by itself.
int ProgramDialog::exec() {
  if (!standsOverLock() && !theApp().mainFrame().screenLock().waitForUnlock()) return Rejected;
  isAnswered_ = false;
  isRunning_ = true;
  const int result = QDialog::exec();
  isRunning_ = false;
  typedAhead_.reset();
  keys_->end();
  if (isAnswered_) {
    platform::Turn::goOnAsUser();
    platform::KeyboardStays::allowMove();
  }
  return result;
}

void ProgramDialog::done(int result) {
  isAnswered_ = platform::isUserActing();
  QDialog::done(result);
}

void ProgramDialog::beginWithRefusal(QWidget& button) {
  button.setFocus();
  keys_->returnTo(button);
}

// Enter presses the focused button. Qt would press the default one, and so confirm while the focus is on "Cancel".
void ProgramDialog::keyPressEvent(QKeyEvent* event) {
  auto* button = qobject_cast<QAbstractButton*>(focusWidget());
  if (platform::isEnter(*event) && button && !button->isCheckable())
    button->click();
  else
    QDialog::keyPressEvent(event);
}

bool ProgramDialog::focusNextPrevChild(bool next) {
  return platform::isSwitchingOff(*this) || QDialog::focusNextPrevChild(next);
}

bool ProgramDialog::isOverMainWindow() const {
  return theApp().mainFrame().isVisible() && !standsOverLock() && !QApplication::activeModalWidget();
}

bool ProgramDialog::liesInside() const {
  const bool isNote = !isModal() && testAttribute(Qt::WA_ShowWithoutActivating);
  return isNote ? theApp().mainFrame().isVisible() : isModal() && isOverMainWindow();
}

int ProgramDialog::highest() const {
  const int screenful = screen()->availableGeometry().height() - 2 * look::kCaption;
  return isOverMainWindow() ? platform::InsideDialog::roomIn(theApp().mainFrame()).height() : screenful;
}

// Gives the dialog the size that it wants. Qt stops at two thirds of the screen, which at 200 % cuts many a text short.
void ProgramDialog::fitRoom() {
  ensurePolished();
  if (testAttribute(Qt::WA_Resized)) return;
  adjustSize();
  const QSize screenful = screen()->availableGeometry().size(), wanted = sizeHint();
  const bool isCut = wanted.width() > screenful.width() * 2 / 3 || wanted.height() > screenful.height() * 2 / 3;
  const QSize most = liesInside() ? platform::InsideDialog::roomIn(theApp().mainFrame()) : screenful * .9;
  resize((isCut ? wanted : size()).boundedTo(most));
}

// Puts the dialog on the middle of the window that lies below it, or else of the screen.
void ProgramDialog::centre() {
  if (testAttribute(Qt::WA_Moved)) return;
  const QWidget* below = QApplication::activeModalWidget();
  if (below) {  // kept above that dialog by the desktop, but not its child: that dialog may be deleted first
    create();   // not by winId(), which makes every part of the main window a native one, and dialogs inside it deaf
    windowHandle()->setTransientParent(below->windowHandle());
  } else if (theApp().mainFrame().isVisible()) {
    below = &theApp().mainFrame();
  }
  const QRect screen = (below ? below->screen() : QGuiApplication::primaryScreen())->availableGeometry();
  QRect place({}, frameGeometry().size());
  place.moveCenter(below ? below->frameGeometry().center() : screen.center());
  move(std::clamp(place.left(), screen.left(), std::max(screen.left(), screen.right() - place.width())),
       std::clamp(place.top(), screen.top(), std::max(screen.top(), screen.bottom() - place.height())));
}

void ProgramDialog::showAside() {
  setAttribute(Qt::WA_DeleteOnClose);
  setAttribute(Qt::WA_ShowWithoutActivating);
  theApp().mainFrame().screenLock().show(*this);
}

std::vector<ProgramDialog*> ProgramDialog::notesIn(const QWidget& mainWindow) {
  std::vector<ProgramDialog*> found;
  for (const auto* frame : mainWindow.findChildren<platform::InsideDialog*>(QString(), Qt::FindDirectChildrenOnly))
    if (auto* note = dynamic_cast<ProgramDialog*>(frame->dialog())) found.push_back(note);
  return found;
}

// More than three notes would cover the desktop: the next ones lie upon those, and closing one shows the one below.
void ProgramDialog::lieAside() {
  constexpr size_t kMostSideBySide = 3;
  const auto notes = notesIn(*window());
  QRegion others;
  for (const ProgramDialog* note : notes)
    if (note != this && notes.size() <= kMostSideBySide) others += note->inside_->geometry();
  QPoint place = placeOfNote(inside_->size(), subject_, others);
  for (const ProgramDialog* note : notes)  // the edges of those below stay in sight
    if (note != this && note->inside_->pos() == place) place -= QPoint(8, 8);
  inside_->moveTo(place);
}

void ProgramDialog::keepClearOf(const QWidget& frame) {
  const QRect place(frame.mapTo(frame.window(), QPoint()), frame.size());
  for (ProgramDialog* note : notesIn(*frame.window()))
    if (note->inside_->geometry().intersects(place)) note->lieAside();
}

bool ProgramDialog::closeNote(const QWidget& mainWindow) {
  const auto open = notesIn(mainWindow);
  if (!open.empty()) open.back()->reject();
  return !open.empty();
}
