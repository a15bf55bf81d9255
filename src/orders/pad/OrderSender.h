// The way of a pad's order: through the checks and the confirmation to the server, and back as an answer.
//
// What still stands in the pad when an order has left is its picture. The user's next key or click there begins the
// next order, and the picture goes; the same key once more is the same press. An order that is refused is theirs again,
// unless they have gone on.
#pragma once

#include "orders/pad/PadPart.h"
#include "orders/pad/SentOrders.h"
#include "platform/Clock.h"
#include "shell/requests/WatchedRequests.h"

class OrderSender : public PadPart {
 public:
  explicit OrderSender(COrderTicketView& pad);

  // The user has pressed a key or button for it. True when it has left, or will as soon as it is whole.
  bool press(const OrderDraft& order);
  // They mean the order that has left already: nothing has been entered since they pressed for that.
  bool isSamePress(OrderSide side, const std::optional<MarketPriceRequestContext>& priceKey = {});
  // They go on. Nothing happens while what stands in the pad is still theirs.
  void beginNext();
  bool isPicture(std::optional<OrderSide> side = {}) const;  // of an order of that side, or of any
  // Once it is clear that another one is meant. What it lacks may still come.
  bool place(OrderDraft order);
  // The second order of a double click, which does not wait for the answer to the first.
  void placeAgain(const OrderDraft& order);
  // It has waited for an answer, and is whole now.
  void placeLate(const OrderDraft& order, bool standsInPad, bool isSecond);
  // A request that has been confirmed. False when the link is down; the user knows then.
  bool send(const QString& request);

  bool isBusy() const;
  const SentOrders& sent() const { return sent_; }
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
  void opened() override;
  bool eventFilter(QObject* control, QEvent* event) override;
  void cleared() override;
  void clearedByUser() override;
  void onReply(const CApiReplyData& reply) override;
  bool submit(const OrderDraft& order, bool standsInPad = true, bool isSecond = false);
  bool keep(const OrderDraft& order, bool isSecond = false);
  std::optional<QString> requestOf(const OrderRequestRecord& order);
  void accepted(const CApiReplyData& reply, bool clears);
  bool isIncomplete() const;
  void refused();
  void showBusy();

  WatchedRequests orders_;
  SentOrders sent_{orders_};
  bool isSubmitting_ = false;
  bool isReserved_ = false;
  bool isInDoubt_ = false;
  bool isAsLeft_ = false;  // emptied by the answer to its last order, and untouched since
  platform::Timer pause_;

  std::optional<MarketPriceRequestContext> lastPriceKey_;  // when the last press was one
};
