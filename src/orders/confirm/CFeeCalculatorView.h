// Compares what buying and selling would cost, side by side, for the order in a pad.
#pragma once

#include "controls/grid/RecordGrid.h"
#include "model/Zone.h"
#include "shell/views/CProcessorView.h"

struct FeeComparison {
  QString name, buy, sell;
  bool decides = false;  // the rows with the sums
};

// The columns have the colours of their sides.
class CGridFeeCalculator : public RecordGrid<FeeComparison> {
 public:
  CGridFeeCalculator();
};

class CFeeCalculatorView : public CProcessorView {
 public:
  explicit CFeeCalculatorView(Zone zone = Zone::HongKong);

  // Opens the window of the zone. There is only one: a pad that asks again fills it anew.
  static void open(Zone zone, const QString& exchange, const QString& symbol, double price, double quantity);
  static CFeeCalculatorView* current(Zone zone = Zone::HongKong);  // null while none is open

  void FillFeeList(const QString& exchange, const QString& symbol, double price, double quantity);

  void OnInitialUpdate() override;
  void ApplyZoom() override;
  QSize sizeHint() const override;

 protected:
  void OnLanguageChanged() override;

 private:
  std::vector<FeeComparison> rows() const;

  const Zone zone_;
  CGridFeeCalculator list_;
  QString exchange_, symbol_;
  double price_ = 0;
  double quantity_ = 0;
};

class CFeeCalculatorGlobalView : public CFeeCalculatorView {
 public:
  CFeeCalculatorGlobalView() : CFeeCalculatorView(Zone::Global) {}
};
