// The list of the order types that a pad offers at its exchange. A type without a price empties the price field, and
// closes it.
#pragma once

#include <QComboBox>

#include "orders/pad/PadPart.h"
#include "orders/ticket/OrderTypes.h"

class OrderTypeList : public PadPart {
 public:
  enum Lock { WithLock, WithoutLock };
  OrderTypeList(COrderTicketView& pad, int caption, OrderTypeFilter filter, Lock lock = WithLock);

  QString chosen() const;            // its code; empty while the exchange has none
  void choose(const QString& code);  // or the limit order, if it is not in the list
  bool has(const QString& code) const { return indexOfType(types_, code, zone()) >= 0; }
  void reset();   // to the limit order
  void refill();  // with what is offered now; the chosen type stays if it is still offered

 protected:
  void retext() override;

  QComboBox* const list_;

 private:
  void instrumentShown(const CSymbol& symbol) override;
  void instrumentGone() override { followExchange(); }
  void exchangeChanged() override { followExchange(); }
  void followExchange();
  Zone zone() const;
  void FillOrderTypeCombo();
  void OnOrderTypeSelected();

  const OrderTypeFilter filter_;
  std::vector<OfferedType> types_;
  QString exchange_;    // that offers them
  QString notOffered_;  // chosen for the other side: the type comes back with that side
};
