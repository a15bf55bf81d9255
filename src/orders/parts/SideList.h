// The list in which the side is chosen, with one button that places the order. The pad wears the side's colour.
#pragma once

#include <QComboBox>

#include "orders/pad/SideChoice.h"

class SideList : public SideChoice {
 public:
  explicit SideList(COrderTicketView& pad);

  std::optional<OrderSide> side() const override;
  bool turnTo(OrderSide side) override;

 private:
  void retext() override;
  void addTo(OrderDraft& order) override { order.sideChosen = side().has_value(); }
  bool takeKey(const QKeyEvent& key) override;
  bool eventFilter(QObject* view, QEvent* event) override;
  bool takeLetter(const QKeyEvent& key);
  void choose(std::optional<OrderSide> side);
  void OnBuySellChanged();

  QComboBox* const list_;
};
