// What has been traded today: the latest fills in a list, and the amounts bought and sold.
#pragma once

#include <QWidget>

#include <vector>

#include "model/Zone.h"

class CColorStatic;
class CMultiCombo;
class COrders;
class COrdersFill;
class FormTexts;

class FillSummary : public QWidget {
 public:
  FillSummary(Zone zone, FormTexts& texts);

  QSize sizeHint() const override;
  QSize minimumSizeHint() const override;
  // Shows the stored fills, and their totals unless more fills are still to come (`isComplete` is false).
  void FillFillSummary(bool isComplete = true);

 private:
  QSize sizeWith(int fills) const;
  CColorStatic* addTotal(FormTexts& texts, int sideText);
  void findOrders();

  const Zone zone_;
  CMultiCombo* fills_;
  CColorStatic* bought_;
  CColorStatic* sold_;
  QStringList shown_;

  // The stored fills with their orders, the oldest first. Looking up thousands of orders after every push would hold up
  // the window.
  struct Trade {
    const COrdersFill* fill = nullptr;
    const COrders* order = nullptr;
  };
  std::vector<Trade> trades_;
};
