#include "platform/windows/InsideDialog.h"

#include <QAccessibleWidget>
#include <QMouseEvent>
#include <QPainter>
#include <QScreen>

#include <algorithm>

#include "platform/windows/Application.h"
#include "platform/windows/CaptionLook.h"
#include "platform/windows/InputState.h"
#include "platform/windows/Placement.h"

namespace platform {
namespace {

constexpr int kLineAround = 1, kTitleIndent = 8;
constexpr QPoint kDialogAt(kLineAround, look::kCaption);
constexpr QSize kFrameAround(2 * kLineAround, look::kCaption + kLineAround);

// Covers the main window below one modal dialog, and gets the clicks beside that dialog.
class Shield : public QWidget {
 public:
  explicit Shield(QWidget& mainWindow) : QWidget(&mainWindow) {
    setGeometry(mainWindow.rect());
    setAttribute(Qt::WA_NoMousePropagation);
    mainWindow.installEventFilter(this);
    show();
    raise();
  }

 protected:
  bool eventFilter(QObject*, QEvent* event) override {
    if (event->type() == QEvent::Resize) setGeometry(parentWidget()->rect());
    // Accepted, the key opens no menu behind the dialog, as Alt+F would.
    if (event->type() == QEvent::ShortcutOverride) event->accept();
    return event->type() == QEvent::ShortcutOverride;
  }

  void mousePressEvent(QMouseEvent*) override {}
  void wheelEvent(QWheelEvent*) override {}
};

// A note is a notification to screen readers: they read it out though it does not get the keyboard.
QAccessibleInterface* noteForReaders(const QString&, QObject* object) {
  auto* frame = qobject_cast<InsideDialog*>(object);
  if (!frame || !frame->dialog() || frame->dialog()->isModal()) return nullptr;
  return new QAccessibleWidget(frame, QAccessible::Notification, frame->dialog()->windowTitle());
}

// The part of the main window that lies on the screens: the user may have pushed it over their edge.
QRect partOnScreens(const QWidget& window) {
  const QRect screens = window.screen()->availableVirtualGeometry();
  return window.rect() & QRect(window.mapFromGlobal(screens.topLeft()), screens.size());
}

}  // namespace

QSize InsideDialog::roomIn(const QWidget& mainWindow) { return partOnScreens(mainWindow).size() - kFrameAround; }

InsideDialog::InsideDialog(QDialog& dialog, QWidget& mainWindow, const look::ZoneColours& colours)
    : QWidget(dialog.isModal() ? new Shield(mainWindow) : &mainWindow),
      dialog_(&dialog),
      flags_(dialog.windowFlags()),
      colours_(colours) {
  QAccessible::installFactory(noteForReaders);  // Qt ignores a second call
  const QSize size = dialog.size();
  QWidget* first = dialog.focusWidget();  // which the dialog forgets with its parent
  show();  // before it holds the dialog, which Qt would else show twice: with this frame, and by its own show()
  dialog.setParent(this, Qt::SubWindow);
  dialog.setAutoFillBackground(true);
  dialog.setGeometry({kDialogAt, size});
  dialog.setAccessibleName(dialog.windowTitle());
  setAccessibleDescription(dialog.accessibleDescription());  // read out with a note that has no text

  KeyboardPlace& keyboard = Application::input().keyboardPlace;
  if (dialog.isModal()) {
    keyboard.open({&dialog, parentWidget(), first});
  } else {
    for (QWidget* part : dialog.findChildren<QWidget*>()) part->setFocusPolicy(Qt::NoFocus);
    if (!keyboard.layers().empty()) stackUnder(keyboard.layers().front().whole);
  }
  dialog.installEventFilter(this);
  parentWidget()->installEventFilter(this);
  fitDialog();
}

void InsideDialog::end() {
  dialog_->removeEventFilter(this);
  QWidget* mainWindow = window();
  QWidget* whole = parentWidget() == mainWindow ? this : parentWidget();
  std::exchange(dialog_, nullptr)->setParent(mainWindow, flags_);
  mainWindow->removeEventFilter(whole);
  whole->hide();
  whole->deleteLater();
}

bool InsideDialog::eventFilter(QObject* watched, QEvent* event) {
  const QEvent::Type type = event->type();
  if (watched != dialog_) {
    if (type == QEvent::Resize) stayInside();
  } else if (type == QEvent::Resize || type == QEvent::Move) {
    fitDialog();
  } else if (type == QEvent::WindowTitleChange) {
    dialog_->setAccessibleName(dialog_->windowTitle());
    update();
  }
  return false;
}

// Dialogs are moved and sized like windows of the desktop: the frame follows.
void InsideDialog::fitDialog() {
  const QPoint by = dialog_->pos() - kDialogAt;
  resize(dialog_->size() + kFrameAround);
  if (by.isNull()) return stayInside();
  moveTo(pos() + by);
  dialog_->move(kDialogAt);
}

void InsideDialog::moveTo(const QPoint& place) {
  place_ = place;
  stayInside();
}

void InsideDialog::moveBeside(const QWidget& part) {
  const QRect covered(part.mapTo(window(), QPoint()), part.size());
  const QPoint free = movedBeside(covered, partOnScreens(*window()), geometry()).topLeft();
  if (free != pos()) moveTo(free);
}

// When the dialog is larger than the room, its lower right corner is in sight: the buttons are there.
QPoint InsideDialog::middle() const {
  const QRect room = partOnScreens(*window());
  const QPoint middle = room.center() - rect().center(), buttonsInSight = room.bottomRight() - rect().bottomRight();
  return {std::min(middle.x(), buttonsInSight.x()), std::min(middle.y(), buttonsInSight.y())};
}

// A frame that is larger than the main window can be dragged until each of its edges has been in sight.
void InsideDialog::stayInside() {
  const QPoint wanted = place_.value_or(middle());
  const QSize room = parentWidget()->size() - size();
  move(std::clamp(wanted.x(), std::min(0, room.width()), std::max(0, room.width())),
       std::clamp(wanted.y(), std::min(0, room.height()), std::max(0, room.height())));
}

QRect InsideDialog::closeBox() const {
  const int side = flags_ & Qt::WindowCloseButtonHint ? kCaptionButton : 0;
  return {width() - side - 2, 0, side, look::kCaption - 1};
}

void InsideDialog::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  const CaptionLook style(colours_, dialog_->isModal());
  painter.fillRect(rect(), style.ground);
  painter.setPen(dialog_->isModal() ? style.ground : look::kLine);
  painter.drawRect(rect().adjusted(0, 0, -1, -1));
  if (isAtCloseBox_) style.drawChosen(painter, closeBox());
  if (!closeBox().isEmpty()) CaptionLook::drawCross(painter, closeBox(), style.text);
  const QRect title(kTitleIndent, 0, closeBox().left() - 2 * kTitleIndent, look::kCaption - 1);
  style.drawTitle(painter, *this, title, dialog_->windowTitle());
}

void InsideDialog::point(bool isAtCloseBox) {
  if (std::exchange(isAtCloseBox_, isAtCloseBox) != isAtCloseBox) update();
}

void InsideDialog::mousePressEvent(QMouseEvent* event) {
  if (event->button() == Qt::LeftButton) heldAt_ = event->position().toPoint();
}

void InsideDialog::mouseMoveEvent(QMouseEvent* event) {
  const QPoint at = event->position().toPoint();
  if (heldAt_ && !closeBox().contains(*heldAt_)) return moveTo(mapToParent(at) - *heldAt_);
  point(closeBox().contains(at));
}

void InsideDialog::mouseReleaseEvent(QMouseEvent* event) {
  const bool wasAtCloseBox = heldAt_ && closeBox().contains(*heldAt_);
  heldAt_.reset();
  if (wasAtCloseBox && closeBox().contains(event->position().toPoint())) dialog_->close();
}

void InsideDialog::leaveEvent(QEvent*) { point(false); }

}  // namespace platform
