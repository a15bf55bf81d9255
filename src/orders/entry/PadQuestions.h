// The dialogs of an order on its way, and the fields that it sends the user back to.
#pragma once

#include "orders/ticket/PadDialogs.h"

class COrderTicketView;

class PadQuestions : public PadDialogs {
 public:
  explicit PadQuestions(COrderTicketView& pad) : pad_(pad) {}

  void alert(int textId) override;
  bool askOddLot(int textId) override;
  bool askTimedOrder() override;
  bool askToLearnRisk(const RiskProduct& risk) override;
  bool showRiskTerms(const RiskProduct& risk) override;
  void runRiskQuiz(const QString& instrumentType) override;
  bool confirm(const OrderDraft& order) override;
  void focus(PadField field, Mark text) override;
  void setNumber(PadField field, double value) override;

  void tellNothingWasSent();

 private:
  bool isOpen() const;

  COrderTicketView& pad_;
};
