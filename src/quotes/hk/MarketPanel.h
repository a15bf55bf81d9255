// The top of a mini quote: the Hang Seng Index, its two contracts, and the turnover of the main board.
#pragma once

#include "net/feed/CDistributorThread.h"
#include "quotes/panels/QuoteTable.h"

class MarketPanel : public QuoteTable {
 public:
  MarketPanel();
  void ShowIndexPanel(const CDistributorThread::IndexValues& values, double turnover);

 private:
  void showLabel(int row, int column, int textId);
  void showContract(int row, int labelId, double price, double index);
};
