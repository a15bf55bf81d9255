// Every step of the account's orders in the last seven days, or of one order.
#pragma once

#include "account/history/HistoryView.h"
#include "account/view/QueryFields.h"
#include "model/records/HistoryRecords.h"

class COrdersHistoryView : public HistoryView<COrdersHistory> {
 public:
  explicit COrdersHistoryView(Zone zone = Zone::HongKong);

 protected:
  QString request(const TradingAccount& account) const override;
  void showAnswer(const CApiReplyData& reply) override;

 private:
  QLineEdit* const orderNo_;
  const SpanFields days_;
};

struct COrdersHistoryGlobalView : COrdersHistoryView {
  COrdersHistoryGlobalView() : COrdersHistoryView(Zone::Global) {}
};
