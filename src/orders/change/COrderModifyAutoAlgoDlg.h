// The parameters of an order that the server keeps working: after each fill it places the opposite one some ticks away.
#pragma once

#include "model/requests/AlgoRequests.h"
#include "orders/change/OrderDialog.h"

class QCheckBox;

class COrderModifyAutoAlgoDlg : public OrderDialog {
  Q_OBJECT
 public:
  explicit COrderModifyAutoAlgoDlg(COrders& order);

 private:
  void layOut();
  void showParameters();
  void FillFromOrder() override;
  bool isPossible() const override;

  void loopTicked();
  void partialFillTicked();
  void pricesTicked();
  void enableFields();

  void OnConfirm() override;
  bool isFaultless(const AutoAlgoParameters& wanted);
  AutoAlgoParameters orderParameters() const;
  AutoAlgoParameters wantedParameters() const;

  const int userLevel_;
  StepField* buySpread_;
  StepField* sellSpread_;
  StepField* loopCount_;
  StepField* bestPrice_;
  StepField* modifyPrice_;
  QCheckBox* partialFill_;
  QCheckBox* loop_;
  QCheckBox* prices_;
};
