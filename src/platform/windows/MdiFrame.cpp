#include "platform/windows/MdiFrame.h"

#include <QAccessibleWidget>
#include <QApplication>
#include <QCloseEvent>
#include <QLayout>
#include <QPainter>
#include <QScrollBar>
#include <QTimer>

#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/FrameCaption.h"
#include "platform/windows/FrameDialogs.h"
#include "platform/windows/FrameUse.h"
#include "platform/windows/KeyboardPlace.h"
#include "platform/windows/MdiArea.h"
#include "platform/windows/Placement.h"

namespace platform {
namespace {

constexpr int kBorder = 1;
constexpr int kGrip = 4;  // unseen, around the border: there a frame is taken to size it
constexpr int kPostedClose = 0x10;

// The frame adds this to the size of its content.
constexpr QSize kAround{2 * kBorder, look::kCaption + kBorder};

// Screen readers name a form when the keyboard comes into it from outside, and so each window. Of a group, Orca also
// reads all sentences, each time that a dialog closes.
class WindowForReaders : public QAccessibleWidget {
 public:
  explicit WindowForReaders(MdiFrame& frame) : QAccessibleWidget(&frame, QAccessible::Form) {}

  QString text(QAccessible::Text kind) const override {
    return kind == QAccessible::Name ? static_cast<const MdiFrame*>(object())->spokenTitle()
                                     : QAccessibleWidget::text(kind);
  }
};

QAccessibleInterface* windowForReaders(const QString&, QObject* object) {
  auto* frame = qobject_cast<MdiFrame*>(object);
  return frame ? new WindowForReaders(*frame) : nullptr;
}

}  // namespace

void settleForms() { QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest); }

MdiFrame::MdiFrame(MdiArea& area) : QWidget(area.viewport(), Qt::SubWindow), area_(area) {
  Q_ASSERT_X(dynamic_cast<Application*>(qApp), "MdiFrame", "needs platform::Application");
  QAccessible::installFactory(windowForReaders);  // Qt ignores a second call
  caption_ = new FrameCaption(*this);
  setMouseTracking(true);
  // The frame paints all of itself. Else every change in it would paint all windows that lie under it, too. A mask
  // keeps the grip unseen.
  setAttribute(Qt::WA_OpaquePaintEvent);
  setAttribute(Qt::WA_MouseNoMask);
  area_.add(*this);
  applyGeometry();
  hide();
}

MdiFrame::~MdiFrame() {
  if (!closed_) {
    hide();
    area_.remove(*this);
  }
  forgetDialogsOf(*this);
  FrameUse::forget(this);
}

MdiFrame* MdiFrame::cast(const QWidget* widget) {
  return widget->windowType() == Qt::SubWindow ? qobject_cast<MdiFrame*>(const_cast<QWidget*>(widget)) : nullptr;
}

MdiFrame* MdiFrame::around(const QObject* object) {
  for (; object; object = object->parent()) {
    if (!object->isWidgetType()) continue;
    auto* widget = static_cast<const QWidget*>(object);
    if (MdiFrame* frame = cast(widget)) return frame;
    if (widget->isWindow()) return nullptr;
  }
  return nullptr;
}

void MdiFrame::setContent(QWidget* content) {
  content_ = content;
  content->setParent(this);
  if (!content->testAttribute(Qt::WA_SetCursor)) content->setCursor(Qt::ArrowCursor);  // not the cursor of the grip
  connect(content, &QWidget::windowTitleChanged, this, &MdiFrame::updateCaption);
  content->setVisible(state_ != State::Minimised);
  layOut();
}

QString MdiFrame::title() const { return view() ? view()->windowTitle() : QString(); }

void MdiFrame::updateCaption() { caption_->update(); }

void MdiFrame::setPlace(const QRect& place) {
  adapted_ = {};
  moveTo(place);
  area_.updateScrollBars();
}

QSize MdiFrame::fittingSize() const { return content_->sizeHint().expandedTo({caption_->wantedWidth(), 0}) + kAround; }

void MdiFrame::fitContent() {
  if (content_) setPlace({place_.topLeft(), fittingSize()});
}

void MdiFrame::adaptToContent(InSight inSight) {
  if (!content_) return;
  const QRect from = home();
  const QSize size = sizable_ ? from.size().expandedTo(smallestSize()) : fittingSize();
  const QRect to = movedInto(inSight == Wholly ? area_.sight() : area_.sight() | wanted(), {from.topLeft(), size});
  if (to != wanted()) adapt(from, to, to);
}

void MdiFrame::adapt(const QRect& home, const QRect& wanted, const QRect& place) {
  setPlace(place);
  home_ = home;
  wanted_ = wanted;
  adapted_ = place;
}

void MdiFrame::moveTo(const QRect& place) {
  place_ = place;
  applyGeometry();
}

void MdiFrame::setState(State state) {
  if (state == state_) return;
  if (state == State::Minimised) minimisedSlot_ = area_.freeMinimisedSlot();
  state_ = state;
  if (state == State::Minimised) area_.activateAnother(*this);
  if (content_) content_->setVisible(state != State::Minimised);
  applyGeometry();
  area_.updateScrollBars();
  updateCaption();
}

bool MdiFrame::isActive() const { return area_.activeFrame() == this; }

void MdiFrame::activate() { area_.activate(*this, true); }

void MdiFrame::setBoxes(Boxes boxes) {
  boxes_ = boxes;
  updateCaption();
}

void MdiFrame::setSizable(bool sizable) {
  sizable_ = sizable;
  applyGeometry();
}

void MdiFrame::setLocked(bool locked) {
  locked_ = locked;
  applyGeometry();
  updateCaption();
}

bool MdiFrame::agreesToClose() {
  const FrameUse use(this);
  // A handler that closes the window while the question is open does not ask again.
  if (closed_ || std::exchange(asking_, true)) return true;
  const bool may = mayClose();
  asking_ = false;
  return may || closed_;
}

bool MdiFrame::closeFrame() {
  const FrameUse use(this);
  if (!agreesToClose()) return false;
  end();
  return true;
}

void MdiFrame::postClose() { post(targetId(), kPostedClose); }

qintptr MdiFrame::onMessage(Message& message) {
  if (message.id == kPostedClose) closeFrame();
  return 0;
}

void MdiFrame::closeEvent(QCloseEvent* event) { event->setAccepted(closeFrame()); }

void MdiFrame::end() {
  if (std::exchange(closed_, true)) return;
  const FrameUse use(this);
  closed();
  endDialogsOf(*this);
  if (QWidget* popup = QApplication::activePopupWidget(); popup && isAncestorOf(popup->parentWidget())) popup->close();
  for (QObject* part : findChildren<QObject*>()) {
    if (auto* target = dynamic_cast<MessageTarget*>(part)) target->retire();
    if (auto* timer = qobject_cast<QTimer*>(part)) timer->stop();
  }
  retire();
  hide();
  area_.remove(*this);
}

// When the frame is hidden or closes, another one becomes active.
void MdiFrame::setVisible(bool visible) {
  if (!visible) area_.activateAnother(*this);
  QWidget::setVisible(visible);
  area_.updateScrollBars();
}

void MdiFrame::giveFocus() {
  QWidget* last = focusWidget();
  const auto takesKeys = [this](const QWidget* widget) {
    return widget && widget->isVisibleTo(this) && widget->isEnabled();
  };
  if (!takesKeys(last)) last = view() && takesKeys(view()->focusProxy()) ? view()->focusProxy() : nullptr;
  for (QWidget* next = nextInFocusChain(); !last && next != this; next = next->nextInFocusChain())
    if (isAncestorOf(next) && takesKeys(next) && next->focusPolicy() & Qt::TabFocus) last = next;
  (last ? last : this)->setFocus(Qt::OtherFocusReason);
}

// Moves the keyboard to the next control. Qt would have the Tab key jump to the main control of a view, past all that
// comes before.
bool MdiFrame::focusNextPrevChild(bool next) {
  if (isSwitchingOff(*this)) return true;
  QWidget* const from = focusWidget() ? focusWidget() : this;
  const auto after = next ? &QWidget::nextInFocusChain : &QWidget::previousInFocusChain;
  for (QWidget* to = (from->*after)(); to != from; to = (to->*after)()) {
    const bool takesTab = to->focusPolicy() & Qt::TabFocus && !to->focusProxy() && to->isVisible() && to->isEnabled();
    if (!takesTab || !isAncestorOf(to)) continue;
    to->setFocus(next ? Qt::TabFocusReason : Qt::BacktabFocusReason);
    return true;
  }
  return false;
}

int MdiFrame::grip() const { return canResize() ? kGrip : 0; }

void MdiFrame::applyGeometry() {
  switch (state_) {
    case State::Normal:
      setGeometry(place_.translated(-area_.origin()).adjusted(-grip(), -grip(), grip(), grip()));
      break;
    case State::Minimised:
      setGeometry(area_.minimisedPlace(minimisedSlot_));
      break;
    case State::Maximised:
      setGeometry(area_.viewport()->rect());
      break;
  }
  layOut();
  update();
}

void MdiFrame::layOut() {
  setMask(rect().adjusted(grip(), grip(), -grip(), -grip()));
  const QRect inside = rect().adjusted(grip() + kBorder, grip() + kBorder, -grip() - kBorder, -grip() - kBorder);
  const int caption = look::kCaption - kBorder;
  caption_->setGeometry(inside.x(), inside.y(), inside.width(), caption);
  if (content_) content_->setGeometry(inside.adjusted(0, caption, 0, 0));
}

void MdiFrame::resizeEvent(QResizeEvent*) { layOut(); }

void MdiFrame::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  const QRect frame = rect().adjusted(grip(), grip(), -grip(), -grip());
  painter.fillRect(rect(), look::kWindow);
  painter.setPen(isActive() ? colours().caption : look::kLine);
  painter.drawRect(frame.adjusted(0, 0, -1, -1));
}

Qt::Edges MdiFrame::edgesAt(const QPoint& p) const {
  if (!canResize()) return {};
  constexpr int kCorner = 3 * kGrip;
  const int right = width() - 1 - p.x(), bottom = height() - 1 - p.y();
  if (std::min({p.x(), p.y(), right, bottom}) > kGrip) return {};
  Qt::Edges edges;
  edges.setFlag(Qt::LeftEdge, p.x() < kCorner);
  edges.setFlag(Qt::RightEdge, right < kCorner);
  edges.setFlag(Qt::TopEdge, p.y() < kCorner);
  edges.setFlag(Qt::BottomEdge, bottom < kCorner);
  return edges;
}

QSize MdiFrame::smallestSize() const {
  QSize content = content_ ? content_->minimumSize().expandedTo(content_->minimumSizeHint()) : QSize();
  if (const QLayout* form = content_ ? content_->layout() : nullptr; form && form->hasHeightForWidth()) {
    // The height for the present width: in a narrow frame, buttons go on in further lines.
    const int width = std::max(content.width(), place_.width() - kAround.width());
    content.setHeight(std::max(content.height(), form->totalMinimumHeightForWidth(width)));
  }
  return (content + kAround).expandedTo({caption_->smallestWidth(), 2 * look::kCaption});
}

void MdiFrame::mousePressEvent(QMouseEvent* event) {
  pulled_ = event->button() == Qt::LeftButton ? edgesAt(event->position().toPoint()) : Qt::Edges();
  pulledFrom_ = event->globalPosition().toPoint();
  placeBefore_ = place_;
}

void MdiFrame::mouseMoveEvent(QMouseEvent* event) {
  if (!(event->buttons() & Qt::LeftButton)) mouseReleaseEvent(event);  // released over a dialog
  if (!pulled_) {
    const Qt::Edges edges = edgesAt(event->position().toPoint());
    const bool sides = edges & (Qt::LeftEdge | Qt::RightEdge), ends = edges & (Qt::TopEdge | Qt::BottomEdge);
    const bool falling = edges == (Qt::LeftEdge | Qt::TopEdge) || edges == (Qt::RightEdge | Qt::BottomEdge);
    setCursor(sides && ends ? (falling ? Qt::SizeFDiagCursor : Qt::SizeBDiagCursor)
              : sides       ? Qt::SizeHorCursor
              : ends        ? Qt::SizeVerCursor
                            : Qt::ArrowCursor);
    return;
  }
  // A pulled edge stays on the desktop: beyond it the mouse could not take hold of it again, and scroll bars would
  // cover the other frames.
  const QRect desktop(area_.origin(), area_.viewport()->size());
  const QPoint by = event->globalPosition().toPoint() - pulledFrom_;
  const auto x = [&](int edge) { return std::clamp(edge + by.x(), desktop.left(), desktop.right()); };
  const auto y = [&](int edge) { return std::clamp(edge + by.y(), desktop.top(), desktop.bottom()); };
  const QSize least = smallestSize();
  QRect place = placeBefore_;
  if (pulled_ & Qt::LeftEdge) place.setLeft(std::min(x(place.left()), place.right() + 1 - least.width()));
  if (pulled_ & Qt::RightEdge) place.setRight(std::max(x(place.right()), place.left() - 1 + least.width()));
  if (pulled_ & Qt::TopEdge) place.setTop(std::min(y(place.top()), place.bottom() + 1 - least.height()));
  if (pulled_ & Qt::BottomEdge) place.setBottom(std::max(y(place.bottom()), place.top() - 1 + least.height()));
  moveTo(place);
}

bool MdiFrame::takeBackMove() {
  const bool isPulled = std::exchange(pulled_, {});
  if (!caption_->endDrag() && !isPulled) return false;
  moveTo(placeBefore_);
  area_.updateScrollBars();
  return true;
}

void MdiFrame::mouseReleaseEvent(QMouseEvent*) {
  if (std::exchange(pulled_, {})) area_.updateScrollBars(true);
}

// Keeps the wheel from the desktop, which would scroll under a pad that has no use for the wheel.
void MdiFrame::wheelEvent(QWheelEvent* event) { event->accept(); }

}  // namespace platform
