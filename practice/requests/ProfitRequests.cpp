// Profit and loss, and the offsets by which a client sets the cost of a holding.
#include <algorithm>
#include <numeric>

#include "core/Format.h"
#include "practice/PracticeMarket.h"
#include "practice/clients/Profit.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"

using namespace Qt::StringLiterals;

namespace {

constexpr char kOffsetRefused[] = "51119";  // clients have no text for it, and show the description

const Instrument* instrumentAskedAbout(Request& request) {
  return request.market.instruments.find(request.text("Exchange"), request.text("Symbol"));
}

XmlElement profitRow(const Account& account, const Instrument& instrument) {
  return XmlElement("ROW")
      .attr("AccountID", account.id)
      .attr("AccountType", account.type)
      .attr("Exchange", instrument.exchange)
      .attr("Symbol", instrument.symbol);
}

QString listProfits(Request& request) {
  const Account* account = request.account();
  if (!account) return request.refused("50101");
  const ProfitQuestion question{request.date("FromDate"), request.date("ToDate")};
  QStringList rows;
  for (const Instrument& instrument : request.market.instruments.all()) {
    if (instrument.exchange != request.text("Exchange")) continue;
    const auto lines = profitLines(request.market.ledger, *account, instrument, question);
    if (lines.empty()) continue;
    const auto sum = [&](double ProfitLine::*figure) {
      return std::accumulate(lines.begin(), lines.end(), 0.0,
                             [=](double soFar, const ProfitLine& line) { return soFar + line.*figure; });
    };
    rows << profitRow(*account, instrument)
                .attr("Name", instrument.shortName)
                .attr("NameEx", instrument.name1)
                .attr("Currency", instrument.currency)
                .attr("BuyQty", fixedText(sum(&ProfitLine::bought), 5))
                .attr("SellQty", fixedText(sum(&ProfitLine::sold), 5))
                .attr("PL", fixedText(lines.back().total, 2))
                .attr("Dividend", fixedText(sum(&ProfitLine::dividend), 2))
                .text();
  }
  return request.rows(rows);
}

QString listProfitLines(Request& request) {
  const Account* account = request.account();
  const Instrument* instrument = instrumentAskedAbout(request);
  if (!account || !instrument) return request.refused(account ? "50209" : "50101");
  const ProfitQuestion question{request.date("FromDate"), request.date("ToDate"), request.isYes("ResetOnSettled")};
  QStringList rows;
  for (const ProfitLine& line : profitLines(request.market.ledger, *account, *instrument, question)) {
    rows << profitRow(*account, *instrument)
                .attr("TradeDate", Calendar::text(line.date))
                .attr("PLType", int(line.type))
                .attr("BuyQty", fixedText(line.bought, 5))
                .price("BuyPx", line.bought > 0 ? line.price : 0)
                .attr("BuyAmt", fixedText(line.bought * line.price, 2))
                .attr("SellQty", fixedText(line.sold, 5))
                .price("SellPx", line.sold > 0 ? line.price : 0)
                .attr("SellAmt", fixedText(line.sold * line.price, 2))
                .attr("Compense", fixedText(line.compensation, 2))
                .attr("OverallQty", fixedText(line.quantity, 5))
                .price("AvgPx", line.averageCost)
                .price("ClosingPx", line.type == ProfitLine::End ? line.price : 0)
                .attr("PLValue", fixedText(line.gain, 2))
                .attr("TotalPL", fixedText(line.total, 2))
                .attr("Dividend", fixedText(line.dividend, 2))
                .attr("Fees", fixedText(line.fees, 2))
                .text();
  }
  return request.rows(rows);
}

// Updates the cost of the holding, and tells clients to load it again.
void recalculateCost(PracticeMarket& market, Account& account, const Instrument& instrument) {
  const auto holding = account.holdings.find({instrument.exchange, instrument.symbol});
  const auto lines = profitLines(market.ledger, account, instrument,
                                 {QDate(2015, 1, 1), market.tradeDateOf(instrument.exchange), true});
  if (holding == account.holdings.end() || lines.empty()) return;
  holding->second.averageCost = lines.back().averageCost;
  holding->second.profit = lines.back().total - lines.back().gain;
  market.trading.pushToAccount(account.id, TradingServer::push("PUSH_PL_STATUS_CHANGED"));
}

// Inserts, updates or deletes, as the request's name says.
QString changeOffset(Request& request) {
  Account* account = request.account();
  const Instrument* instrument = instrumentAskedAbout(request);
  if (!account || !instrument) return request.refused(account ? "50209" : "50101");
  const ProfitOffset offset{account->id,
                            account->type,
                            {instrument->exchange, instrument->symbol},
                            request.date("TradeDate"),
                            toPrice(request.text("Price"))};
  auto& offsets = request.market.ledger.offsets;
  const auto old = std::ranges::find_if(offsets, [&](const ProfitOffset& other) {
    return other.accountId == offset.accountId && other.accountType == offset.accountType &&
           other.holding == offset.holding && other.date == offset.date;
  });
  const bool inserts = request.name() == u"PL_OFFSET_INSERT", deletes = request.name() == u"PL_OFFSET_DELETE";
  if (!offset.date.isValid() || offset.date > request.market.tradeDateOf(instrument->exchange))
    return request.refused("50410");
  if (!deletes && offset.price <= 0) return request.refused("50365");
  if (inserts && old != offsets.end()) return request.refused(kOffsetRefused, u"This day has an offset already"_s);
  if (!inserts && old == offsets.end()) return request.refused(kOffsetRefused, u"This day has no offset"_s);
  if (!inserts) offsets.erase(old);
  if (!deletes) offsets.push_back(offset);
  recalculateCost(request.market, *account, *instrument);
  request.market.changed();
  return request.answer().text();
}

constexpr RequestRow kProfitRows[] = {
    {"PL_LIST", listProfits},           {"PL_LISTDETAIL", listProfitLines}, {"PL_OFFSET_INSERT", changeOffset},
    {"PL_OFFSET_UPDATE", changeOffset}, {"PL_OFFSET_DELETE", changeOffset},
};

}  // namespace

std::span<const RequestRow> profitRequests() { return kProfitRows; }
