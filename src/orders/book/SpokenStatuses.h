// Tells screen readers of each order that the server reports with another status, price or quantity, wherever the
// keyboard is: "FEX Buy 00700 100 @ 420.000". Takes no room in the order book.
//
// Says so a second later: right after an order, the pad's fields change, and Orca drops notifications among so many
// events.
#pragma once

#include <QHash>
#include <QSet>

#include "platform/Clock.h"
#include "shell/views/ErrorLine.h"

class COrders;

class SpokenStatuses : public ErrorLine {
 public:
  explicit SpokenStatuses(QWidget& book);

  void tell(const QSet<COrders*>& changed);

 private:
  void speak();

  QSet<COrders*> changed_;
  QHash<const COrders*, QString> told_;  // what was said last of each order
  platform::Timer pause_;
};
