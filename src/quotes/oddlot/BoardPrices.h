// What a stock costs in whole lots, above its odd-lot book. Accounts with the right to it see bid, ask and nominal
// price move; the others see the nominal price, and refresh it by hand.
#pragma once

#include <QWidget>

#include "net/records/OddLotRecords.h"

class CColorStatic;
class FormTexts;

class BoardPrices : public QWidget {
 public:
  BoardPrices(FormTexts& texts, bool isEntitled);

  void take(const BoardPricesRecord& prices);
  void clear();
  // Greys the prices until newer ones are shown.
  void markStale();
  bool isStale() const { return showsStale_; }
  // Called with each frame: shows prices that have come since the last one.
  void showWhatIsDue();
  quint32 shownNominal() const { return shown_.nominal; }  // in thousandths

 private:
  void showNewest();
  void showInks(bool isStale);

  const bool isEntitled_;
  BoardPricesRecord newest_, shown_;
  bool isDue_ = false;
  bool isNewestStale_ = false, showsStale_ = false;
  CColorStatic *bid_, *ask_, *nominal_;
};
