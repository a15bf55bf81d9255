// The dialogs of an order on its way, and the fields that it sends the user back to.
#pragma once

#include <QObject>

#include "orders/ticket/PadDialogs.h"

class COrderTicketView;

class PadQuestions : public PadDialogs, private QObject {
 public:
  explicit PadQuestions(COrderTicketView& pad);

  void alert(int textId) override;
  bool askOddLot(int textId) override;
  bool askTimedOrder() override;
  bool askToLearnRisk(const RiskProduct& risk) override;
  bool showRiskTerms(const RiskProduct& risk) override;
  void runRiskQuiz(const QString& instrumentType) override;
  bool confirm(const OrderRequestRecord& order, const CSymbol& symbol) override;
  void focus(PadField field, Mark text) override;
  void setNumber(PadField field, double value) override;

  void tellNothingWasSent();

 private:
  bool eventFilter(QObject* watched, QEvent* event) override;

  COrderTicketView& pad_;
};
