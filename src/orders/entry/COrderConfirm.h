// The order as it will be sent, with what it costs. It wears the colour of its side.
#pragma once

#include "controls/grid/RecordGrid.h"
#include "orders/ticket/OrderDraft.h"
#include "shell/views/CApiDialogView.h"

class CColorStatic;
class CButtonToolTip;

class COrderConfirm : public CApiDialogView {
  Q_OBJECT
 public:
  explicit COrderConfirm(const OrderDraft& order);

 private:
  struct Line {
    QString name, value, amount;
    bool isBold = false;
  };
  std::vector<Line> details() const;
  std::vector<Line> fees() const;
  QString triggerText() const;
  void layOut();
  void setZoom(int level);
  // Its lists are as high as their rows.
  static void fit(RecordGrid<Line>& list, size_t rows, int zoom);

  const OrderDraft& order_;
  RecordGrid<Line>* details_;
  RecordGrid<Line>* fees_;
  QLabel* disclaimer_;
  CColorStatic* side_;
  CButtonToolTip* confirm_;
  CButtonToolTip* cancel_;
  std::array<CButtonToolTip*, 3> levels_;
};
