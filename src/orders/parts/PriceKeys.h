// Keys that fetch a price of the market. Some of them place the order with it, as if the order key had followed.
#pragma once

#include "orders/pad/PadPart.h"
#include "orders/ticket/MarketPrices.h"
#include "orders/ticket/PriceWord.h"
#include "platform/Clock.h"

struct PriceAction;

class PriceKeys : public PadPart {
 public:
  struct Rules {
    PriceWords words = PriceWords::Basic;
    bool clearsPriceToo = true;           // when a key sells a holding that isn't there
    bool leavesFastTradersPrice = false;  // the key only turns the pad and sends
  };
  PriceKeys(COrderTicketView& pad, const Rules& rules) : PadPart(pad), rules_(rules) {}

  // The key was pressed in another window, where the user may look at another instrument: they see the order before it
  // leaves.
  void RequestQuotePrice(const PriceAction& price);
  // Puts into an order what its key means, once the market's prices are there. Why it can't, as a text, or 0.
  int complete(OrderDraft& order) const;

 private:
  bool runWord(const QString& word, bool isHeld) override;
  void addTo(OrderDraft& order) override;
  void onReply(const CApiReplyData& reply) override;
  void codeTyped() override { asked_.reset(); }
  void cleared() override { asked_.reset(); }
  // A price that was clicked is the user's latest word.
  void orderHandedIn(const OrderFillRequest&) override { asked_.reset(); }
  void priceHandedIn() override { asked_.reset(); }
  void linkLost() override { clearOldPrice(); }
  void press(const MarketPriceRequestContext& key, bool isFromElsewhere = false);
  bool ask(const MarketPriceRequestContext& key);
  void fill();
  void clearOldPrice();
  bool setsPrice() const;

  const Rules rules_;
  std::optional<PriceQuestion> asked_;  // by the latest key, until the fields are filled
  std::chrono::milliseconds askedAt_{};
  bool isPlacing_ = false;  // its own order: the next one does not wait for that price
  qintptr lastTag_ = 0;
  platform::Timer patience_;
};
