#include "platform/windows/Placement.h"

#include <algorithm>
#include <set>

namespace platform {

QRect movedInto(const QRect& room, const QRect& place) {
  const int left = std::max(room.left(), std::min(place.left(), room.right() + 1 - place.width()));
  const int top = std::max(room.top(), std::min(place.top(), room.bottom() + 1 - place.height()));
  return QRect(QPoint(left, top), place.size());
}

QRect movedBeside(const QRect& other, const QRect& room, const QRect& place) {
  if (!place.intersects(other)) return place;
  std::vector<QPoint> moves{{other.left() - 1 - place.right(), 0},
                            {other.right() + 1 - place.left(), 0},
                            {0, other.top() - 1 - place.bottom()},
                            {0, other.bottom() + 1 - place.top()}};
  std::erase_if(moves, [&](const QPoint& move) { return !room.contains(place.translated(move)); });
  return moves.empty() ? place : place.translated(std::ranges::min(moves, {}, &QPoint::manhattanLength));
}

QRect scaled(const QRect& place, const QSize& from, const QSize& to) {
  const auto x = [&](int edge) { return edge * to.width() / from.width(); };
  const auto y = [&](int edge) { return edge * to.height() / from.height(); };
  const QPoint corner(x(place.left()), y(place.top()));
  return {corner, QSize(x(place.right() + 1) - corner.x(), y(place.bottom() + 1) - corner.y())};
}

qint64 covered(const QRect& place, const std::vector<Obstacle>& obstacles) {
  qint64 sum = 0;
  for (const Obstacle& obstacle : obstacles) {
    const QRect both = place & obstacle.place;
    sum += qint64(both.width()) * both.height() * obstacle.weight;
  }
  return sum;
}

// The best place touches an edge of the room or of an obstacle, in both directions.
QRect leastCovering(const QSize& size, const QRect& room, const std::vector<Obstacle>& obstacles) {
  std::set lefts{room.left(), room.right()}, tops{room.top(), room.bottom()};
  for (const auto& [place, weight] : obstacles) {
    lefts.insert({place.right() + 1 + kFrameGap, place.left() - kFrameGap - size.width()});
    tops.insert({place.bottom() + 1 + kFrameGap, place.top() - kFrameGap - size.height()});
  }
  QRect best(room.topLeft(), size);
  qint64 least = covered(best, obstacles);
  for (const int top : tops)
    for (const int left : lefts) {
      const QRect place = movedInto(room, {QPoint(left, top), size});
      if (const qint64 cost = covered(place, obstacles); cost < least) {
        best = place;
        least = cost;
      }
    }
  return best;
}

namespace {

QRect turned(const QRect& r) { return {r.y(), r.x(), r.height(), r.width()}; }
Grown turned(const Grown& frame) { return {turned(frame.home), turned(frame.place), frame.least.transposed()}; }

// Frames that the user has put side by side may overlap by this much.
constexpr int kSlip = 8;

bool lieApart(const QRect& a, const QRect& b) {
  const QRect both = a & b;
  return both.isEmpty() || std::min(both.width(), both.height()) <= kSlip;
}

// Moves or narrows the two frames until they lie side by side. False when the second did not begin at the right of the
// first.
bool part(Grown& first, Grown& second, const QRect& room) {
  const int gap = second.home.left() - first.home.right() - 1;
  if (gap < -kSlip) return false;
  QRect next = second.place, before = first.place;
  next.setLeft(first.place.right() + 1 + std::min(gap, kFrameGap));
  next.setWidth(std::max(next.width(), second.least.width()));
  before.setRight(second.place.left() - 1 - std::min(gap, kFrameGap));
  if (next.right() <= std::max(room.right(), second.place.right()))
    second.place = next;
  else if (before.width() >= first.least.width())
    first.place = before;
  return true;
}

}  // namespace

void makeRoom(std::vector<Grown>& frames, const QRect& room) {
  const std::vector<Grown> before = frames;
  std::vector<Grown*> sorted;
  for (Grown& frame : frames) sorted.push_back(&frame);
  std::ranges::stable_sort(sorted, {}, [](const Grown* frame) { return frame->home.left() + frame->home.top(); });
  for (Grown* a : sorted)
    for (Grown* b : sorted) {
      if (a == b || !lieApart(a->home, b->home) || !a->place.intersects(b->place)) continue;
      if (part(*a, *b, room)) continue;
      Grown above = turned(*a), below = turned(*b);
      if (!part(above, below, turned(room))) continue;
      *a = turned(above);
      *b = turned(below);
    }

  // A frame that would hide more of the others in its new place stays where it was.
  for (size_t i = 0; i < frames.size(); ++i) {
    if (frames[i].place.topLeft() == before[i].place.topLeft()) continue;
    std::vector<Obstacle> others;
    for (const Grown& other : frames)
      if (&other != &frames[i] && lieApart(other.home, frames[i].home)) others.push_back({other.place});
    if (covered(before[i].place, others) < covered(frames[i].place, others)) frames[i].place = before[i].place;
  }
}

}  // namespace platform
