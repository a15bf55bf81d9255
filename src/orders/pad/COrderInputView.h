// The base of all order pads: what the shell and saved layouts know of a pad, and the requests that place its orders.
#pragma once

#include <array>

#include "orders/ticket/OrderCreator.h"
#include "shell/views/CProcessorView.h"
#include "trading/OrderTarget.h"

class COrderInputView : public CProcessorView, public OrderTarget {
  Q_OBJECT
 public:
  // Fields that the user can keep after an order. A saved layout lists them in this order, after the two target marks.
  enum Keep {
    KeepSymbol,
    KeepPrice,
    KeepQuantity,
    KeepOrderType,
    KeepSide,
    KeepAllOrNothing,
    KeepHeld,
    KeepSession,
    KeepCount
  };
  std::array<bool, KeepCount> keeps{};

  CProcessorView& GetView() override { return *this; }
  void ShowHelp() override { ShowOrderEntryHelp(); }
  void ShowOrderEntryHelp() const;

  // Each returns the request that places the order, or nothing when it repeats the last one too soon (OrderCreator).
  std::optional<QString> CreateOrder(const OrderRequestRecord& order);
  std::optional<QString> CreateAutoAlgoOrder(const OrderRequestRecord& order);
  std::optional<QString> CreateOptionsOrder(const OrderRequestRecord& order);
  std::optional<QString> CreateOCOOrder(const OrderRequestRecord& order);
  std::optional<QString> CreateFractionalOrder(const OrderRequestRecord& order);

  static TraderSkill trader();
  static OrderCreator::Terms creationTerms();

 protected:
  QStringList GetLayoutFields() const override;
  void RestoreLayoutFields(const QStringList& fields) override;

 private:
  OrderCreator creator_;
};
