// What a pad asks and tells the user while an order is on its way. Each returns when the user has answered; a question
// is also answered with no when its pad has been closed meanwhile.
#pragma once

#include "orders/ticket/OrderDraft.h"

struct OrderRequestRecord;
struct RiskProduct;

class PadDialogs {
 public:
  virtual ~PadDialogs() = default;

  // Asked before the confirmation. False: the same order has no answer yet, and is not to be sent again.
  virtual bool isNew(const OrderRequestRecord&) { return true; }

  virtual void alert(int textId) = 0;
  virtual bool askOddLot(int textId, const OrderDraft& order) = 0;
  virtual bool askAfterWarning(const QList<int>& textIds) = 0;  // a line each
  virtual bool askToLearnRisk(const RiskProduct& risk) = 0;
  virtual bool showRiskTerms(const RiskProduct& risk) = 0;
  virtual void runRiskQuiz(const QString& productType) = 0;
  virtual bool confirm(const OrderRequestRecord& order, const CSymbol& symbol) = 0;

  // Gives the field the keyboard, so that the next key replaces its text.
  virtual void focus(PadField field) = 0;
  virtual void setNumber(PadField field, double value) = 0;
};
