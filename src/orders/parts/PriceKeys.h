// Keys that fetch a price of the market, and may send the order as soon as it is there.
#pragma once

#include "orders/pad/PadPart.h"
#include "orders/ticket/PriceWord.h"

struct PriceAction;

class PriceKeys : public PadPart {
 public:
  struct Rules {
    PriceWords words = PriceWords::Basic;
    bool clearsPriceToo = true;        // when a key sells a holding that isn't there
    bool leavesFastTradersPrice = false;  // the key only turns the pad and sends
  };
  PriceKeys(COrderTicketView& pad, const Rules& rules) : PadPart(pad), rules_(rules) {}

  void RequestQuotePrice(const PriceAction& price);

 private:
  bool runWord(const QString& word, bool isHeld) override;
  void onReply(const CApiReplyData& reply) override;
  void SendMarketPriceRequest(const MarketPriceRequestContext& key);
  void chooseSpecialLimit();
  bool takeHolding();

  const Rules rules_;
};
