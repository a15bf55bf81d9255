// The questions that a pad's order leads to, from its checks to the confirmation.
#pragma once

#include "orders/confirm/OrderQuestions.h"

class COrderTicketView;

class PadQuestions : public OrderQuestions {
 public:
  // `standsInPad`: the fields still show this order, and not the next one.
  PadQuestions(COrderTicketView& pad, const OrderDraft& order, bool standsInPad);

  // False when the same order has no answer yet, and the user does not want it a second time.
  bool isNew(const OrderRequestRecord& order) override;
  bool confirm(const OrderRequestRecord& order, const CSymbol& symbol) override;
  void focus(PadField field) override;
  void setNumber(PadField field, double value) override;

 private:
  QString sentence(int textId) const override;
  bool isExpected() const override;
  QString whyUncertain() const override { return whyUncertain_; }
  QString whyUnusual(double price, const CSymbol& symbol) const override;

  COrderTicketView& pad_;
  const QString whyUncertain_, exchange_;
  const bool isSecond_, standsInPad_;
};
