// Places the orders of a pad: takes them through the checks and the confirmation, sends them, and hears the answers. An
// order that still lacks something waits in OrdersOnTheirWay first.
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

  // The user has pressed a button or a key for this order, perhaps one that fetches the price for it. True when it has
  // left, or will as soon as it is whole.
  bool place(OrderDraft order, const std::optional<MarketPriceRequestContext>& priceKey = {});
  // That press means the order that has left already: nothing has been entered since.
  bool isSamePress(OrderSide side, const std::optional<MarketPriceRequestContext>& priceKey) const;
  // The user goes on. Nothing happens while what stands in the pad is still theirs.
  void beginNext();
  bool showsPlacedOrder(std::optional<OrderSide> side = {}) const;  // of an order of that side, or of any
  // Checks an order that is whole, has it confirmed, and sends it. True when it has been sent.
  bool confirmAndSend(const OrderDraft& order, bool standsInPad);
  // Sends what has been confirmed before. False when the link is down; the user knows then.
  bool sendRequest(const QString& request);

  bool isBusy() const;
  const SentOrders& sent() const { return sent_; }
  bool isSending(std::optional<OrderSide> side) const;  // of that side, or at all: its answer is still to come
  // What stands in the pad may not be what the user means: they see the order before it leaves, whatever their options
  // say. Any answer to that ends the doubt.
  void doubt() { isInDoubt_ = true; }
  void doubtInstrument() { isInDoubt_ = isInstrumentInDoubt_ = true; }
  void endDoubt() { isInDoubt_ = isInstrumentInDoubt_ = false; }
  // For a part that takes the pad for itself for a while.
  void setReserved(bool reserved);
  bool isReserved() const { return isReserved_; }
  QString unfinishedWork() const;  // see CProcessorView

 private:
  void opened() override;
  bool eventFilter(QObject* control, QEvent* event) override;
  void cleared() override;
  void clearedByUser() override;
  void onReply(const CApiReplyData& reply) override;
  std::optional<QString> requestOf(const OrderRequestRecord& order);
  void accepted(const CApiReplyData& reply, bool clears);
  // The wait for an answer is over, but the list of orders shows the order: it leaves the pad as after an answer.
  void clearIfListed();
  void refused();
  void showBusy();

  WatchedRequests requests_;
  SentOrders sent_{requests_};
  bool isSubmitting_ = false;
  bool isReserved_ = false;
  bool isInDoubt_ = false, isInstrumentInDoubt_ = false;
  bool isClearedByAnswer_ = false;  // emptied by the answer to its last order, and untouched since
  std::optional<MarketPriceRequestContext> lastPriceKey_;  // when the last order was placed by one
  platform::Timer pause_;
};
