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

  // The user has pressed a key or button for it. True when it has left, or will as soon as it is whole.
  bool press(const OrderDraft& order);
  // They mean the order that is on its way, or has just gone: nothing has been entered since they pressed for that.
  bool isSamePress(OrderSide side, const std::optional<MarketPriceRequestContext>& priceKey = {});
  // Once it is clear that another one is meant. What it lacks may still come.
  bool place(OrderDraft order);
  // The second order of a double click, which does not wait for the answer to the first.
  void placeAgain(const OrderDraft& order);
  void placeLate(const OrderDraft& order);  // it has waited for an answer, and is whole now
  // A request that has been confirmed. False when the link is down; the user knows then.
  bool send(const QString& request);

  bool isBusy() const;
  // The first key after an order, and soon: a habitual Enter is for the question that comes with other options.
  bool isKeyForLastOrder() const;
  const SentOrders& sent() const { return sent_; }
  SentOrders& sent() { return sent_; }
  bool isSending(std::optional<OrderSide> side) const;  // of that side, or at all: its answer is still to come
  // What stands in the pad may not be what the user means: they see the order before it leaves, whatever their options
  // say. Any answer to that ends the doubt.
  void doubt() { isInDoubt_ = true; }
  void endDoubt() { isInDoubt_ = false; }
  // For a part that takes the pad for itself for a while.
  void setReserved(bool reserved);
  bool isReserved() const { return isReserved_; }
  QString unfinishedWork() const;  // see CProcessorView
  // These orders won't be sent. Whoever has gone on since they were placed is told beside their work.
  void tellGivenUp(const std::vector<OrderDraft>& orders, int why, std::chrono::milliseconds placedAt) const;

 private:
  void cleared() override;
  void clearedByUser() override { isInDoubt_ = false; }
  void nextBegun() override;
  void onReply(const CApiReplyData& reply) override;
  enum class Press { First, Second, Awaited };
  bool submit(const OrderDraft& order, Press press = Press::First);
  bool keep(const OrderDraft& order, bool isSecond = false);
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
  bool isInDoubt_ = false;
  platform::Timer pause_;

  std::optional<MarketPriceRequestContext> lastPriceKey_;  // when the last press was one
  // When an order was placed that has left the pad while the user was at the next one, of which the code is still old.
  std::optional<std::chrono::milliseconds> remains_;
  std::optional<std::chrono::milliseconds> emptiedAt_;  // by the answer to its last order
  struct {
    int number = 0;
    std::chrono::milliseconds at{};
  } pressed_;  // the one that has placed the last order, or answered the last question about it
};
