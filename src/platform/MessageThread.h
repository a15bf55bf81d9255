// A thread with an event loop, which does the work that others post to it. Sockets and timers that are made in
// `initInstance` work on it.
#pragma once

#include <chrono>
#include <functional>
#include <memory>

namespace platform {

class MessageThread {
 public:
  MessageThread();
  // Stops the thread and waits for it. Derived classes call `stop` in their own destructor: the thread still uses their
  // members.
  virtual ~MessageThread();
  MessageThread(const MessageThread&) = delete;
  MessageThread& operator=(const MessageThread&) = delete;

  // True when the thread runs. It may be started again after it has ended.
  bool start();
  bool isRunning() const;
  // Ends the loop after the work that is being done. What still waits is dropped.
  void quit();
  // Calls `quit` and waits at most this long. False when the thread still runs.
  bool stop(std::chrono::milliseconds atMost = std::chrono::seconds(12));

  // Does the work on this thread, after what was posted before. From any thread. False when this one does not run (any
  // more).
  bool post(std::function<void()> work);

 protected:
  // Both are called on the new thread. When initInstance returns false, exitInstance follows at once.
  virtual bool initInstance() { return true; }
  virtual void exitInstance() {}

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace platform
