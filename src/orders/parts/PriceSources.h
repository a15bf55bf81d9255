// Propose a price for a new instrument, from the account's balances or from a quote; and a button that fetches the
// latest price.
#pragma once

#include "controls/button/CButtonToolTip.h"
#include "orders/pad/PadPart.h"
#include "orders/ticket/MarketPrices.h"

// The prices in a reply, when it tells those of the pad's instrument. The pad has noted them then.
std::optional<MarketPrices> takeMarketPrices(COrderTicketView& pad, const CApiReplyData& reply);
// Whether the reply tells the account's balances for the pad's instrument.
bool isBalanceOf(const COrderTicketView& pad, const CApiReplyData& reply);
bool askBalances(COrderTicketView& pad, const InstrumentKey& instrument, qintptr callerTag = 0);

class PriceSource : public PadPart {
 public:
  // Fast traders type their price at once, and most pads leave the field to them.
  enum ForWhom { Everybody, AllButFastTraders };
  PriceSource(COrderTicketView& pad, ForWhom whom) : PadPart(pad), whom_(whom) {}

  // The price that the answer proposes for the instrument, 0 for none. Nothing when it says nothing about that.
  virtual std::optional<double> priceIn(const CApiReplyData& reply, const InstrumentKey& instrument) const = 0;

 protected:
  virtual bool ask(const InstrumentKey& instrument) = 0;  // false: it can't be sent
  void priceWanted(const InstrumentKey&) override;
  // Unless the user has been quicker.
  void propose(double price);
  // Whatever the answer says: from now on, what stands in the field counts.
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
  bool isDue_ = false;  // to ask for them, once the account is known
};

// The price that the user wants to start from, which comes with the account's balances.
class PriceFromBalances : public PriceSource {
 public:
  using PriceSource::PriceSource;
  std::optional<double> priceIn(const CApiReplyData& reply, const InstrumentKey& instrument) const override;

 private:
  bool ask(const InstrumentKey& instrument) override;
  void onReply(const CApiReplyData& reply) override;
};

// The nominal price of a plain quote.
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
  explicit PriceRefresh(COrderTicketView& pad);  // after the PriceField

  void OnRefreshPrice();

  CButtonToolTip* const button;

 protected:
  bool askMarket() const;

 private:
  void onReply(const CApiReplyData& reply) override;

  bool isWanted_ = false;  // in the field
};
