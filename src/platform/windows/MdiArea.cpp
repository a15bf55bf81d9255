#include "platform/windows/MdiArea.h"

#include <QLayout>
#include <QPainter>
#include <QScopedValueRollback>
#include <QScrollArea>
#include <QScrollBar>

#include <algorithm>
#include <array>
#include <cmath>
#include <span>

#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/KeyNames.h"
#include "platform/windows/PartInSight.h"
#include "platform/windows/Placement.h"

namespace platform {
namespace {

constexpr int kMinimisedWidth = 180;
constexpr int kMinimisedHeight = look::kCaption + 1;
constexpr QSize kSmallestTiledRoom{300, 120};
constexpr QSize kSmallestSight{160, 80};   // what is left beside a frame, and still shows a title and some of a list
constexpr int kStep = look::kCaption + 1;  // from one caption to the next when frames overlap

int usableArea(const QRect& room) {
  return room.size().expandedTo(kSmallestTiledRoom) == room.size() ? room.width() * room.height() : 0;
}

// Lays the frames in columns, as even as possible.
void tileInColumns(std::span<MdiFrame* const> frames, const QRect& room) {
  const int count = int(frames.size()), mostRows = std::max(1, room.height() / kSmallestTiledRoom.height());
  const int columns = std::max(int(std::sqrt(double(count))), (count + mostRows - 1) / mostRows);
  const int width = room.width() + kFrameGap, height = room.height() + kFrameGap;
  for (int column = 0, i = 0; column < columns; ++column) {
    const int rows = (count - i) / (columns - column);
    const int left = width * column / columns, right = width * (column + 1) / columns - kFrameGap;
    for (int row = 0; row < rows; ++row, ++i) {
      const int top = height * row / rows, bottom = height * (row + 1) / rows - kFrameGap;
      frames[i]->setPlace(QRect(left, top, right - left, bottom - top).translated(room.topLeft()));
    }
  }
}

// Lays the frames in the room that is left by what lies in its upper left corner.
void tileAround(const QRect& taken, const std::vector<MdiFrame*>& frames, const QRect& room) {
  const QRect beside = room.adjusted(taken.width() + kFrameGap, 0, 0, 0);
  const QRect below = room.adjusted(0, taken.height() + kFrameGap, 0, 0);
  // The room beside `taken` or the room below it can have the corner between them: whichever leaves more usable area.
  using Parts = std::array<QRect, 2>;
  const auto area = [](const Parts& parts) { return usableArea(parts[0]) + usableArea(parts[1]); };
  const auto [a, b] =
      std::ranges::max(Parts{beside, QRect(below.topLeft(), QSize(taken.width(), below.height()))},
                       Parts{below, QRect(beside.topLeft(), QSize(beside.width(), taken.height()))}, {}, area);
  if (taken.isEmpty() || area({a, b}) == 0) return tileInColumns(frames, room);
  // The next frame goes to the part that has more room for each of its frames so far. An empty part comes first.
  size_t inA = 0;
  for (size_t i = 0; i < frames.size(); ++i)
    if (usableArea(a) / (double(inA) + .1) >= usableArea(b) / (double(i - inA) + .1)) ++inA;
  tileInColumns(std::span(frames).first(inA), a);
  tileInColumns(std::span(frames).subspan(inA), b);
}

}  // namespace

MdiArea::MdiArea(QWidget* parent) : QAbstractScrollArea(parent) {
  setFrameShape(NoFrame);
  setFocusPolicy(Qt::NoFocus);  // a click on the desktop leaves the keyboard where it is
  static_cast<Application*>(qApp)->desktop_ = this;
}

MdiArea::~MdiArea() {
  static_cast<Application*>(qApp)->desktop_ = nullptr;
  frames_.clear();
  round_.clear();
  active_ = nullptr;
  // Frames know their area to the last, also those that have closed and wait for a handler of theirs.
  qDeleteAll(viewport()->findChildren<MdiFrame*>(QString(), Qt::FindDirectChildrenOnly));
}

void MdiArea::add(MdiFrame& frame) {
  frames_.insert(frames_.begin(), &frame);
  round_.push_back(&frame);
  const int step = kStep * (opened_++ % 8);
  frame.place_ = QRect(step, step, viewport()->width() / 2, viewport()->height() / 2);
}

void MdiArea::remove(MdiFrame& frame) {
  std::erase(frames_, &frame);
  std::erase(round_, &frame);
  if (active_ == &frame) active_ = nullptr;
}

bool MdiArea::agreesToCloseAll() {
  return std::ranges::all_of(frames(), [this](MdiFrame* frame) { return !has(*frame) || frame->agreesToClose(); });
}

void MdiArea::closeAll() {
  for (MdiFrame* frame : frames())
    if (has(*frame)) frame->end();
}

bool MdiArea::has(const MdiFrame& frame) const { return std::ranges::count(frames_, &frame) > 0; }

void MdiArea::activate(MdiFrame& frame, bool withFocus) {
  if (frame.isClosed()) return;
  const bool comesByItself = active_ && active_ != &frame && !isUsersTurn();
  comesByItself ? showBesideActive(frame) : showOnTop(frame);
  if (comesByItself) return;
  const bool changed = active_ != &frame;
  setActive(&frame);
  if (withFocus) {
    bringIntoSight(frame);
    frame.giveFocus();
  }
  if (changed) frame.OnMDIActivate();
}

void MdiArea::showOnTop(MdiFrame& frame) {
  // Frames that are hidden with their zone keep their place above those that stay.
  const auto at = std::find(frames_.begin(), frames_.end(), &frame);
  if (std::any_of(frames_.begin(), at, [&](const MdiFrame* f) { return !f->isHidden() && f != leaving_; })) {
    raised_ = {&frame, Application::presses(), partInSight(frame)};
    std::rotate(frames_.begin(), at, at + 1);
    frame.raise();
  }
  if (frame.isHidden()) frame.show();
  if (frame.state() == MdiFrame::State::Minimised) frame.setState(MdiFrame::State::Normal);
}

// Scrolls until the caption of the frame is in sight, which shows that the frame is the active one. A form has to be in
// sight as a whole, as its buttons stand at the end. After a click the caption is enough: what lies under the mouse
// stays there.
void MdiArea::bringIntoSight(const MdiFrame& frame) {
  if (frame.state() != MdiFrame::State::Normal) return;
  const QRect place = frame.place(), caption(place.topLeft(), QSize(place.width(), look::kCaption));
  const QRect view = sightBesideBars(), seen = caption & view;
  const bool isCaptionSeen = seen.height() == caption.height() && seen.width() >= caption.width() / 2;
  const bool isEnough = isCaptionSeen && (frame.isSizable() || Application::wasClick() || view.contains(place));
  if (!isEnough) scrollTo(place);
}

void MdiArea::scrollTo(const QRect& place) {
  const auto reach = [](QScrollBar* bar, int first, int last) {
    if (last > bar->value() + bar->pageStep()) bar->setValue(last - bar->pageStep());
    if (first < bar->value()) bar->setValue(first);
  };
  reach(horizontalScrollBar(), place.left(), place.right() + 1);
  reach(verticalScrollBar(), place.top(), place.bottom() + 1);
}

void MdiArea::scrollToField(QWidget& field) {
  for (QWidget* above = field.parentWidget(); above != viewport(); above = above->parentWidget())
    if (auto* part = qobject_cast<QScrollArea*>(above)) part->ensureWidgetVisible(&field);
  if (MdiFrame::around(&field)->state() == MdiFrame::State::Normal)
    scrollTo({origin() + field.mapTo(viewport(), QPoint()), field.size()});
}

// The user may have pulled the active frame nearly as large as a maximised one.
bool MdiArea::isRoomBesideActive() const {
  if (active_->state() != MdiFrame::State::Normal) return false;
  const QRect desktop = sight(), place = active_->place();
  return std::max(place.left() - desktop.left(), desktop.right() - place.right()) >= kSmallestSight.width() ||
         std::max(place.top() - desktop.top(), desktop.bottom() - place.bottom()) >= kSmallestSight.height();
}

// A frame that opens by itself appears below the active one, as long as it can be seen there.
void MdiArea::showBesideActive(MdiFrame& frame) {
  std::erase(frames_, &frame);
  if (isRoomBesideActive()) {
    frames_.insert(std::find(frames_.begin(), frames_.end(), active_) + 1, &frame);
    frame.stackUnder(active_);
  } else {
    frames_.insert(frames_.begin(), &frame);
    frame.raise();
  }
  frame.show();
  if (frame.state() == MdiFrame::State::Minimised) frame.setState(MdiFrame::State::Normal);
}

void MdiArea::activateAnother(MdiFrame& leaving) {
  if (active_ != &leaving) return;
  setActive(nullptr);
  // `leaving_` stays set until activate() returns: the focus that the next frame gets there activates that frame a
  // second time.
  const bool staysInSight = leaving.state() == MdiFrame::State::Minimised;
  const QScopedValueRollback<const MdiFrame*> isLeaving(leaving_, staysInSight ? nullptr : &leaving);
  for (MdiFrame* next : frames_)
    if (next != &leaving && !next->isHidden() && next->state() != MdiFrame::State::Minimised)
      return activate(*next, true);
  setFocus();
}

void MdiArea::setActive(MdiFrame* frame) {
  if (frame == active_) return;
  raisedFrom_ = 0;
  for (MdiFrame* changed : {std::exchange(active_, frame), frame})
    if (changed) {
      changed->updateCaption();
      changed->update();
    }
}

std::vector<MdiFrame*> MdiArea::shown(MdiFrame::State state) const {
  std::vector<MdiFrame*> found;
  std::copy_if(frames_.begin(), frames_.end(), std::back_inserter(found),
               [&](const MdiFrame* frame) { return !frame->isHidden() && frame->state() == state; });
  return found;
}

QPoint MdiArea::origin() const { return {horizontalScrollBar()->value(), verticalScrollBar()->value()}; }

void MdiArea::updateScrollBars(bool keepView) {
  // A maximised frame hides the bars, which stay as they are for the time after it.
  const bool covered = !shown(MdiFrame::State::Maximised).empty();
  const Qt::ScrollBarPolicy policy = covered ? Qt::ScrollBarAlwaysOff : Qt::ScrollBarAsNeeded;
  if (horizontalScrollBarPolicy() != policy) setHorizontalScrollBarPolicy(policy);
  if (verticalScrollBarPolicy() != policy) setVerticalScrollBarPolicy(policy);
  if (covered) return;

  QRect used;
  for (const MdiFrame* frame : shown(MdiFrame::State::Normal)) used |= frame->place();
  // Worked out from the room without bars: from the room that they leave, each would call the other up and send it away
  // again, without end. Two rounds, since the room that one takes may call for the other.
  const QSize room = maximumViewportSize();
  QSize size = room;
  const auto reach = [&] { return used | QRect(QPoint(), size) | QRect(keepView ? origin() : QPoint(), size); };
  for (int round = 0; round < 2; ++round) {
    const QSize needed = reach().size();
    size = room - QSize(needed.height() > size.height() ? verticalScrollBar()->sizeHint().width() : 0,
                        needed.width() > size.width() ? horizontalScrollBar()->sizeHint().height() : 0);
  }
  const QRect all = reach();
  const auto set = [](QScrollBar* bar, int from, int to, int page) {
    bar->setPageStep(page);
    bar->setSingleStep(kStep);
    bar->setRange(from, to - page);
  };
  set(horizontalScrollBar(), all.left(), all.right() + 1, size.width());
  set(verticalScrollBar(), all.top(), all.bottom() + 1, size.height());
}

void MdiArea::scrollContentsBy(int, int) {
  for (MdiFrame* frame : frames_)
    if (frame->state() == MdiFrame::State::Normal) frame->applyGeometry();
  updateScrollBars(true);  // empty room that is now out of sight no longer counts
}

void MdiArea::resizeEvent(QResizeEvent*) {
  updateScrollBars();
  for (MdiFrame* frame : frames_) {
    if (frame->state() != MdiFrame::State::Normal) frame->applyGeometry();
    // The form may go on in a second line where the desktop ends.
    QLayout* form = frame->content() && !frame->isSizable() ? frame->content()->layout() : nullptr;
    if (form) form->update();
  }
}

// Minimised frames lie in rows, from the lower left corner upwards.
QRect MdiArea::minimisedPlace(int slot) const {
  const int perRow = std::max(1, viewport()->width() / (kMinimisedWidth + kFrameGap));
  const int row = slot / perRow, column = slot % perRow;
  return {column * (kMinimisedWidth + kFrameGap),
          viewport()->height() - (row + 1) * (kMinimisedHeight + kFrameGap) + kFrameGap, kMinimisedWidth,
          kMinimisedHeight};
}

int MdiArea::freeMinimisedSlot() const {
  int slot = 0;
  const auto taken = [&](const MdiFrame* frame) {
    return frame->state() == MdiFrame::State::Minimised && frame->minimisedSlot_ == slot;
  };
  while (std::any_of(frames_.begin(), frames_.end(), taken)) ++slot;
  return slot;
}

void MdiArea::arrangeMinimised() {
  auto frames = shown(MdiFrame::State::Minimised);
  std::sort(frames.begin(), frames.end(),
            [](const MdiFrame* a, const MdiFrame* b) { return a->minimisedSlot_ < b->minimisedSlot_; });
  for (int slot = 0; MdiFrame * frame : frames) {
    frame->minimisedSlot_ = slot++;
    frame->applyGeometry();
  }
}

void MdiArea::cascade() {
  for (MdiFrame* frame : shown(MdiFrame::State::Maximised)) frame->setState(MdiFrame::State::Normal);
  const auto frames = shown(MdiFrame::State::Normal);
  const QSize size = viewport()->size() * 2 / 3;
  const int steps = std::max(1, viewport()->height() / 3 / kStep);
  for (size_t i = 0; i < frames.size(); ++i) {
    MdiFrame* frame = frames[frames.size() - 1 - i];
    const int at = int(i) % steps * kStep;
    frame->setPlace({QPoint(at, at), frame->isSizable() ? size : frame->place().size()});
  }
}

// Frames of a fixed size come first, close together. The others share the room beside and below them.
void MdiArea::tile() {
  for (MdiFrame* frame : shown(MdiFrame::State::Maximised)) frame->setState(MdiFrame::State::Normal);
  QRect room(QPoint(), maximumViewportSize());
  if (!shown(MdiFrame::State::Minimised).empty()) room.adjust(0, 0, 0, -kMinimisedHeight - kFrameGap);

  std::vector<MdiFrame*> sizable;
  std::vector<Obstacle> fixed;
  QRect taken;
  for (MdiFrame* frame : shown(MdiFrame::State::Normal)) {
    if (frame->isSizable()) {
      sizable.push_back(frame);
      continue;
    }
    frame->setPlace(leastCovering(frame->place().size(), room, fixed));
    fixed.push_back({frame->place()});
    taken |= frame->place();
  }
  tileAround(taken, sizable, room);
}

void MdiArea::sendToBack(MdiFrame& frame) {
  std::erase(frames_, &frame);
  frames_.push_back(&frame);
  frame.lower();
}

bool MdiArea::takeKey(const QKeyEvent& key) {
  if (!(key.modifiers() & Qt::ControlModifier)) return false;
  const int code = keyCode(key);
  if (code == keys::F1 + 3) {
    if (active_ && !active_->isLocked()) active_->postClose();
    return true;
  }
  if (code != keys::F1 + 5 && code != keys::Tab) return false;

  std::vector<MdiFrame*> ring;
  for (MdiFrame* frame : round_)
    if (!frame->isHidden() && frame->state() != MdiFrame::State::Minimised) ring.push_back(frame);
  if (ring.size() < 2) return true;
  const auto at = size_t(std::find(ring.begin(), ring.end(), active_) - ring.begin());
  const bool back = key.modifiers() & Qt::ShiftModifier;
  goTo(*ring[(at + (back ? ring.size() - 1 : 1)) % ring.size()]);
  return true;
}

// A frame that the user only passes with Ctrl+Tab goes back under the others: it must not cover them from then on.
void MdiArea::goTo(MdiFrame& next) {
  const auto from = std::exchange(raisedFrom_, 0);
  if (from > 0 && from < std::ssize(frames_) && frames_[0] == active_) {
    std::rotate(frames_.begin(), frames_.begin() + 1, frames_.begin() + from + 1);
    active_->stackUnder(frames_[size_t(from) - 1]);
  }
  const auto lay = std::ranges::find(frames_, &next) - frames_.begin();
  next.activate();
  if (active_ == &next) raisedFrom_ = lay;
}

void MdiArea::paintDesktop(QPainter&, const QRect&) {}

void MdiArea::paintEvent(QPaintEvent*) {
  QPainter painter(viewport());
  painter.fillRect(viewport()->rect(), look::kPaper);
  paintDesktop(painter, viewport()->rect());
}

// The scroll area does not use keys: an arrow that a pad leaves alone must not move the desktop.
void MdiArea::keyPressEvent(QKeyEvent* event) { event->ignore(); }

}  // namespace platform
