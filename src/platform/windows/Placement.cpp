#include "platform/windows/Placement.h"

#include <algorithm>
#include <set>

namespace platform {

QRect movedInto(const QRect& room, const QRect& place) {
  const int left = std::max(room.left(), std::min(place.left(), room.right() + 1 - place.width()));
  const int top = std::max(room.top(), std::min(place.top(), room.bottom() + 1 - place.height()));
  return QRect(QPoint(left, top), place.size());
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

}  // namespace platform
