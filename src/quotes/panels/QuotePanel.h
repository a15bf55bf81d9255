// The parts from which a window about one stock is put together. The window lays them out, and has them all show the
// same StockQuote:
//
//   grid->addWidget(panels_.add(new DepthTable(BookSide::Bid, 10)), 1, 0);
//   panels_.display(stock_.shown(), isCutOff);
#pragma once

#include <vector>

struct StockQuote;

class QuotePanel {
 public:
  virtual ~QuotePanel() = default;
  // Uses the current language. `isStale`: the figures may be old, since the line is or was cut.
  virtual void display(const StockQuote& stock, bool isStale) = 0;
};

class QuotePanels {
 public:
  template <class Panel>
  Panel* add(Panel* panel) {
    panels_.push_back(panel);
    return panel;
  }
  void display(const StockQuote& stock, bool isStale) const {
    for (QuotePanel* panel : panels_) panel->display(stock, isStale);
  }

 private:
  std::vector<QuotePanel*> panels_;  // children of the window
};
