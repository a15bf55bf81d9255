#include "platform/MessageThread.h"

#include <QSemaphore>
#include <QThread>

#include <atomic>

#include "platform/MessageQueue.h"

namespace platform {

struct MessageThread::State : QThread {
  class Receiver : public MessageTarget {
   public:
    explicit Receiver(State& thread) : thread_(thread) {}

   private:
    qintptr onMessage(Message& message) override {
      if (!thread_.ending) thread_.owner.onThreadMessage(message);
      return 0;
    }
    State& thread_;
  };

  explicit State(MessageThread& owner) : owner(owner) {}

  void run() override {
    {
      Receiver receiver(*this);
      target = receiver.targetId();
      ending = false;
      ready.release();
      if (owner.initInstance()) exec();
      ending = true;
      owner.exitInstance();
    }
    // Here, not with the thread's own storage: what waits is freed before anyone hears that the thread has ended.
    MessageQueue::closeThisThread();
  }

  MessageThread& owner;
  QSemaphore ready;
  TargetId target;  // valid while `ending` is not set
  std::atomic<bool> ending{true};
};

MessageThread::MessageThread() : state_(std::make_unique<State>(*this)) {}

MessageThread::~MessageThread() {
  if (stop()) return;
  qWarning("A thread does not end; waiting for it.");
  state_->wait();
}

bool MessageThread::start() {
  if (state_->isRunning()) return true;
  state_->start();
  // Not running and not finished: the system has no thread for us.
  if (!state_->isRunning() && !state_->isFinished()) return false;
  state_->ready.acquire();
  return true;
}

bool MessageThread::isRunning() const { return state_->isRunning(); }

void MessageThread::quit() {
  state_->ending = true;
  state_->quit();
}

bool MessageThread::stop(std::chrono::milliseconds atMost) {
  quit();
  return state_->wait(QDeadlineTimer(atMost));
}

bool MessageThread::post(Message message) {
  return !state_->ending && platform::post(state_->target, std::move(message));
}

}  // namespace platform
