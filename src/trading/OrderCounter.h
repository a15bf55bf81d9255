// Places orders for windows that are no order pads: odd lots, and the grey-market mart. The orders pass the pads'
// checks and confirmation, and their answers are reported as the pads' are.
//
//   const std::unique_ptr<OrderCounter> counter_ = theApp().m_features.get<OrderCounters>().open(*this, {codeEdit_});
#pragma once

#include <QList>
#include <QString>

#include <functional>
#include <memory>

#include "model/requests/OrderSide.h"
#include "shell/app/Feature.h"

class CProcessorView;
class QWidget;

// An order for a stock of Hong Kong, in the account that trades there.
struct CounterOrder {
  enum class Kind { OddLot, GreyMarket };
  Kind kind = Kind::OddLot;
  QString code;
  OrderSide side = BuySide;
  double price = 0;
  double quantity = 0;

  QString matchingRefNo, counterPartyId;  // the odd-lot order to trade against, and its broker
  QString greyBroker;

  // Placed by the program: without a question, and without a dialog about its answer.
  bool isAutomatic = false;
  bool isChoiceCertain = true;  // false: the user may mean another order, and is shown this one first
  // Called after the user's confirmation, since the market may have changed meanwhile. False: the order is not sent,
  // and the user is told.
  std::function<bool()> isStillWanted;
};

class OrderCounter {
 public:
  virtual ~OrderCounter() = default;

  // True when the order has been sent. May open dialogs, unless the order is automatic.
  virtual bool place(const CounterOrder& order) = 0;

  // Whether an order that the user has placed on this side has no answer yet. It can't be sent again meanwhile.
  virtual bool isSending(OrderSide side) const = 0;
  std::function<void()> onSendingChanged;

  enum class Field { Symbol, Price, Quantity };
  // Called when a check or the server has refused an order, and the user has been told: the field to correct.
  std::function<void(Field)> onRefused;
  std::function<void()> onAccepted;
  // The server's reason, for the window to show.
  std::function<void(const QString&)> onAutomaticRefused;
};

class OrderCounters : public Feature {
 public:
  // The window must outlive the counter. `mainFields` show what is ordered: without a confirmation, a click counts only
  // while they are in sight.
  virtual std::unique_ptr<OrderCounter> open(CProcessorView& window, QList<const QWidget*> mainFields) = 0;
};
