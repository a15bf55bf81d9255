// The dispatcher of one thread: every message to a target of this thread is one event to this object, which keeps
// them in order across receivers and inside the loops of modal dialogs.
#pragma once

#include <QObject>

#include <chrono>
#include <deque>

#include "platform/Messages.h"

namespace platform {

class MessageQueue : public QObject {
 public:
  static MessageQueue& ofThisThread();
  // Frees the messages that wait. Targets of this thread that still exist receive nothing any more.
  static void closeThisThread();
  ~MessageQueue() override;

  void wrapHandlers(qintptr (*wrapper)(const HandlerCall&)) { wrapper_ = wrapper; }
  qintptr deliver(TargetId to, Message& message);
  // Called when a window is about to be painted. True when the painting has to wait for a later pass of the event loop:
  // handlers have just run for long, and input would have to wait for the painting, too.
  bool comesBeforePainting();
  bool event(QEvent* event) override;

 private:
  struct Letter {
    TargetId to;
    Message message;
  };
  struct LetterEvent;
  friend bool post(TargetId target, Message message);

  MessageQueue() = default;
  void takeTurn();
  void deliverWaiting();
  void askForAnotherTurn();

  std::deque<Letter> waiting_;
  std::chrono::steady_clock::duration spent_{};
  bool turnAsked_ = false;
  bool servesOthers_ = false;
  bool paintsFirst_ = false;
  qintptr (*wrapper_)(const HandlerCall&) = nullptr;
};

}  // namespace platform
