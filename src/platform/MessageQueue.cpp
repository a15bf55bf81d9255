#include "platform/MessageQueue.h"

#include <QCoreApplication>
#include <QEvent>

#include <mutex>
#include <shared_mutex>
#include <vector>

namespace platform {
namespace {

// After handlers have run for this long, input, timers and painting come first. No handler is interrupted.
constexpr std::chrono::milliseconds kTurn{1};

const QEvent::Type kLetter = QEvent::Type(QEvent::registerEventType());
const QEvent::Type kNextTurn = QEvent::Type(QEvent::registerEventType());

struct Entry {
  MessageTarget* target = nullptr;
  MessageQueue* queue = nullptr;
  quint32 generation = 1;
};

// The targets of all threads by their ids. Posting and delivering share the lock, so that the window does not wait for
// a thread that is suspended as it posts. No payload is freed while the lock is held: its destructor may post a
// message.
struct TargetTable {
  std::shared_mutex lock;
  std::vector<Entry> entries;
  std::vector<quint32> free;

  Entry* find(TargetId id) {
    return id && id.slot < entries.size() && entries[id.slot].generation == id.generation ? &entries[id.slot] : nullptr;
  }
  void release(quint32 index) {
    entries[index].target = nullptr;
    entries[index].queue = nullptr;
    if (++entries[index].generation == 0) entries[index].generation = 1;
    free.push_back(index);
  }
};

// The table is never destroyed: static targets are destroyed last, and still need it.
TargetTable& table() {
  static auto* table = new TargetTable;
  return *table;
}

thread_local std::unique_ptr<MessageQueue> queueOfThisThread;

}  // namespace

struct MessageQueue::LetterEvent : QEvent {
  LetterEvent(TargetId to, Message message) : QEvent(kLetter), letter{to, std::move(message)} {}
  Letter letter;
};

MessageQueue& MessageQueue::ofThisThread() {
  if (!queueOfThisThread) queueOfThisThread.reset(new MessageQueue);
  return *queueOfThisThread;
}

void MessageQueue::closeThisThread() { queueOfThisThread.reset(); }

MessageQueue::~MessageQueue() {
  std::lock_guard guard(table().lock);
  for (quint32 i = 0; i < table().entries.size(); ++i)
    if (table().entries[i].queue == this) table().release(i);
}

bool MessageQueue::event(QEvent* event) {
  if (event->type() == kLetter) {
    waiting_.push_back(std::move(static_cast<LetterEvent*>(event)->letter));
    if (!turnAsked_) deliverWaiting();
  } else if (event->type() == kNextTurn) {
    takeTurn();
  } else {
    return QObject::event(event);
  }
  return true;
}

// Lets one pass of the event loop go by between two turns of the handlers. A pass serves posted events before input, so
// without that, input that came during a turn would wait for the next turn as well.
void MessageQueue::takeTurn() {
  turnAsked_ = false;
  servesOthers_ = !servesOthers_;
  if (servesOthers_) return askForAnotherTurn();
  spent_ = {};
  std::exchange(paintsFirst_, false) ? askForAnotherTurn() : deliverWaiting();
}

bool MessageQueue::comesBeforePainting() {
  if (spent_ < kTurn) return false;
  paintsFirst_ = true;
  askForAnotherTurn();
  return true;
}

void MessageQueue::deliverWaiting() {
  while (!waiting_.empty()) {
    if (spent_ >= kTurn) return askForAnotherTurn();
    Letter letter = std::move(waiting_.front());
    waiting_.pop_front();
    // The handler may run a dialog: the dialog's event loop then delivers the other messages.
    if (!waiting_.empty()) askForAnotherTurn();
    const auto start = std::chrono::steady_clock::now();
    deliver(letter.to, letter.message);
    spent_ += std::chrono::steady_clock::now() - start;
  }
}

// Posts kNextTurn, which the event loop delivers in its next pass.
void MessageQueue::askForAnotherTurn() {
  if (!std::exchange(turnAsked_, true)) QCoreApplication::postEvent(this, new QEvent(kNextTurn));
}

qintptr MessageQueue::deliver(TargetId to, Message& message) {
  MessageTarget* target = nullptr;
  {
    std::shared_lock guard(table().lock);
    if (Entry* slot = table().find(to); slot && slot->queue == this) target = slot->target;
  }
  if (!target) return 0;
  const HandlerCall call(*target, message);
  return wrapper_ ? wrapper_(call) : call();
}

qintptr HandlerCall::operator()() const { return target.onMessage(message_); }

MessageTarget::MessageTarget() {
  MessageQueue* queue = &MessageQueue::ofThisThread();
  std::lock_guard guard(table().lock);
  if (table().free.empty()) {
    id_.slot = quint32(table().entries.size());
    table().entries.emplace_back();
  } else {
    id_.slot = table().free.back();
    table().free.pop_back();
  }
  Entry& slot = table().entries[id_.slot];
  slot.target = this;
  slot.queue = queue;
  id_.generation = slot.generation;
}

MessageTarget::~MessageTarget() { retire(); }

void MessageTarget::retire() {
  std::lock_guard guard(table().lock);
  if (table().find(id_)) table().release(id_.slot);
}

bool post(TargetId target, Message message) {
  auto event = std::make_unique<MessageQueue::LetterEvent>(target, std::move(message));
  // The lock keeps the queue from being destroyed before the event is posted to it.
  std::shared_lock guard(table().lock);
  Entry* slot = table().find(target);
  if (slot) QCoreApplication::postEvent(slot->queue, event.release());
  return slot;
}

qintptr send(TargetId target, Message message) { return MessageQueue::ofThisThread().deliver(target, message); }

void wrapHandlersOfThisThread(qintptr (*wrapper)(const HandlerCall&)) {
  MessageQueue::ofThisThread().wrapHandlers(wrapper);
}

}  // namespace platform
