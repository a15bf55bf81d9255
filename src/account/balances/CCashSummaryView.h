// The money of an account in all: ledger, buying power, market value, margin.
#pragma once

#include "account/view/BalanceView.h"
#include "model/records/BalanceRecords.h"

class LabelValueGrid;
class QLabel;

class CashSummary : public BalanceView {
 public:
 protected:
  explicit CashSummary(Zone zone);

  virtual void requestFigures(const TradingAccount& account);
  void FillGrid() override;

  LabelValueGrid* const summary_;
  const CPortfolio* portfolio_ = nullptr;  // none until it has been loaded
};

// Has a second page, with the figures of each currency. A saved layout brings back the page that was shown.
class CCashSummaryView : public CashSummary {
 public:
  CCashSummaryView();

 protected:
  void requestFigures(const TradingAccount& account) override;
  void FillGrid() override;
  QStringList GetLayoutFields() const override;
  void RestoreLayoutFields(const QStringList& fields) override;

 private:
  void showPage(bool detail);

  LabelValueGrid* const detail_;
  QPushButton* const turn_;
  QLabel* const multiCurrency_;
  bool showsDetail_ = false;
};

class CCashSummaryGlobalView : public CashSummary {
 public:
  CCashSummaryGlobalView();

 protected:
  void FillGrid() override;

 private:
  QLabel* const currency_;
};
