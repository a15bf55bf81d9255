// Orders as lists: those of a day, and what has happened to one.
#include "core/Format.h"
#include "practice/PracticeMarket.h"
#include "practice/clients/Fees.h"
#include "practice/clients/Valuation.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"

using namespace Qt::StringLiterals;

namespace {

QString zoneOf(const Order& order) { return order.account->zone(); }

template <class Describe>
QString listOrders(Request& request, Describe describe) {
  const Account* account = request.account();
  if (!account) return request.refused("50101");
  const QString zone = request.text("Zone");
  const QString exchange = request.text("Exchange");
  const QString symbol = request.text("Symbol");
  QStringList rows;
  for (const Order& order : request.market.orders.all()) {
    if (order.isPast || order.account != account || (!zone.isEmpty() && zoneOf(order) != zone) ||
        (!exchange.isEmpty() && order.instrument->exchange != exchange) ||
        (!symbol.isEmpty() && order.instrument->symbol != symbol)) {
      continue;
    }
    describe(order, rows);
  }
  return request.rows(rows);
}

QString listAll(Request& request) {
  return listOrders(request, [](const Order& order, QStringList& rows) {
    XmlElement row("ROW");
    order.describe(row);
    rows.append(row.text());
  });
}

void addFills(const Order& order, QStringList& rows) {
  for (const Fill& fill : order.fills) {
    XmlElement row("ROW");
    describeFill(row, order, fill);
    rows.append(row.text());
  }
}

QString listFills(Request& request) { return listOrders(request, addFills); }

QString listConditions(Request& request) {
  return listOrders(request, [](const Order& order, QStringList& rows) {
    for (const PriceCondition& condition : order.conditions) {
      XmlElement row("ROW");
      describeCondition(row, order, condition);
      rows.append(row.text());
    }
  });
}

// Of one order

template <class Describe>
QString ofOne(Request& request, Describe describe) {
  const Order* order = request.market.orders.find(request.text("OrderNo"));
  if (!order || !request.session.account(order->account->id, order->account->type)) return request.refused("50304");
  QStringList rows;
  describe(*order, rows);
  return request.rows(rows);
}

QString fillsOfOne(Request& request) { return ofOne(request, addFills); }

QString changeRow(const Order& order, const Change& change) {
  return XmlElement("ROW")
      .attr("OrderNo", order.number)
      .attr("SeqNo", change.number)
      .attr("Action", int(change.action))
      .attr("OrderQty", sharesText(change.quantity))
      .attr("Price", toText(change.price))
      .attr("OldOrderQty", sharesText(change.oldQuantity))
      .attr("OldPrice", toText(change.oldPrice))
      .attr("OldDayOrderQty", sharesText(change.oldQuantity))
      .attr("NewTriggerPx", change.triggerPrice)
      .attr("OldTriggerPx", change.oldTriggerPrice)
      .attr("NewOCOPx", change.otherPrice)
      .attr("OldOCOPx", change.oldOtherPrice)
      .attr("NewOCOTrigPx", change.otherTrigger)
      .attr("OldOCOTrigPx", change.oldOtherTrigger)
      .attr("RequestDateTime", change.askedAt)
      .attr("SendDateTime", change.askedAt)
      .attr("ResponseDateTime", change.answeredAt)
      .attr("RequestBy", order.account->id)
      .attr("ResponseBy", change.answeredAt.isEmpty() ? "" : "EXCHANGE")
      .attr("Comment", change.comment)
      .attr("Channel", "1")
      .attr("StatusFlag", "")
      .attr("RejectCode", "")
      .text();
}

QString changesOfOne(Request& request) {
  return ofOne(request, [](const Order& order, QStringList& rows) {
    for (const Change& change : order.changes) rows.append(changeRow(order, change));
  });
}

// Only good-till orders have a history over several days: their fills and approved changes.

QString goodTillFills(Request& request) {
  return ofOne(request, [](const Order& order, QStringList& rows) {
    if (order.timeInForce == u"GT") addFills(order, rows);
  });
}

QString goodTillChanges(Request& request) {
  return ofOne(request, [](const Order& order, QStringList& rows) {
    for (const Change& change : order.changes)
      if (order.timeInForce == u"GT" && change.action == Change::Modified) rows.append(changeRow(order, change));
  });
}

QString hitsOfOne(Request& request) {
  return ofOne(request, [](const Order& order, QStringList& rows) {
    for (const Hit& hit : order.hits) {
      rows.append(XmlElement("ROW")
                      .attr("OrderNo", order.number)
                      .attr("Nominal", toText(hit.last))
                      .attr("BestBid", toText(hit.bid))
                      .attr("HasBidQueue", hit.bid > 0 ? "Y" : "N")
                      .attr("BestAsk", toText(hit.ask))
                      .attr("HasAskQueue", hit.ask > 0 ? "Y" : "N")
                      .attr("HitTime", hit.time)
                      .attr("HitType", "M")
                      .text());
    }
  });
}

void describeTerms(XmlElement& row, const AutoTerms& terms, const QByteArray& prefix) {
  row.attr((prefix + "BuySpread").constData(), terms.buySteps)
      .attr((prefix + "SellSpread").constData(), terms.sellSteps)
      .attr((prefix + "MaxLoop").constData(), terms.mostLoops)
      .attr((prefix + "PartialFill").constData(), terms.isPartly ? "Y" : "N")
      .attr((prefix + "Loop").constData(), terms.isLoop ? "Y" : "N")
      .attr((prefix + "AlgoBestPx").constData(), toText(terms.bestPrice))
      .attr((prefix + "AlgoModifyPx").constData(), toText(terms.modifyPrice));
}

QString autoChangesOfOne(Request& request) {
  return ofOne(request, [](const Order& order, QStringList& rows) {
    for (const AutoChange& change : order.autoChanges) {
      XmlElement row("ROW");
      row.attr("SeqNo", int(rows.size()) + 1).attr("OrderNo", order.number);
      describeTerms(row, change.old, "Old");
      describeTerms(row, change.now, "");
      rows.append(row.attr("RecordDateTime", change.time).text());
    }
  });
}

QString fees(Request& request) {
  const Order* order = request.market.orders.find(request.text("OrderNo"));
  if (!order || !request.session.account(order->account->id, order->account->type)) return request.refused("50304");
  XmlElement answer = request.answer();
  answer.attr("OrderNo", order->number);
  if (order->filled > 0) {
    const std::vector<Fee> charged =
        feesOf(*order->account, *order->instrument, order->isBuy, order->filled, order->consideration);
    for (size_t i = 0; i < charged.size(); ++i) {
      const QByteArray slot = QByteArray::number(qsizetype(i) + 1);
      answer.attr(("Fee" + slot).constData(), fixedText(charged[i].amount, 2))
          .attr(("FeeID" + slot).constData(), charged[i].id);
    }
  }
  return answer.attr("TotalFees", fixedText(order->fees, 2)).text();
}

// The average price of the day for each instrument and side.
QString averagePrices(Request& request) {
  const QString id = request.text("AccountID");
  if (!request.session.owns(id)) return request.refused("50101");
  struct Sum {
    double quantity = 0;
    double money = 0;
  };
  std::map<std::pair<const Instrument*, bool>, Sum> sums;
  for (const Order& order : request.market.orders.all()) {
    if (order.isPast || order.filled <= 0 || order.account->id != id || zoneOf(order) != request.text("Zone")) continue;
    Sum& sum = sums[{order.instrument, order.isBuy}];
    sum.quantity += order.filled;
    sum.money += order.consideration;
  }
  const QString base = request.text("Zone") == u"ZoneA" ? u"HKD"_s : u"USD"_s;
  QStringList rows;
  for (const auto& [key, sum] : sums) {
    const auto& [instrument, isBuy] = key;
    rows.append(XmlElement("ROW")
                    .attr("Exchange", instrument->exchange)
                    .attr("Symbol", instrument->symbol)
                    .attr("Side", isBuy ? "B" : "S")
                    .attr("AveragePrice", fixedText(sum.money / sum.quantity, 7))
                    .attr("TotalQty", sharesText(sum.quantity))
                    .attr("TotalValue", fixedText(sum.money, 2))
                    .attr("Currency", instrument->currency)
                    .attr("XRate", fixedText(exchanged(1, instrument->currency, base), 6))
                    .text());
  }
  return request.rows(rows);
}

constexpr RequestRow kOrderListRows[] = {
    {"ORDERS_LISTBYACCOUNTID", listAll},
    {"ORDERS_FILL_LISTBYACCOUNTID", listFills},
    {"ORDERS_ALGO_LISTBYACCOUNTID", listConditions},
    {"ORDERS_FILL_LISTBYORDERS", fillsOfOne},
    {"ORDERSGT_FILL_LISTBYORDERS", goodTillFills},
    {"ORDERS_MODIFY_LISTBYORDERS", changesOfOne},
    {"ORDERSGT_MODIFY_LISTBYORDERS", goodTillChanges},
    {"ORDERS_HITPRICE_LISTBYORDERS", hitsOfOne},
    {"ORDERS_AUTO_ALGO_MODIFY_HIST_LISTBY_ORDERNO", autoChangesOfOne},
    {"ORDERS_FEES_LISTSINGLE", fees},
    {"ORDERS_AVERAGEPRICE_BYACCOUNT", averagePrices},
};

}  // namespace

std::span<const RequestRow> orderListRequests() { return kOrderListRows; }
