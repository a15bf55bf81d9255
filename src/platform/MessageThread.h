// A thread with an event loop, which handles messages. Sockets and timers that are made in `initInstance` work on it.
#pragma once

#include <chrono>
#include <memory>

#include "platform/Messages.h"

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
  // Ends the loop after the message that is being handled. Messages that still wait are freed.
  void quit();
  // Calls `quit` and waits at most this long. False when the thread still runs.
  bool stop(std::chrono::milliseconds atMost = std::chrono::seconds(12));

  // Posts a message, from any thread. False when this thread does not run (any more).
  bool post(Message message);

 protected:
  // These three are called on the new thread. When initInstance returns false, exitInstance follows at once.
  virtual bool initInstance() { return true; }
  virtual void onThreadMessage(Message& message) = 0;
  virtual void exitInstance() {}

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace platform
