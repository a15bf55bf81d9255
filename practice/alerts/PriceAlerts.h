// Prices that clients want to hear of: watched here, and told when they are reached.
#pragma once

#include <QJsonArray>

#include <deque>

#include "practice/reference/Fields.h"
#include "practice/reference/Instruments.h"

class PracticeMarket;

class PriceAlerts {
 public:
  explicit PriceAlerts(PracticeMarket& market) : market_(market) {}

  const std::deque<Fields>& all() const { return alerts_; }
  // Adds an alert under a new number. `alert` has the fields of the request: AccountID, Exchange, Symbol, Type …
  const Fields& add(Fields alert);
  // By AccountID, Exchange, Symbol and SeqNo. False, and `alert` as it was, when there is no such alert.
  bool remove(Fields& alert);
  bool acknowledge(Fields& alert);

  void onTrade(const Instrument& instrument);

  QJsonArray save() const;
  void load(const QJsonArray& saved);

 private:
  std::deque<Fields>::iterator find(const Fields& alert);
  void tell(const char* push, const Fields& alert);

  PracticeMarket& market_;
  std::deque<Fields> alerts_;
};
