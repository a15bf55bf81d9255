// The list of Shanghai and Shenzhen. A click on a symbol moves that stock into a tile of its own.
#pragma once

#include "quotes/lists/QuoteListView.h"

class CMultiQuoteController;

class CMultiQuoteView : public QuoteListView {
  Q_OBJECT
 public:
  CMultiQuoteView();

  void OnInitialUpdate() override;
  // Does nothing when the limit is reached.
  void AddSymbol(const QString& text);

 protected:
  qintptr onMessage(platform::Message& message) override;
  void onCodeTyped(const QString& text) override;
  void onSymbolClicked(const CMultiQuoteItem& item) override;
  void onRowCountChanged(int rows) override;

 private:
  void takeStock(const StockRecord& stock);
  void takeQuote(const QuoteRecord& quote);

  CMultiQuoteController& controller_;
};
