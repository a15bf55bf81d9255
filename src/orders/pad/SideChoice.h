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

  virtual std::optional<OrderSide> side() const = 0;  // nothing while the pad is on neither side
  // Turns the pad for a price key, or an order from another window. False: it stays on the other side.
  virtual bool turnTo(OrderSide side) = 0;
  // True when the pad could place an order of that side now.
  virtual bool offers(OrderSide which) const { return side() == which; }

  QList<QWidget*> buttons() const { return {buttons_.begin(), buttons_.end()}; }
  // The button that places the order; null while there are two to choose from.
  virtual OrderButton* settledButton() const { return buttons_.first(); }
  // Answers the key of the side that the pad is not on: tells the user so, and how to turn the pad.
  void sayHowToTurn();
  virtual void showButtons();  // enables or disables them
  void showTitle();
  void showCaptions() { retext(); }  // they say when an order is being sent

 protected:
  // The button places orders of its own side, or else of side().
  OrderButton* addButton(std::optional<OrderSide> own = {});
  // The caption of an order button: the word, and its key or the news that an order is being sent.
  QString caption(OrderSide side) const;
  QString caption(const QString& word, const char* action, OrderSide side) const;  // null: no key places the order

  QList<OrderButton*> buttons_;
  // The control that turns the pad to the other side: the pad itself if only a key does; null if nothing does.
  QWidget* turner_ = nullptr;

 private:
  void OnClick(const OrderButton& button, OrderSide side);
  void OnDoubleClick(const OrderButton& button);

  // The click that placed the last order. It may be the first half of a double click.
  struct Click {
    const OrderButton* button;
    std::chrono::milliseconds at;
    OrderDraft order;
  };
  std::optional<Click> lastClick_;
};
