// A tile for one stock of Shanghai or Shenzhen: its price, bid and ask, and a button under each that fills an order
// pad.
#pragma once

#include "quotes/feed/FeedUser.h"
#include "quotes/feed/LiveStock.h"
#include "shell/views/CProcessorView.h"

class CPriceStatic;
class CScrollerCtrl;
class CodeEdit;
class LineLamp;
class QuoteTable;

class CQuoteSSEView : public CProcessorView {
  Q_OBJECT
 public:
  CQuoteSSEView();

  void OnInitialUpdate() override;
  void ApplyZoom() override {}  // it has one size

  // Takes a stock from the list. The list gets the stock back if the tile still shows it when the tile closes.
  void borrow(const QString& symbol);
  void ChangeSymbol(const QString& symbol);

 protected:
  void OnLanguageChanged() override;

 private:
  QLayout* buildSide(BookSide side);
  void takeStock(const StockRecord& stock);
  void showStock();
  void showTitle();
  void showPrices();
  void showTicker();
  void fillPad(BookSide side);

  QString borrowed_;
  int tickerTurn_ = 0;
  CScrollerCtrl* ticker_;
  LineLamp* lamp_;
  CodeEdit* code_;
  CPriceStatic* nominal_;
  QuoteTable* change_;
  std::array<CPriceStatic*, 2> best_{};  // by BookSide
  FeedUser feed_;
  LiveStock stock_{*this, [this] { showStock(); }};
};
