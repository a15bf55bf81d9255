#include "practice/clients/Valuation.h"

#include <algorithm>

#include "core/Format.h"
#include "practice/reference/DataTable.h"
#include "practice/reference/Shares.h"

namespace {

constexpr double kLendingRatio = 0.5;

QString money(double amount) { return fixedText(amount, 2); }

double rateOf(const QString& currency) {
  const DataRow* row = DataTable::get("currencies").find("Currency", currency);
  return row ? row->number("XRate") : 1;
}

}  // namespace

double exchanged(double amount, const QString& from, const QString& to) {
  return from == to ? amount : amount * rateOf(from) / rateOf(to);
}

Valuation::Valuation(const Account& account, Instruments& instruments) {
  const QString base = account.baseCurrency();
  for (const auto& [currency, cash] : account.cash) {
    opening += exchanged(cash.opening, currency, base);
    ledger += exchanged(cash.ledger, currency, base);
    held += exchanged(cash.held, currency, base);
    cashIn += exchanged(cash.cashIn, currency, base);
    cashOut += exchanged(cash.cashOut, currency, base);
  }
  for (const auto& [key, holding] : account.holdings) {
    if (const Instrument* instrument = instruments.find(key.exchange, key.symbol)) {
      // Rounded to cents, as clients show and add up the holdings.
      marketValue +=
          RoundToDecimals(exchanged(holding.ledger * toDouble(instrument->quote.last), instrument->currency, base), 2);
    }
  }
  if (account.isMargin) loanValue = std::min(marketValue * kLendingRatio, account.creditLimit);
  buyingPower = ledger + loanValue - held;
}

void describePortfolio(XmlElement& element, const Account& account, Instruments& instruments) {
  const Valuation value(account, instruments);
  element.attr("AccountID", account.id)
      .attr("AccountType", account.type)
      .attr("Currency", account.baseCurrency())
      .attr("Opening", money(value.opening))
      .attr("OpeningOnHand", money(value.opening))
      .attr("OnHand", money(value.ledger))
      .attr("Projected", money(value.ledger - value.held))
      .attr("Ledger", money(value.ledger))
      .attr("Freeze", money(value.held))
      .attr("Executed", money(value.ledger - value.opening - value.cashIn + value.cashOut))
      .attr("MTDInterest", "0.00")
      .attr("CashIn", money(value.cashIn))
      .attr("CashOut", money(value.cashOut))
      .attr("LedgerNQ", money(value.ledger))
      .attr("MarketValue", money(value.marketValue))
      .attr("MarginableValue", money(account.isMargin ? value.marketValue : 0))
      .attr("MarginValue", money(value.loanValue))
      .attr("LoanValue", money(std::max(0.0, -value.ledger)))
      .attr("MarginLimit", money(account.creditLimit))
      .attr("AccountMarginPercent", "50")
      .attr("FinalMargin", money(value.loanValue))
      .attr("CreditLimit", money(account.creditLimit))
      .attr("SpecialLimit", "0.00")
      .attr("CashBP", money(value.ledger - value.held))
      .attr("CashBPFree", money(value.ledger - value.held))
      .attr("CashBPCNY", "0.00")
      .attr("ClientBP", money(value.buyingPower))
      .attr("LowBP", money(value.buyingPower))
      .attr("HighBP", money(value.buyingPower))
      .attr("PrjNW", money(value.ledger + value.marketValue))
      .attr("CCYCnt", int(account.cash.size()));
}

void describeCash(XmlElement& element, const Account& account, const QString& currency, const Cash& cash) {
  element.attr("AccountID", account.id)
      .attr("AccountType", account.type)
      .attr("Currency", currency)
      .attr("Opening", money(cash.opening))
      .attr("OpeningOnHand", money(cash.opening))
      .attr("OnHand", money(cash.ledger))
      .attr("Projected", money(cash.ledger - cash.held))
      .attr("Ledger", money(cash.ledger))
      .attr("Freeze", money(cash.held))
      .attr("Executed", money(cash.ledger - cash.opening - cash.cashIn + cash.cashOut))
      .attr("MTDInterest", "0.00")
      .attr("CashIn", money(cash.cashIn))
      .attr("CashOut", money(cash.cashOut))
      .attr("LedgerNQ", money(cash.ledger))
      .attr("LdgT1", money(cash.ledger))
      .attr("LdgT2", money(cash.ledger));
}

void describeHolding(XmlElement& element, const Account& account, const Instrument& instrument, Holding& holding) {
  const Price price = holding.toldPrice = instrument.quote.last;
  const double value = holding.ledger * toDouble(price);
  const QString profit = money(holding.ledger * (toDouble(price) - holding.averageCost) + holding.profit);
  const QString inBase = money(exchanged(value, instrument.currency, account.baseCurrency()));
  element.attr("AccountID", account.id)
      .attr("AccountType", account.type)
      .attr("Symbol", instrument.symbol)
      .attr("Exchange", instrument.exchange)
      .attr("Opening", sharesText(holding.opening))
      .attr("OpeningOnHand", sharesText(holding.opening))
      .attr("OnHand", sharesText(holding.ledger))
      .attr("Projected", sharesText(holding.ledger - holding.held))
      .attr("Ledger", sharesText(holding.ledger))
      .attr("Freeze", sharesText(holding.held))
      .attr("Executed", sharesText(holding.ledger - holding.opening))
      .attr("ClosingPrice", toText(instrument.close))
      .attr("AvgPx", fixedText(holding.averageCost, 4))
      .attr("AvgCost", fixedText(holding.averageCost, 4))
      .attr("IsSuspended", instrument.isSuspended ? "Y" : "N")
      .attr("Currency", instrument.currency)
      .attr("MRatio", account.isMargin ? "50" : "0")
      .attr("ERatio", "100")
      .attr("MaxSellLedger", sharesText(holding.ledger - holding.held))
      .attr("PL", profit)
      .attr("Dividend", "0.00")
      .attr("PL_Delay", profit)
      .attr("PL_Realtime", profit)
      .attr("Dly", "R")
      .attr("RTPx", toText(price))
      .attr("RTMktVal", money(value))
      .attr("RTCCYMV", inBase)
      .attr("DlyPx", toText(price))
      .attr("DlyMktVal", money(value))
      .attr("DlyCCYMV", inBase);
}
