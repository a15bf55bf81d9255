// The way of a pad's order: through the checks and the confirmation to the server, and back as an answer.
#pragma once

#include "orders/pad/PadPart.h"
#include "orders/pad/SentOrders.h"
#include "platform/Clock.h"
#include "platform/windows/Application.h"
#include "shell/requests/WatchedRequests.h"

class OrderSender : public PadPart {
 public:
  explicit OrderSender(COrderTicketView& pad);

  // The user has pressed a key or button for it, and may still have meant the last one. True when it has left.
  bool press(const OrderDraft& order);
  // True when it has left. A busy pad places nothing, and none the same order while its answer is awaited. An order
  // that the user will confirm waits a moment for what the server is asked about its code.
  bool place(const OrderDraft& order);
  // The second order of a double click, which does not wait for the answer to the first.
  void placeAgain(const OrderDraft& order);
  // A request that has been confirmed. False when the link is down; the user knows then.
  bool send(const QString& request);

  bool isBusy() const;
  // The first key after an order, and soon: a habitual Enter is for the question that comes with other options.
  bool isKeyForLastOrder() const;
  const SentOrders& sent() const { return sent_; }
  SentOrders& sent() { return sent_; }
  bool isSending(std::optional<OrderSide> side) const;  // of that side, or at all: its answer is still to come
  // What was typed as a quantity or a price may be the next order's code, or the other way round: the user should see
  // the order before it leaves.
  bool mayNumberBeAstray() const;
  void noteRefusal();  // the keyboard stands where it has led
  // For a part that takes the pad for itself for a while.
  void setReserved(bool reserved);
  bool isReserved() const { return isReserved_; }
  QString unfinishedWork() const;  // see CProcessorView
  // These orders waited for an answer and won't be sent. Whoever has gone on since is told beside their work.
  void tellGivenUp(QStringList orders, int why, std::chrono::milliseconds placedAt) const;

 private:
  void cleared() override;
  void codeTyped() override;
  void orderHandedIn(const OrderFillRequest& order) override;
  void priceHandedIn() override { leftAt_ = platform::steadyNow(); }
  void nextBegun() override;
  void onReply(const CApiReplyData& reply) override;
  void placeAwaited();
  enum class Press { First, Second, Awaited };
  bool submit(const OrderDraft& order, Press press = Press::First);
  bool placeEarly(const OrderDraft& order);
  std::optional<QString> requestOf(const OrderRequestRecord& order);
  void accepted(const CApiReplyData& reply, bool clears);
  bool isSecondTap(const OrderDraft& order) const;
  void notePress() { pressed_ = {platform::Application::presses(), platform::steadyNow()}; }
  void refused();
  void showBusy();

  WatchedRequests orders_;
  SentOrders sent_{orders_};
  bool isSubmitting_ = false;
  bool isReserved_ = false;
  platform::Timer pause_;

  struct Awaited {
    OrderSide side;
    QString code;
    int press;
    std::chrono::milliseconds askedAt = platform::questionTime();
  };
  std::optional<Awaited> awaited_;  // the order that waits for its instrument or its price
  platform::Timer patience_;
  // When an order was placed that has left the pad while the user was at the next one, of which the code is still old.
  std::optional<std::chrono::milliseconds> remains_;
  std::optional<std::chrono::milliseconds> emptiedAt_;           // by the answer to its last order
  std::optional<std::chrono::milliseconds> refusedAt_, leftAt_;  // the order that still stands there
  const QWidget* ledTo_ = nullptr;                               // the field that took the keyboard when it was refused
  struct {
    int number = 0;
    std::chrono::milliseconds at{};
  } pressed_;  // the one that has placed the last order, or answered the last question about it
};
