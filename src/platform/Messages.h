// The one queue through which threads and windows talk to each other.
//
// A message is posted to a target by its id, never by its address: when the target has gone, the message is dropped and
// frees what it carries. Messages arrive in the order in which they were posted, also to different targets, and while a
// modal dialog runs.
#pragma once

#include <QtGlobal>

#include <memory>
#include <typeinfo>
#include <utility>

#include "platform/UsersTurn.h"

namespace platform {

// The id of a target, which may have gone. A later target may get the same slot, but not the same generation.
struct TargetId {
  quint32 slot = 0;
  quint32 generation = 0;  // 0: no target
  explicit operator bool() const { return generation != 0; }
  friend bool operator==(const TargetId&, const TargetId&) = default;
};

// An object that travels with a message. The handler that takes it out owns it.
class Payload {
 public:
  Payload() = default;
  template <class T>
  Payload(std::unique_ptr<T> object) : holder_(object ? std::make_unique<Holder<T>>(std::move(object)) : nullptr) {}

  explicit operator bool() const { return holder_ != nullptr; }

  // Null when the message carries no object, or one of another type.
  template <class T>
  T* get() const {
    auto* holder = dynamic_cast<Holder<T>*>(holder_.get());
    return holder ? holder->object.get() : nullptr;
  }
  template <class T>
  std::unique_ptr<T> take() {
    auto* holder = dynamic_cast<Holder<T>*>(holder_.get());
    if (!holder) return nullptr;
    auto object = std::move(holder->object);
    holder_.reset();
    return object;
  }

 private:
  struct Base {
    virtual ~Base() = default;
  };
  template <class T>
  struct Holder : Base {
    explicit Holder(std::unique_ptr<T> o) : object(std::move(o)) {}
    std::unique_ptr<T> object;
  };
  std::unique_ptr<Base> holder_;
};

struct Message {
  int id = 0;
  qintptr wParam = 0;
  qintptr lParam = 0;
  Payload payload;
  std::optional<Turn::Mark> turn = Turn::now();
};

// Receives messages on the thread that has created it, and must be destroyed on that thread.
class MessageTarget {
 public:
  MessageTarget();
  virtual ~MessageTarget();
  MessageTarget(const MessageTarget&) = delete;
  MessageTarget& operator=(const MessageTarget&) = delete;

  TargetId targetId() const { return id_; }

  // Delivers nothing to this target any more: for a window that has closed, but whose functions have not returned yet.
  void retire();

 protected:
  virtual qintptr onMessage(Message& message) = 0;

 private:
  friend class HandlerCall;
  TargetId id_;
};

// Posts a message, from any thread. False when the target is known to have gone; the message is then freed at once.
bool post(TargetId target, Message message);
inline bool post(TargetId target, int id, qintptr wParam = 0, qintptr lParam = 0, Payload payload = {}) {
  return post(target, Message{id, wParam, lParam, std::move(payload)});
}

// Delivers a message at once and returns the answer. Only on the target's own thread; 0 when the target has gone.
qintptr send(TargetId target, Message message);
inline qintptr send(TargetId target, int id, qintptr wParam = 0, qintptr lParam = 0, Payload payload = {}) {
  return send(target, Message{id, wParam, lParam, std::move(payload)});
}

// One call of a target's handler, as the wrapper below gets it.
class HandlerCall {
 public:
  MessageTarget& target;
  const std::optional<Turn::Mark>& turn() const { return message_.turn; }  // nothing: from another thread
  qintptr operator()() const;

 private:
  friend class MessageQueue;
  HandlerCall(MessageTarget& to, Message& message) : target(to), message_(message) {}
  Message& message_;
};

// From now on, `wrapper` calls every handler of this thread. So the window layer knows when no function of a closed
// window runs any more, and frees the window only then.
void wrapHandlersOfThisThread(qintptr (*wrapper)(const HandlerCall&));

}  // namespace platform
