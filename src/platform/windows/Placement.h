// Finds room for a window, in plain geometry.
#pragma once

#include <QRect>

#include <vector>

namespace platform {

inline constexpr int kFrameGap = 4;  // between frames that the program lays side by side

// Moves a place into the room as far as it fits; its upper left corner comes first. The size stays.
QRect movedInto(const QRect& room, const QRect& place);
// Moves the place the shortest way beside the other one. Where the room allows no such move, the place stays.
QRect movedBeside(const QRect& other, const QRect& room, const QRect& place);

// The place that is the same part of a room of another size.
QRect scaled(const QRect& place, const QSize& from, const QSize& to);

struct Obstacle {
  QRect place;
  int weight = 1;  // how bad it is to cover a pixel of it
};
qint64 covered(const QRect& place, const std::vector<Obstacle>& obstacles);
// The place of this size that covers least of the obstacles. Of equally good places the topmost, then the leftmost.
QRect leastCovering(const QSize& size, const QRect& room, const std::vector<Obstacle>& obstacles);

// A frame that may have grown since it was put somewhere.
struct Grown {
  QRect home;   // where the user or the program has put it
  QRect place;  // the same, with the size that it needs now
  QSize least;
};
// Moves frames apart that overlap since they have grown, as far as there is room: the frame on the right or below moves
// on or gets smaller, and else the other one gets smaller. None moves to where it would lie more on others than before.
void makeRoom(std::vector<Grown>& frames, const QRect& room);

}  // namespace platform
