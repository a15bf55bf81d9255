// Keys that fetch a price of the market. Some of them place the order with it, as if the order key had followed.
#pragma once

#include "orders/pad/PadPart.h"
#include "orders/ticket/MarketPrices.h"
#include "platform/Clock.h"
#include "trading/PriceWord.h"

class PriceKeys : public PadPart {
 public:
  struct Rules {
    PriceWords words = PriceWords::Basic;
    bool clearsPriceToo = true;           // if a key is to sell a holding, and there is none
    bool leavesFastTradersPrice = false;  // for them, a key only turns the pad and sends
  };
  PriceKeys(COrderTicketView& pad, const Rules& rules) : PadPart(pad), rules_(rules) {}

  // A key that was pressed in another window, where the user may see another instrument: its order is confirmed.
  void RequestQuotePrice(const MarketPriceRequestContext& key) { press(key, true); }
  // Fills in what an order's price key stands for, once the market's prices are there. Returns the text that says why
  // it can't, or 0.
  int complete(OrderDraft& order) const;

 private:
  bool runWord(const QString& word) override;
  void addTo(OrderDraft& order) override;
  void onReply(const CApiReplyData& reply) override;
  void codeTyped() override { asked_.reset(); }
  void cleared() override { asked_.reset(); }
  // A price that the user has clicked replaces the one that a key asked for.
  void orderHandedIn(const OrderFillRequest&) override { asked_.reset(); }
  void priceHandedIn() override { asked_.reset(); }
  void linkLost() override { clearOldPrice(); }
  void press(const MarketPriceRequestContext& key, bool isFromElsewhere = false);
  bool ask(const MarketPriceRequestContext& key);
  void fill();
  void clearOldPrice();
  bool setsPrice() const;

  const Rules rules_;
  std::optional<PriceQuestion> asked_;  // by the latest price key, until the fields are filled
  std::chrono::milliseconds askedAt_{};
  bool isPlacing_ = false;  // while a key places its order: only that one waits for the price
  qintptr lastTag_ = 0;
  platform::Timer patience_;
};
