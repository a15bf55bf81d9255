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
      if (!thread_.ending) (*message.payload.get<std::function<void()>>())();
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
    // Frees the work that waits before the thread is seen to have ended. Thread-local storage is freed later.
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
  // Neither running nor finished: the system could not create the thread.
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

bool MessageThread::post(std::function<void()> work) {
  return !state_->ending &&
         platform::post(state_->target, 0, 0, 0, std::make_unique<std::function<void()>>(std::move(work)));
}

}  // namespace platform
