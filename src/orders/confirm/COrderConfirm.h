// Shows the order as it will be sent, with what it costs, in the colour of its side. A screen reader tells the bold
// lines with the button that has the keyboard.
//
//   COrderConfirm dialog;
//   dialog.SetOrderInfo(order, symbol);
//   if (dialog.exec() == QDialog::Accepted) send(order);
#pragma once

#include "controls/grid/RecordGrid.h"
#include "model/Zone.h"
#include "orders/ticket/ConfirmLines.h"
#include "shell/views/CApiDialogView.h"

class CButtonToolTip;
class CColorStatic;
class CSymbol;
class QLabel;

class COrderConfirm : public CApiDialogView {
  Q_OBJECT
 public:
  COrderConfirm() : COrderConfirm(Zone::HongKong, hongKongOrderLines) {}

  void SetOrderInfo(const OrderRequestRecord& order, const CSymbol& symbol, const QString& whyUnusual = {});
  void answerEnterWithCancel(const QString& why);  // for an order that the user may not mean

 protected:
  COrderConfirm(Zone zone, OrderLines lines);

 private:
  using Line = ConfirmLine;

  void layOut();
  void setZoom(int level);

  const Zone zone_;
  const OrderLines lines_;
  QString accountId_;
  RecordGrid<Line>* details_;
  RecordGrid<Line>* fees_;
  QLabel* disclaimer_;
  QLabel* question_;
  CColorStatic* side_;
  CButtonToolTip* confirm_;
  CButtonToolTip* cancel_;
  std::array<CButtonToolTip*, 3> levels_;
};

class COrderConfirmGlobal : public COrderConfirm {
 public:
  COrderConfirmGlobal() : COrderConfirm(Zone::Global, globalOrderLines) {}
};
