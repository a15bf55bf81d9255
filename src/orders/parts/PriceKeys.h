// Keys that fetch a price of the market, and may send the order as soon as it is there.
#pragma once

#include <map>

#include "model/Zone.h"
#include "orders/pad/PadPart.h"
#include "orders/ticket/PriceWord.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"

struct FilledByKey;
struct PriceAction;

class PriceKeys : public PadPart {
 public:
  struct Rules {
    PriceWords words = PriceWords::Basic;
    bool clearsPriceToo = true;           // when a key sells a holding that isn't there
    bool leavesFastTradersPrice = false;  // the key only turns the pad and sends
  };
  PriceKeys(COrderTicketView& pad, const Rules& rules) : PadPart(pad), rules_(rules) {}

  void RequestQuotePrice(const PriceAction& price);
  // The user has placed an order before the price of the key is there: as if that key had sent it. False when none of
  // that side is awaited.
  bool sendAwaited(OrderSide side);
  bool isSending(std::optional<OrderSide> side) const;  // of that side, or at all: an order waits for its price
  // The user places this one with nothing entered since, and no other price key pressed: they mean the same.
  bool isRepeat(const OrderDraft& order) const;

 private:
  struct Pressed {
    OrderDraft order;  // as the pad stood at the key
    MarketPriceRequestContext key;
    std::chrono::milliseconds at = platform::questionTime();
    bool asksAgain = false;                // once the instrument is there
    bool setsPrice = true;                 // unless the order's type has none, or its price was locked
    bool takesHolding = false;             // for its quantity
    bool standsInPad = true;               // until the user begins the next order over it
    std::shared_ptr<const Zone> onItsWay;  // see RequestWatch::expectOrder
  };

  bool runWord(const QString& word, bool isHeld) override;
  void addTo(OrderDraft& order) override;
  void onReply(const CApiReplyData& reply) override;
  void clearedByUser() override;
  bool keepsPadOpen() override;
  void submissionEnded() override;
  void codeTyped() override;
  // A price that was clicked is the user's latest word.
  void orderHandedIn(const OrderFillRequest&) override { dropUnsent(); }
  void priceHandedIn() override { dropUnsent(); }
  void nextBegun() override;
  void linkLost() override;
  void SendMarketPriceRequest(const MarketPriceRequestContext& key);
  bool setsPrice() const;
  bool isAwaited(const Pressed& pressed) const;
  FilledByKey filledBy(const MarketPriceRequestContext& key) const;
  bool chooseSpecialLimit();
  bool takeHolding(OrderDraft& order);

  void askFor(const Pressed& pressed);
  bool isDropped(const MarketPriceRequestContext& key);
  void sendFromMemory(Pressed pressed, const CApiReplyData& reply);
  void send(const OrderDraft& order);
  void giveUp(bool (*isMeant)(const Pressed&));
  void dropUnsent();
  void losePrice(const Pressed& pressed);
  void losePrices();
  void withdraw(bool (*isMeant)(const Pressed&));
  QStringList dropOrders(bool (*isMeant)(const Pressed&));
  static QString inWords(const Pressed& pressed);
  void tellGivenUp(const Pressed& pressed, int why);
  void tellUnsent(int why = Text::PriceAwaited);
  static int whyNothingIsSold();

  const Rules rules_;
  std::map<qintptr, Pressed> pressed_;  // by the tag of its question
  qintptr lastTag_ = 0;
  std::optional<Pressed> lastSend_;  // the latest key that sends
  platform::Timer patience_;
  platform::Timer patienceForPrice_;  // of the keys that only fill the pad
  bool isMissed_ = false;             // the price of one has come while another order was being asked about
  bool isLeaving_ = false;            // the price of one has come, and it is about to be placed
};
