// The account's trades and vouchers on one exchange, over up to 180 days, the latest first.
#pragma once

#include "account/history/HistoryView.h"
#include "account/view/QueryFields.h"
#include "model/records/HistoryRecords.h"

class Figure;

class CTxnHistoryView : public HistoryView<CTxnHistory> {
 public:
  explicit CTxnHistoryView(Zone zone = Zone::HongKong);

 protected:
  QString request(const TradingAccount& account) const override;
  void showAnswer(const CApiReplyData& reply) override;
  void clearAnswer() override;

 private:
  void addTotal();
  void keepSpanShort(SpanEnd changed);

  ZoneExchangeBox* const exchange_;
  QComboBox* const type_;
  const SpanFields days_;
  QLineEdit* const description_;
  Figure* total_ = nullptr;  // in Hong Kong only
};

struct CTxnHistoryGlobalView : CTxnHistoryView {
  CTxnHistoryGlobalView() : CTxnHistoryView(Zone::Global) {}
};
