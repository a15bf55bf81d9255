#include "orders/detail/HistoryColumns.h"

#include "core/Numbers.h"
#include "orders/detail/OrderPage.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

QString yesOrNo(bool yes) { return textOf(yes ? Text::Yes : Text::No); }

// Builds the columns of a list from the kinds of cell that these lists have. Widths are in pixels at zoom level S.
template <class Row>
class HistoryTable {
 public:
  using Cell = std::function<QString(const Row&)>;
  explicit HistoryTable(const OrderPage& page) : page_(page) {}
  operator std::vector<ColumnSpec<Row>>() const { return columns_; }

  void text(ColumnTitle title, int width, Cell cell, Qt::AlignmentFlag align = Qt::AlignLeft,
            SortAs sort = SortAs::Text) {
    const auto shown = [cell, flag = flag_](const Row& row) { return !flag || row.*flag ? cell(row) : QString(); };
    columns_.push_back({int(columns_.size()), title, width, align, shown, sort});
  }
  void figure(ColumnTitle title, int width, Cell cell) { text(title, width, cell, Qt::AlignRight, SortAs::Number); }
  void sequence() { figure(QStringLiteral(".."), 44, &Row::SeqNo); }
  void count(int title, int width, int Row::*value) {
    figure(title, width, [=](const Row& row) { return FormatNumber(row.*value, 0, true); });
  }
  void quantity(int title, int width, double Row::*value) {
    figure(title, width, [=](const Row& row) { return FormatNumberTrimmed(row.*value); });
  }
  void price(int title, int width, double Row::*value) {
    figure(title, width, [&page = page_, value](const Row& row) { return page.price(row.*value); });
  }
  // A price that the server may leave out: its cell is empty then.
  void price(int title, int width, QString Row::*value) {
    figure(title, width, [&page = page_, value](const Row& row) {
      return (row.*value).isEmpty() ? QString() : page.price(leadingDouble(row.*value));
    });
  }
  void flag(int title, int width, std::function<bool(const Row&)> isSet, Qt::AlignmentFlag align = Qt::AlignLeft) {
    text(
        title, width, [=](const Row& row) { return yesOrNo(isSet(row)); }, align);
  }
  void dateTime(int title, qint64 Row::*value) {
    text(
        title, 134, [=](const Row& row) { return FormatDateTime(row.*value); }, Qt::AlignRight);
  }
  // Columns added after this are empty in rows without the flag. Null ends that.
  void onlyWith(bool Row::*flag) { flag_ = flag; }

 private:
  const OrderPage& page_;
  bool Row::*flag_ = nullptr;
  std::vector<ColumnSpec<Row>> columns_;
};

template <class Row>
HistoryTable<Row> changeTable(const OrderPage& page, typename HistoryTable<Row>::Cell action) {
  HistoryTable<Row> table(page);
  table.sequence();
  table.text(Text::ModifyAction, 110, action);
  table.quantity(Text::OrderQty, 80, &Row::OrderQty);
  table.price(Text::OrderPrice, 70, &Row::Price);
  table.quantity(Text::OldQty, 80, &Row::OldOrderQty);
  table.price(Text::OldPrice, 70, &Row::OldPrice);
  table.dateTime(Text::RequestDateTime, &Row::RequestDateTime);
  table.text(Text::Comment, 150, &Row::Comment);
  return table;
}

template <class Row>
HistoryTable<Row> fillTable(const OrderPage& page) {
  HistoryTable<Row> table(page);
  table.sequence();
  table.quantity(Text::FillQty, 100, &Row::FillQty);
  table.price(Text::FillPrice, 80, &Row::Price);
  return table;
}

QString brokerNameOf(const COrdersFill& fill) {
  const CBroker* broker = theModel().system.GetBroker(fill.CounterPartyID);
  return broker ? broker->GetName(theApp().GetLanguage()) : QString();
}

}  // namespace

std::vector<ColumnSpec<COrdersModify>> modificationColumns(const OrderPage& page) {
  using Row = COrdersModify;
  auto table = changeTable<Row>(page, &Row::GetActionText);
  table.text(Text::Channel, 100, [](const Row& row) { return FormatOrderChannel(row.Channel); });
  if (page.zone().isHongKong()) {
    table.price(Text::TriggerPrice, 70, &Row::NewTriggerPx);
    table.price(Text::OldTriggerPx, 90, &Row::OldTriggerPx);
  }
  table.price(Text::OcoPx, 70, &Row::NewOCOPx);
  table.price(Text::OldOcoPx, 90, &Row::OldOCOPx);
  table.price(Text::OcoTriggerPx, 90, &Row::NewOCOTrigPx);
  table.price(Text::OldOcoTriggerPx, 100, &Row::OldOCOTrigPx);
  return table;
}

std::vector<ColumnSpec<COrdersFill>> fillColumns(const OrderPage& page) {
  using Row = COrdersFill;
  auto table = fillTable<Row>(page);
  if (page.zone().isGlobal()) {
    table.dateTime(Text::FillTime, &Row::ExecutedDateTime);
    return table;
  }
  table.text(
      Text::FillTime, 80, [](const Row& row) { return FormatTime(row.ExecutedDateTime); }, Qt::AlignRight);
  table.text(Text::BrokerId, 80, &Row::CounterPartyID);
  table.text(Text::BrokerName, 200, brokerNameOf);
  return table;
}

std::vector<ColumnSpec<COrdersAlgo>> algoColumns(const OrderPage& page) {
  using Row = COrdersAlgo;
  HistoryTable<Row> table(page);
  const auto condition = [&](int title, bool Row::*isUsed) {
    table.onlyWith(nullptr);
    table.flag(title, 50, isUsed, Qt::AlignRight);
    table.onlyWith(isUsed);
  };
  table.sequence();

  condition(Text::Selected1, &Row::UseCondition1);
  table.price(Text::AlgoBestBid, 80, &Row::BestBid);
  table.text(Text::Condition1, 60, &Row::GetComparator1Text, Qt::AlignRight);
  table.price(Text::ModifyPx1, 80, &Row::ActPx1);

  condition(Text::Selected2, &Row::UseCondition2);
  table.price(Text::AlgoBestAsk, 80, &Row::BestAsk);
  table.text(Text::Condition2, 60, &Row::GetComparator2Text, Qt::AlignRight);
  table.price(Text::ModifyPx2, 80, &Row::ActPx2);

  condition(Text::Selected3, &Row::UseCondition3);
  table.price(Text::AlgoBidPrice, 80, &Row::BidPx);
  table.flag(Text::AtBestBid, 90, &Row::AtBestBid, Qt::AlignHCenter);
  table.quantity(Text::BidQueueAtMost, 80, &Row::BidQty);
  table.price(Text::ModifyPx3, 80, &Row::ActPx3);

  condition(Text::Selected4, &Row::UseCondition4);
  table.price(Text::AlgoAskPrice, 80, &Row::AskPx);
  table.flag(Text::AtBestAsk, 90, &Row::AtBestAsk, Qt::AlignHCenter);
  table.quantity(Text::AskQueueAtMost, 80, &Row::AskQty);
  table.price(Text::ModifyPx4, 80, &Row::ActPx4);

  condition(Text::Selected5, &Row::UseCondition5);
  table.quantity(Text::TradedAtBidAtLeast, 80, &Row::TradeQtyBid);
  table.price(Text::ModifyPx5, 80, &Row::ActPx5);

  condition(Text::Selected6, &Row::UseCondition6);
  table.quantity(Text::TradedAtAskAtLeast, 80, &Row::TradeQtyAsk);
  table.price(Text::ModifyPx6, 80, &Row::ActPx6);

  condition(Text::Selected7, &Row::UseCondition7);
  table.price(Text::AlgoNominal, 80, &Row::Nominal);
  table.text(Text::Condition7, 60, &Row::GetComparator7Text, Qt::AlignRight);
  table.price(Text::ModifyPx7, 80, &Row::ActPx7);

  table.onlyWith(nullptr);
  table.text(Text::AlertStatus, 80, &Row::GetStatusText, Qt::AlignRight);
  table.dateTime(Text::InputDateTime, &Row::InputDateTime);
  table.dateTime(Text::TriggerDateTime, &Row::TriggerDateTime);
  table.dateTime(Text::CancelDateTime, &Row::CancelDateTime);
  table.dateTime(Text::RejectDateTime, &Row::RejectDateTime);
  return table;
}

std::vector<ColumnSpec<COrdersGTModify>> goodTillChangeColumns(const OrderPage& page) {
  using Row = COrdersGTModify;
  auto table = changeTable<Row>(page, [](const Row&) { return QStringLiteral("Approve Modify"); });
  table.text(Text::Channel, 100, &Row::Channel);
  return table;
}

std::vector<ColumnSpec<COrdersGTFill>> goodTillFillColumns(const OrderPage& page) {
  using Row = COrdersGTFill;
  auto table = fillTable<Row>(page);
  table.dateTime(Text::FillDateTime, &Row::ExecutedDateTime);
  if (page.zone().isHongKong()) table.text(Text::BrokerId, 80, &Row::CounterPartyID);
  return table;
}

std::vector<ColumnSpec<COrdersAutoAlgoModifyHist>> autoAlgoChangeColumns(const OrderPage& page) {
  using Row = COrdersAutoAlgoModifyHist;
  const bool hasPrices = theApp().m_bAllowAlgoModify;
  HistoryTable<Row> table(page);
  const auto flag = [&](int title, int width, bool Row::*isSet) {
    table.text(title, width, [=](const Row& row) { return textOf(row.*isSet ? Text::HeldYes : Text::HeldNo); });
  };
  table.count(Text::AlgoBuySpread, 80, &Row::OldBuySpread);
  table.count(Text::AlgoSellSpread, 80, &Row::OldSellSpread);
  table.count(Text::AlgoMaxLoop, 66, &Row::OldMaxLoop);
  flag(Text::OldPartialFill, 80, &Row::OldPartialFill);
  flag(Text::OldLoop, 60, &Row::OldLoop);
  if (hasPrices) {
    table.price(Text::OldBestBidAsk, 120, &Row::OldAlgoBestPx);
    table.price(Text::OldModifyPx, 90, &Row::OldAlgoModifyPx);
  }
  table.count(Text::BuySpread, 70, &Row::BuySpread);
  table.count(Text::SellSpread, 70, &Row::SellSpread);
  table.count(Text::MaxLoop, 70, &Row::MaxLoop);
  flag(Text::PartialFill, 70, &Row::PartialFill);
  flag(Text::Loop, 60, &Row::Loop);
  if (hasPrices) {
    table.price(Text::BestBidAsk, 110, &Row::AlgoBestPx);
    table.price(Text::ModifyPx, 90, &Row::AlgoModifyPx);
  }
  table.dateTime(Text::ModifyDateTime, &Row::RecordDateTime);
  return table;
}

std::vector<ColumnSpec<COrdersHit>> hitColumns(const OrderPage& page) {
  using Row = COrdersHit;
  HistoryTable<Row> table(page);
  const auto queue = [&](int title, QString Row::*has) {
    table.text(title, 90, [=](const Row& row) { return textOf(row.*has == u"Y" ? Text::HeldYes : Text::HeldNo); });
  };
  table.text(Text::Symbol, 70, [&page](const Row&) { return page.order().TriggerSymbol; });
  table.price(Text::Nominal, 70, &Row::Nominal);
  table.price(Text::BestBid, 70, &Row::BestBid);
  queue(Text::HasBidQueue, &Row::HasBidQueue);
  table.price(Text::BestAsk, 70, &Row::BestAsk);
  queue(Text::HasAskQueue, &Row::HasAskQueue);
  table.dateTime(Text::TriggerDateTime, &Row::HitTime);
  table.text(Text::TriggerType, 130, &Row::GetHitTypeText);
  return table;
}
