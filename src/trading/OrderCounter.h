// How a window that is no order pad places orders: odd lots, and the grey-market mart. They pass the pads' checks and
// confirmation, and their answers are awaited and told in the pads' way.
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

// For a stock of Hong Kong, in the account that trades there.
struct CounterOrder {
  enum class Kind { OddLot, GreyMarket };
  Kind kind = Kind::OddLot;
  QString code;
  OrderSide side = BuySide;
  double price = 0;
  double quantity = 0;

  QString matchingRefNo, counterPartyId;  // the odd-lot order that it is meant for, and whose that is
  QString greyBroker;

  // Placed by the program: the user is asked nothing, and no dialog tells of its answer.
  bool isAutomatic = false;
  bool isSure = true;  // else the user may mean another one, and is shown this one first
  // Asked once the user has confirmed it, since much may have happened under the dialog. False: it is not sent,
  // and they are told.
  std::function<bool()> isStillWanted;
};

class OrderCounter {
 public:
  virtual ~OrderCounter() = default;

  // True when it has been sent. Unless it is automatic, this may run dialogs.
  virtual bool place(const CounterOrder& order) = 0;

  // Whether an order of that side, placed by hand, has no answer yet. The same order is not sent again meanwhile.
  virtual bool isSending(OrderSide side) const = 0;
  std::function<void()> onSendingChanged;

  enum class Field { Symbol, Price, Quantity };
  // A check or the server has said no, and the user has been told: this is what to correct.
  std::function<void(Field)> onRefused;
  std::function<void()> onAccepted;
  // The server's reason, for the window to show.
  std::function<void(const QString&)> onAutomaticRefused;
};

class OrderCounters : public Feature {
 public:
  // The window outlives it. `mainFields` say what is ordered: without a confirmation, a click counts only while they
  // are in sight.
  virtual std::unique_ptr<OrderCounter> open(CProcessorView& window, QList<const QWidget*> mainFields) = 0;
};
