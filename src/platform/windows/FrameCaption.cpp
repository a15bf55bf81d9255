#include "platform/windows/FrameCaption.h"

#include <QMouseEvent>
#include <QPainter>
#include <QScrollBar>
#include <QToolTip>

#include "look/Look.h"
#include "platform/windows/CaptionLook.h"
#include "platform/windows/MdiArea.h"
#include "platform/windows/MdiFrame.h"

namespace platform {
namespace {

constexpr int kButton = kCaptionButton;
constexpr int kCloseGap = 4;  // between the window's own buttons and the close box
constexpr int kIcon = 15;
constexpr int kMargin = 5;

}  // namespace

FrameCaption::FrameCaption(MdiFrame& frame) : QWidget(&frame), frame_(frame) {
  setMouseTracking(true);
  setCursor(Qt::ArrowCursor);
}

// From the right: close, maximise, minimise, then "?", L, M, S.
std::vector<FrameCaption::Button> FrameCaption::buttons() const {
  const MdiFrame::CaptionButtons own = frame_.captionButtons();
  const MdiFrame::Boxes boxes = frame_.isLocked() ? MdiFrame::Boxes{false, false} : frame_.boxes();
  const bool minimised = frame_.state() == MdiFrame::State::Minimised;
  const std::pair<Part, bool> parts[] = {{Close, true},
                                         {Maximise, boxes.maximise || (minimised && !frame_.isLocked())},
                                         {Minimise, boxes.minimise && !minimised},
                                         {Help, own.help && !minimised},
                                         {Large, own.zoom && !minimised},
                                         {Medium, own.zoom && !minimised},
                                         {Small, own.zoom && !minimised}};
  std::vector<Button> buttons;
  int right = width() - kCloseGap / 2;
  for (const auto& [part, present] : parts) {
    if (!present) continue;
    buttons.push_back({part, QRect(right - kButton, 0, kButton, height())});
    right -= part == Close ? kButton + kCloseGap : kButton;
  }
  return buttons;
}

int FrameCaption::smallestWidth() const {
  return int(buttons().size()) * kButton + 3 * kCloseGap + 2 * kMargin + kIcon;
}

int FrameCaption::wantedWidth() const {
  return smallestWidth() + QFontMetrics(CaptionLook::font(*this)).horizontalAdvance(frame_.title()) + kMargin;
}

FrameCaption::Part FrameCaption::HitTestCaptionButton(const QPoint& position) const {
  for (const Button& button : buttons())
    if (button.place.contains(position)) return button.part;
  return None;
}

void FrameCaption::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  const CaptionLook style(frame_.colours(), frame_.isActive());
  painter.fillRect(rect(), style.ground);

  const auto all = buttons();
  for (const Button& button : all) DrawCaptionButton(painter, button, style);

  int left = kMargin;
  if (const auto icon = frame_.icon()) {
    look::drawIcon(painter, QRectF(left, (height() - kIcon) / 2., kIcon, kIcon), *icon, style.text);
    left += kIcon + kMargin + 1;
  }
  style.drawTitle(painter, *this, {left, 0, all.back().place.left() - kMargin - left, height() - 1}, frame_.title());
}

void FrameCaption::DrawCaptionButton(QPainter& painter, const Button& button, const CaptionLook& style) const {
  const MdiFrame::CaptionButtons own = frame_.captionButtons();
  const bool isLevel = button.part >= Small && button.part <= Large;
  const bool chosen = isLevel && own.level == button.part - Small;
  const bool off = isLevel ? button.part - Small > own.largest : button.part == Close && frame_.isLocked();
  if (chosen || (button.part == pointed_ && !off)) style.drawChosen(painter, button.place);
  QColor colour = style.text;
  if (off) colour.setAlpha(90);

  const QPoint middle = button.place.center();
  painter.setPen(colour);
  switch (button.part) {
    case Close:
      CaptionLook::drawCross(painter, button.place, colour);
      break;
    case Minimise:
      painter.fillRect(middle.x() - 4, middle.y() + 3, 9, 2, colour);
      break;
    case Maximise:
      if (frame_.state() == MdiFrame::State::Normal) {
        painter.drawRect(middle.x() - 4, middle.y() - 5, 8, 8);
        painter.drawLine(middle.x() - 4, middle.y() - 4, middle.x() + 4, middle.y() - 4);
      } else {
        painter.drawRect(middle.x() - 4, middle.y() - 2, 6, 6);
        painter.drawPolyline(QPolygon({middle + QPoint(-2, -4), middle + QPoint(4, -4), middle + QPoint(4, 2)}));
      }
      break;
    default: {
      QFont font = this->font();
      font.setPixelSize(look::kSizes[0].text - 1);
      font.setWeight(chosen ? QFont::Bold : QFont::Normal);
      painter.setFont(font);
      painter.drawText(button.place.adjusted(0, 0, 0, -1), Qt::AlignCenter,
                       button.part == Help ? QStringLiteral("?") : own.levels[button.part - Small]);
    }
  }
}

void FrameCaption::point(Part part) {
  if (std::exchange(pointed_, part) == part) return;
  if (!toolTip().isEmpty()) QToolTip::hideText();  // that of the button before
  setToolTip(part >= Small && part <= Help ? frame_.captionButtons().tips[part - Small] : QString());
  update();
}

void FrameCaption::press(Part part) {
  using State = MdiFrame::State;
  switch (part) {
    case None:
      return;
    case Small:
    case Medium:
    case Large:
      frame_.zoomPressed(part - Small);
      return update();
    case Help:
      return frame_.helpPressed();
    case Minimise:
      return frame_.setState(State::Minimised);
    case Maximise:
      frame_.setState(frame_.state() == State::Normal ? State::Maximised : State::Normal);
      return frame_.activate();
    case Close:
      if (!frame_.isLocked()) frame_.postClose();
  }
}

void FrameCaption::mousePressEvent(QMouseEvent* event) {
  if (event->button() != Qt::LeftButton) return;
  pressed_ = HitTestCaptionButton(event->position().toPoint());
  frame_.placeBefore_ = frame_.place();
  if (pressed_ == None && !frame_.isLocked() && frame_.state() == MdiFrame::State::Normal)
    heldAt_ = frame_.area().viewport()->mapFromGlobal(event->globalPosition().toPoint()) + frame_.area().origin() -
              frame_.place().topLeft();
}

void FrameCaption::mouseMoveEvent(QMouseEvent* event) {
  // The button was released over a dialog that has come up meanwhile.
  if (!(event->buttons() & Qt::LeftButton) && endDrag()) frame_.area().updateScrollBars(true);
  if (!heldAt_) return point(HitTestCaptionButton(event->position().toPoint()));
  // The frame follows the pointer, but only as far as the edge of the desktop: so the held part of the caption stays in
  // sight.
  const MdiArea& area = frame_.area();
  const QRect desktop = area.viewport()->rect();
  const QPoint pointer = area.viewport()->mapFromGlobal(event->globalPosition().toPoint());
  const QPoint inside(std::clamp(pointer.x(), desktop.left(), desktop.right()),
                      std::clamp(pointer.y(), desktop.top(), desktop.bottom()));
  frame_.moveTo({inside + area.origin() - *heldAt_, frame_.place().size()});
}

void FrameCaption::mouseReleaseEvent(QMouseEvent* event) {
  if (endDrag()) return frame_.area().updateScrollBars(true);
  const Part pressed = std::exchange(pressed_, None);
  if (pressed != None && pressed == HitTestCaptionButton(event->position().toPoint())) press(pressed);
}

void FrameCaption::mouseDoubleClickEvent(QMouseEvent* event) {
  if (HitTestCaptionButton(event->position().toPoint()) != None) return mousePressEvent(event);
  if (frame_.state() != MdiFrame::State::Normal || (frame_.boxes().maximise && !frame_.isLocked())) press(Maximise);
}

void FrameCaption::leaveEvent(QEvent*) { point(None); }

}  // namespace platform
