// The questions and alerts while an order is checked and sent, for any window that places orders.
#pragma once

#include "model/Zone.h"
#include "orders/ticket/PadDialogs.h"

class CProcessorView;

class OrderQuestions : public PadDialogs {
 public:
  // `order`: the order in words, to name it in the dialogs when the user has gone on to another one.
  OrderQuestions(const CProcessorView& window, Zone zone, const QString& order = {})
      : order_(order), window_(window), zone_(zone) {}

  void alert(int textId) override;
  bool askOddLot(int textId, const OrderDraft& order) override;
  bool askAfterWarning(const QList<int>& textIds) override;
  bool askToLearnRisk(const RiskProduct& risk) override;
  bool showRiskTerms(const RiskProduct& risk) override;
  void runRiskQuiz(const QString& instrumentType) override;
  bool confirm(const OrderRequestRecord& order, const CSymbol& symbol) override;
  // Does nothing here: a window with fields overrides these.
  void focus(PadField) override {}
  void setNumber(PadField, double) override {}

 protected:
  const QString order_;

 private:
  bool isOpen() const;
  QString named(int textId) const;
  virtual QString sentence(int textId) const;        // of an alert
  virtual bool isExpected() const { return false; }  // see ProgramDialog::expect
  // Why the user may not mean this order, to be said in its confirmation, where Enter then says no. Empty: they do.
  virtual QString whyUncertain() const { return {}; }
  virtual QString whyUnusual(double /*price*/, const CSymbol&) const { return {}; }  // see OrderTicket

  const CProcessorView& window_;
  const Zone zone_;
};
