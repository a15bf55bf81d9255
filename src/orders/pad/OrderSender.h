// Places the orders of a pad: takes them through the checks and the confirmation, sends them, and handles the answers.
// An order that still lacks data waits until OrderCompleter has filled it in.
//
// A placed order stays in the fields until it is answered. The next key or click in the pad clears them, and begins the
// next order; the same order key once more does nothing. If the order is refused and the next one has not begun, the
// user can mend it in the fields.
#pragma once

#include "orders/pad/PadPart.h"
#include "orders/pad/PlacedOrders.h"
#include "platform/Clock.h"
#include "shell/requests/WatchedRequests.h"

class XmlNode;

class OrderSender : public PadPart {
 public:
  explicit OrderSender(COrderTicketView& pad);

  // Places the order for which the user has pressed a button or key. `priceKey`: that key also fetches the price. True
  // when the order has been sent, or will be as soon as its data are there.
  bool place(OrderDraft order, const std::optional<MarketPriceRequestContext>& priceKey = {});
  // True when this press only repeats the one that placed the last order: nothing has been entered since.
  bool isSamePress(OrderSide side, const std::optional<MarketPriceRequestContext>& priceKey) const;
  // Begins the next order: clears the fields if they still show one that was placed.
  void beginNext();
  // Sends the waiting orders that are complete, once the handler that is running has ended.
  void sendWholeLater();
  // Sends an order that has been confirmed. False when the link is down, which the user has been told.
  bool sendRequest(const QString& request);

  bool isBusy() const;
  // True while the fields show an order that was placed: until it is answered, and after a refusal until the user can
  // have seen that.
  bool hasInPad(std::optional<OrderSide> side = {}) const;
  PlacedOrders& orders() { return orders_; }
  // Has the next order shown in its confirmation whatever the options say: by the program's own doing, the pad may not
  // hold what the user means. Any answer to the confirmation ends that.
  void showNextFor(const ShowReason& why) { nextShownFor_ = &why; }
  void trustNext() { nextShownFor_ = nullptr; }
  // Closes the fields and the order buttons while a part sends the same order again and again.
  void setReserved(bool reserved);
  bool isReserved() const { return isReserved_; }
  QString unfinishedWork() const;  // see CProcessorView

 private:
  void opened() override;
  bool eventFilter(QObject* control, QEvent* event) override;
  void cleared() override;
  void givenUp() override;
  void onReply(const CApiReplyData& reply) override;
  void modelChanged(const ModelChanges& changes) override;
  void sendWhole();
  // Checks a complete order, has the user confirm it, and sends it. True when it has been sent.
  bool confirmAndSend(const OrderDraft& order, bool standsInPad);
  std::optional<QString> requestOf(const OrderRequestRecord& order);
  void accepted(const CApiReplyData& reply, bool clears);
  // Clears the pad if it still shows an order whose answer was given up, and the order book shows that order.
  void clearIfListed();
  void refused(const CApiReplyData& reply, const std::optional<PlacedOrder>& sent);
  void offerService(const XmlNode& refusal);
  void showBusy();

  WatchedRequests requests_;
  PlacedOrders orders_{requests_};
  bool isSubmitting_ = false;
  bool isReserved_ = false;
  const ShowReason* nextShownFor_ = nullptr;
  bool isClearedByAnswer_ = false;                         // and nothing has been entered since
  std::optional<MarketPriceRequestContext> lastPriceKey_;  // the one that placed the last order, if any
  std::optional<PlacedOrder> refused_;                     // which the fields still show, to be mended
  platform::Timer pause_;                                  // until the user can have seen the refusal
};
