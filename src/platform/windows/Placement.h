// Finding room for a window, in plain geometry.
#pragma once

#include <QRect>

#include <vector>

namespace platform {

inline constexpr int kFrameGap = 4;  // between frames that the program lays side by side

// The same size, moved into the room as far as it fits; its upper left corner comes first.
QRect movedInto(const QRect& room, const QRect& place);

// The same part of another room.
QRect scaled(const QRect& place, const QSize& from, const QSize& to);

struct Obstacle {
  QRect place;
  int weight = 1;  // how bad it is to cover a pixel of it
};
qint64 covered(const QRect& place, const std::vector<Obstacle>& obstacles);
// Of equally good places the topmost, then the leftmost.
QRect leastCovering(const QSize& size, const QRect& room, const std::vector<Obstacle>& obstacles);

// A frame that may have grown since it was put somewhere.
struct Grown {
  QRect home;   // where it was put
  QRect place;  // with what it needs now
  QSize least;
};
// What lay free before stays free as far as there is room: the frame on the right or below moves on or gets smaller,
// and else the other one gets smaller. None moves to where it would lie more on others than before.
void makeRoom(std::vector<Grown>& frames, const QRect& room);

}  // namespace platform
