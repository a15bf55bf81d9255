// Keeps a closed window in memory while a function of it is still running. The rest of the program no longer finds it.
//
// Application guards every event and message in this way. Only code that calls a window's view directly, from outside
// its events, holds a FrameUse of its own: `FrameUse use(view); view->OnApiReply(reply);`
#pragma once

#include <QObject>

namespace platform {

class MdiFrame;

class FrameUse {
 public:
  // Uses frameOf(object). Does nothing when there is none.
  explicit FrameUse(const QObject* object);
  // Frees the frame if it has closed and no other FrameUse holds it.
  ~FrameUse();
  FrameUse(const FrameUse&) = delete;
  FrameUse& operator=(const FrameUse&) = delete;

  // The frame whose handler is running now. Null when the handler belongs to no frame.
  static MdiFrame* current();
  // The frame in which this object lives, or whose handler opened the dialog in which the object lives.
  static MdiFrame* frameOf(const QObject* object);

 private:
  friend class MdiFrame;
  static void forget(const MdiFrame* frame);

  MdiFrame* frame_;
  FrameUse* below_;
};

}  // namespace platform
