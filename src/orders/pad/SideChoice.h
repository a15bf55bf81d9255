// The part of a pad that knows whether it buys or sells, with the buttons that place the order. parts/ has the kinds to
// choose from: TwoButtons, SideList, and those of OneSide.h.
#pragma once

#include <chrono>
#include <optional>

#include "orders/pad/OrderButton.h"
#include "orders/pad/PadPart.h"

class SideChoice : public PadPart {
 public:
  using PadPart::PadPart;

  virtual std::optional<OrderSide> side() const = 0;  // nothing while none is settled
  // For a price key, or an order from another window. False: the pad stays on the other side.
  virtual bool turnTo(OrderSide side) = 0;
  // Whether the user could place such an order now, as far as the side goes.
  virtual bool offers(OrderSide which) const { return side() == which; }

  QList<QWidget*> buttons() const { return {buttons_.begin(), buttons_.end()}; }
  // The one that would be pressed; null while there are two to choose from.
  virtual OrderButton* settledButton() const { return buttons_.first(); }
  // The user has pressed the key of the other side, for which this pad does nothing.
  void sayHowToTurn() const;
  virtual void showButtons();  // whether they can be pressed
  void showTitle();
  void showCaptions() { retext(); }  // they tell of an order that is on its way

 protected:
  // Without a side of its own it places what side() says.
  OrderButton* addButton(std::optional<OrderSide> own = {});
  // The word of an order button with its key, or with the news that an order is on its way.
  QString caption(OrderSide side) const;
  QString caption(const QString& word, const char* action, OrderSide side) const;  // null: no key places the order

  QList<OrderButton*> buttons_;
  // Where the user turns the pad to the other side. The pad itself: only by a key; null: it stays on its own.
  QWidget* turner_ = nullptr;

 private:
  void OnClick(const OrderButton& button, OrderSide side);
  void OnDoubleClick(const OrderButton& button);

  // It may turn out to be the first half of a double click.
  struct Click {
    const OrderButton* button;
    std::chrono::milliseconds at;
    OrderDraft order;
  };
  std::optional<Click> lastClick_;
};
