// The list of US stocks. A line above it says whether its prices are live or late, and leads to the live ones.
#pragma once

#include "net/records/UsQuoteRecords.h"
#include "quotes/lists/QuoteListView.h"

class QLabel;
class QPushButton;

class CUSQuoteView : public QuoteListView {
  Q_OBJECT
 public:
  CUSQuoteView();

  void OnInitialUpdate() override;
  void OnApiReply(const CApiReplyData& reply) override;
  void OnApiPush(const CApiReplyData& push) override;

  void AddSymbol(const QString& symbol);

 protected:
  void onCodeTyped(const QString& text) override { AddSymbol(text); }

 private:
  void takeSymbol(const QString& symbol);
  void ApplyUSQuote(const UsQuoteRecord& quote);
  void askForService();
  void showService();

  bool isDelayed_;  // what the rows were filled with
  QLabel* status_;
  QPushButton* subscribe_;
  QPushButton* renew_;
};
