// The order as it will be sent, with what it costs. It wears the colour of its side.
//
//   COrderConfirm dialog;
//   dialog.SetOrderInfo(order, symbol);
//   if (dialog.exec() == QDialog::Accepted) send(order);
#pragma once

#include "controls/grid/RecordGrid.h"
#include "model/requests/OrderRequestRecord.h"
#include "shell/views/CApiDialogView.h"

class CButtonToolTip;
class CColorStatic;
class CSymbol;
class QLabel;

class COrderConfirm : public CApiDialogView {
  Q_OBJECT
 public:
  COrderConfirm();

  // Of whatever kind the order is: plain, of the grey market, automated, or one that cancels the other.
  void SetOrderInfo(const OrderRequestRecord& order, const CSymbol& symbol);

  struct Line {
    QString name, value, amount;
    bool isBold = false;
  };

 private:
  void FillDetailGrid(const OrderRequestRecord& order, const CSymbol& symbol);
  void FillFeeGrid(const OrderRequestRecord& order);
  void layOut();
  void setZoom(int level);

  QString accountId_;
  RecordGrid<Line>* details_;
  RecordGrid<Line>* fees_;
  QLabel* disclaimer_;
  CColorStatic* side_;
  CButtonToolTip* confirm_;
  CButtonToolTip* cancel_;
  std::array<CButtonToolTip*, 3> levels_;
};
