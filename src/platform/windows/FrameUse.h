// Keeps the memory of a closed window while something of it is still on the stack. To everybody else, the window is
// gone at once.
//
// Application guards every event and message in this way. Only code that calls a window's view directly, from outside
// its events, holds a FrameUse of its own: `FrameUse use(view); view->OnApiReply(reply);`
#pragma once

#include <QObject>

namespace platform {

class MdiFrame;

class FrameUse {
 public:
  // Of the frame in which this object lives, or whose handler opened the dialog in which it lives. Of none: does
  // nothing.
  explicit FrameUse(const QObject* object);
  // Frees the frame if it has closed and this was its last use.
  ~FrameUse();
  FrameUse(const FrameUse&) = delete;
  FrameUse& operator=(const FrameUse&) = delete;

  // The frame whose handler is running now; null when it is somebody else's.
  static MdiFrame* current();
  // The frame in which this object lives, or whose handler opened the dialog in which it lives.
  static MdiFrame* frameOf(const QObject* object);

 private:
  friend class MdiFrame;
  static void forget(const MdiFrame* frame);

  MdiFrame* frame_;
  FrameUse* below_;
};

}  // namespace platform
