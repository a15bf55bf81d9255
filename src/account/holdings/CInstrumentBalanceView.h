// The holdings of an account, one in a row, under what they are worth and have earned in all.
#pragma once

#include "account/view/BalanceView.h"
#include "controls/grid/RecordGrid.h"
#include "model/records/BalanceRecords.h"

class Figure;
class FigureStrip;
class QCheckBox;

using CGridInstrumentBalance = RecordGrid<const CInstrumentBalance>;

class CInstrumentBalanceBase : public BalanceView {
 public:
  void OnInitialUpdate() override;

 protected:
  CInstrumentBalanceBase(Zone zone, QSize size);

  virtual bool hasRowFor(const CInstrumentBalance& holding) const;
  void FillGrid() override;

  CGridInstrumentBalance* const list_;
  FigureStrip* const figures_;

 private:
  void showTotals();
  bool areTotalsKnown(bool isNothingHeld) const;
  void sell(int row);

  Figure* const marketValue_;
  Figure* const profit_;
};

// Hong Kong adds the cash, a filter, markers for large changes, and price alerts.
class CInstrumentBalanceView : public CInstrumentBalanceBase {
 public:
  CInstrumentBalanceView();

  void ShowHelp() override;

 protected:
  bool hasRowFor(const CInstrumentBalance& holding) const override;
  void FillGrid() override;

 private:
  QCheckBox* const onlyRemaining_;
  Figure* const buyingPower_;
  Figure* const ledger_;
};

class CInstrumentBalanceGlobalView : public CInstrumentBalanceBase {
 public:
  CInstrumentBalanceGlobalView();
};
