#include "platform/windows/InsideDialog.h"

#include <QMouseEvent>
#include <QPainter>
#include <QScreen>

#include <algorithm>

#include "look/Look.h"
#include "platform/windows/FrameDialogs.h"
#include "platform/windows/KeyTaker.h"
#include "platform/windows/MdiFrame.h"

namespace platform {
namespace {

constexpr int kLineAround = 1, kTitleIndent = 8;
constexpr QPoint kDialogAt(kLineAround, look::kCaption);
constexpr QSize kFrameAround(2 * kLineAround, look::kCaption + kLineAround);

// Lies over the whole main window, and below one modal dialog: it takes what is pressed beside that.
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
    // Else Alt lights the menu bar, which would keep the keyboard when the dialog has gone.
    if (event->type() == QEvent::ShortcutOverride) event->accept();
    return event->type() == QEvent::ShortcutOverride;
  }
  // It was meant for the window that lies there.
  void mousePressEvent(QMouseEvent* event) override {
    setAttribute(Qt::WA_TransparentForMouseEvents);
    const MdiFrame* frame = MdiFrame::around(parentWidget()->childAt(event->position().toPoint()));
    setAttribute(Qt::WA_TransparentForMouseEvents, false);
    if (auto* taker = frame ? dynamic_cast<KeyTaker*>(frame->view()) : nullptr) taker->missClick();
  }
  void wheelEvent(QWheelEvent*) override {}
};

// Of a main window that was pushed over the edge, the part on the screens.
QRect partOnScreens(const QWidget& window) {
  const QRect screens = window.screen()->availableVirtualGeometry();
  return window.rect() & QRect(window.mapFromGlobal(screens.topLeft()), screens.size());
}

}  // namespace

QWidget* dialogAround(const QWidget& part) {
  for (const QWidget* widget = &part; !widget->isWindow(); widget = widget->parentWidget()) {
    if (auto* frame = dynamic_cast<const InsideDialog*>(widget)) return &frame->dialog_;
    if (auto* shield = dynamic_cast<const Shield*>(widget))
      if (auto* frame = shield->findChild<InsideDialog*>(QString(), Qt::FindDirectChildrenOnly)) return &frame->dialog_;
  }
  return part.window();
}

bool InsideDialog::hasRoom(const QDialog& dialog, const QWidget& mainWindow) {
  const QSize room = partOnScreens(mainWindow).size() - kFrameAround;
  return mainWindow.isVisible() && !mainWindow.isMinimized() && !QApplication::activeModalWidget() &&
         dialog.width() <= room.width() && dialog.height() <= room.height();
}

InsideDialog::InsideDialog(QDialog& dialog, QWidget& mainWindow)
    : QWidget(dialog.isModal() ? new Shield(mainWindow) : &mainWindow), dialog_(dialog), flags_(dialog.windowFlags()) {
  const QSize size = dialog.size();
  QRect place({}, size + kFrameAround);
  if (dialog.isModal()) {
    keyboard.emplace(dialog);
    place.moveCenter(partOnScreens(mainWindow).center());
  } else {
    place.moveTopLeft(mainWindow.mapFromGlobal(dialog.pos()) - kDialogAt);
    // A click in it leaves the keyboard where it is, and what is selected there.
    for (QWidget* part : dialog.findChildren<QWidget*>()) part->setFocusPolicy(Qt::NoFocus);
  }
  show();
  for (QObject* above : QObjectList(mainWindow.children()))
    if (auto* shield = dynamic_cast<Shield*>(above)) shield->raise();
  dialog.setParent(this, Qt::SubWindow);
  dialog.setAutoFillBackground(true);
  dialog.setGeometry({kDialogAt, size});
  resize(place.size());
  moveTo(place.topLeft());
  dialog.installEventFilter(this);
  parentWidget()->installEventFilter(this);
}

void InsideDialog::end() {
  keyboard.reset();
  dialog_.removeEventFilter(this);
  QWidget* mainWindow = window();
  QWidget* whole = parentWidget() == mainWindow ? this : parentWidget();
  dialog_.setParent(mainWindow, flags_);
  mainWindow->removeEventFilter(whole);
  whole->hide();
  whole->deleteLater();
}

bool InsideDialog::eventFilter(QObject* watched, QEvent* event) {
  const QEvent::Type type = event->type();
  if (watched != &dialog_ && type == QEvent::Resize) stayInside();
  if (watched == &dialog_ && (type == QEvent::Resize || type == QEvent::Move)) fitDialog();
  if (watched == &dialog_ && type == QEvent::WindowTitleChange) update();
  return false;
}

// It is moved and sized like a window of its own: the frame goes with it.
void InsideDialog::fitDialog() {
  const QPoint by = dialog_.pos() - kDialogAt;
  resize(dialog_.size() + kFrameAround);
  if (by.isNull()) return stayInside();
  moveTo(pos() + by);
  dialog_.move(kDialogAt);
}

void InsideDialog::moveTo(const QPoint& place) {
  place_ = place;
  stayInside();
}

// Where there is no room for all, its lower end with the buttons.
void InsideDialog::stayInside() {
  const QSize room = parentWidget()->size() - size();
  move(std::min(std::clamp(place_.x(), 0, std::max(0, room.width())), room.width()),
       std::min(std::clamp(place_.y(), 0, std::max(0, room.height())), room.height()));
}

QRect InsideDialog::closeBox() const { return {width() - look::kCaption, 0, look::kCaption, look::kCaption}; }

void InsideDialog::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  const MdiFrame* opener = openerOf(dialog_);
  painter.fillRect(rect(), opener ? opener->colours().caption : look::kZoneA.caption);
  look::drawIcon(painter, QRectF(closeBox()).adjusted(5, 5, -5, -5), look::Icon::Cancel, look::kPaper);
  QFont font = this->font();
  font.setPixelSize(look::kSizes[0].text);
  font.setWeight(QFont::Medium);
  painter.setFont(font);
  painter.setPen(look::kPaper);
  const QRect title(kTitleIndent, 0, closeBox().left() - 2 * kTitleIndent, look::kCaption);
  painter.drawText(title, Qt::AlignVCenter | Qt::AlignLeft | Qt::TextSingleLine,
                   painter.fontMetrics().elidedText(dialog_.windowTitle(), Qt::ElideRight, title.width()));
}

void InsideDialog::mousePressEvent(QMouseEvent* event) {
  const QPoint at = event->position().toPoint();
  if (event->button() != Qt::LeftButton) return;
  if (closeBox().contains(at)) return void(dialog_.close());
  heldAt_ = at;
}

void InsideDialog::mouseMoveEvent(QMouseEvent* event) {
  if (heldAt_) moveTo(mapToParent(event->position().toPoint()) - *heldAt_);
}

}  // namespace platform
