// Changes the price or the quantity of a big order that the server has split, or cancels all its parts.
#pragma once

#include "controls/grid/RecordGrid.h"
#include "orders/change/Dialogs.h"
#include "orders/change/OrderDialog.h"

class COrderModifyGroupDlg : public OrderDialog {
  Q_OBJECT
 public:
  COrderModifyGroupDlg(COrders& order, const OrderChange& change);

 private:
  struct Part {
    const COrders* order = nullptr;  // null in the row of the total
    double quantity = 0, filled = 0, left = 0;
  };

  void addParts();
  void addField(const OrderChange& change);
  double priceToCome() const;
  void FillFromOrder() override;
  bool isPossible() const override;

  void OnConfirm() override;
  int faultOf(double wanted) const;  // the id of the text that tells the fault, or 0
  double stepped(double value, bool up) const;

  const OrderChange::What what_;
  RecordGrid<Part>* parts_;
  StepField* field_ = nullptr;  // null when the parts are to be cancelled
};
