// Tells screen readers of each order that the server reports with another status, price or quantity, wherever the
// keyboard is. All order books hand it their changes, and it tells each change once.
//
//   QUEUED Buy 00700 100 @ 420.000
//   PEX Buy 00700 40 @ 419.800, Leave Qty 60 @ 420.000        what is filled, at the price of the fills, and the rest
//   CANCELLED Buy 00700 60 @ 420.000, Fill Qty 40 @ 419.800   the rest that was cancelled, and what was filled before
//
// Says so a second later: right after an order, the pad's fields change, and Orca drops notifications among so many
// events.
#pragma once

#include <QHash>
#include <QSet>

#include "platform/Clock.h"
#include "shell/app/Feature.h"

class COrders;

class SpokenStatuses : public Feature {
 public:
  void tell(const QSet<COrders*>& changed);

 private:
  void speakOfChanged();
  QString newsOf(const COrders& order) const;

  QSet<COrders*> changed_;
  QHash<const COrders*, QString> told_;  // what was said last of each order
  // The quantities of orders while they worked: when a rest is cancelled, the server lowers the quantity to what is
  // filled.
  QHash<const COrders*, double> ordered_;
  platform::Timer pause_;
};
