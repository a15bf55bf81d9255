// Propose a price for a new instrument, from the account's balances or from a quote; and a button that fetches the
// latest price.
#pragma once

#include "controls/button/CButtonToolTip.h"
#include "orders/pad/PadPart.h"
#include "orders/ticket/MarketPrices.h"

// The prices in a reply, if it is about the pad's instrument. The pad's ticket then keeps them.
std::optional<MarketPrices> takeMarketPrices(COrderTicketView& pad, const CApiReplyData& reply);
// Whether the reply tells the account's balances for the pad's instrument.
bool isBalanceOf(const COrderTicketView& pad, const CApiReplyData& reply);
bool askBalances(COrderTicketView& pad, const InstrumentKey& instrument, qintptr callerTag = 0);

class PriceSource : public PadPart {
 public:
  // Fast traders type their price at once, and most pads leave the field to them.
  enum ForWhom { Everybody, AllButFastTraders };
  PriceSource(COrderTicketView& pad, ForWhom whom) : PadPart(pad), whom_(whom) {}

  // The price that the reply proposes for the instrument, 0 for none. Nothing if the reply is about something else.
  virtual std::optional<double> priceIn(const CApiReplyData& reply, const InstrumentKey& instrument) const = 0;

 protected:
  virtual bool ask(const InstrumentKey& instrument) = 0;  // false: it can't be sent
  void priceWanted(const InstrumentKey&) override;
  // Fills in the price, unless the user has typed one.
  void propose(double price);
  // Ends the wait for a price, whatever the reply says: from now on, orders take what stands in the field.
  void noteAnswer(const CApiReplyData& reply);

 private:
  void opened() override;
  void orderHandedIn(const OrderFillRequest&) override;
  void codeTyped() override;
  void linkLost() override;
  void addTo(OrderDraft& order) override;
  void modelChanged(const ModelChanges& changes) override;
  void dayBegun();
  void askPrices(const InstrumentKey& instrument);
  bool proposes() const;

  const ForWhom whom_;
  QDate day_;           // of the prices
  bool isDue_ = false;  // the prices are to be asked for, once the account is known
};

// Proposes the price that the options name, out of those that come with the account's balances.
class PriceFromBalances : public PriceSource {
 public:
  using PriceSource::PriceSource;
  std::optional<double> priceIn(const CApiReplyData& reply, const InstrumentKey& instrument) const override;

 private:
  bool ask(const InstrumentKey& instrument) override;
  void onReply(const CApiReplyData& reply) override;
};

// Proposes the nominal price of a plain quote.
class PriceFromQuote : public PriceSource {
 public:
  explicit PriceFromQuote(COrderTicketView& pad) : PriceSource(pad, Everybody) {}
  std::optional<double> priceIn(const CApiReplyData& reply, const InstrumentKey& instrument) const override;

 private:
  void instrumentShown(const CSymbol& symbol) override;
  bool ask(const InstrumentKey& instrument) override;
  void onReply(const CApiReplyData& reply) override;
};

// The button that puts the market's latest price into the field.
class PriceRefresh : public PadPart {
 public:
  explicit PriceRefresh(COrderTicketView& pad);  // to be added after the PriceField

  void OnRefreshPrice();

  CButtonToolTip* const button;

 protected:
  bool askMarket() const;

 private:
  void onReply(const CApiReplyData& reply) override;

  bool isWanted_ = false;  // the next price goes into the field
};
