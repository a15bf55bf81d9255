// What the shell and a saved layout know of an order pad, and how its orders become requests.
#pragma once

#include <array>

#include "orders/ticket/OrderCreator.h"
#include "shell/views/CProcessorView.h"
#include "trading/OrderTarget.h"

class COrderInputView : public CProcessorView, public OrderTarget {
  Q_OBJECT
 public:
  // In the order in which a saved layout lists them, behind the two marks of the target pad.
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

  // Each gives the request that places the order, or nothing when it repeats the last one too soon.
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
