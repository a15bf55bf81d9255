// A thread that lives on messages: sockets and timers made in `initInstance` work on it.
#pragma once

#include <chrono>
#include <memory>

#include "platform/Messages.h"

namespace platform {

class MessageThread {
 public:
  MessageThread();
  // Stops and joins: derived classes call `stop` in their own destructor, while they are still whole.
  virtual ~MessageThread();
  MessageThread(const MessageThread&) = delete;
  MessageThread& operator=(const MessageThread&) = delete;

  // True when it runs. It may be started again after it has ended.
  bool start();
  bool isRunning() const;
  // Ends the loop behind the message that is being handled; what waits behind it is freed undelivered.
  void quit();
  // `quit`, then waits at most this long. False when the thread still runs.
  bool stop(std::chrono::milliseconds atMost = std::chrono::seconds(12));

  // From any thread; false when the thread does not run (any more).
  bool post(Message message);

 protected:
  // These three run on the new thread. When the first says no, the thread ends without a loop, by way of the last.
  virtual bool initInstance() { return true; }
  virtual void onThreadMessage(Message& message) = 0;
  virtual void exitInstance() {}

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace platform
