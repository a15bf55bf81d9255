// The base of the dialogs that change an order: it shows the order, and sends the change. Each dialog adds its fields,
// its checks and its request.
//
// The order may change, be filled or go meanwhile. What is shown of it follows, but what the user has typed stays, and
// is sent. Sending closes the dialog: the next keys and clicks are for the next order.
#pragma once

#include <array>
#include <memory>
#include <optional>

#include "controls/edit/StepField.h"
#include "platform/Clock.h"
#include "platform/windows/KeyTaker.h"
#include "resources/Text.h"
#include "shell/requests/WatchedRequests.h"
#include "shell/views/CApiDialogView.h"

class COrders;
class CButtonToolTip;
class CColorStatic;
class ErrorLine;
class OrderFacts;
class QGridLayout;
class QHBoxLayout;
class SizeButtons;
struct OrderFact;

class OrderDialog : public CApiDialogView, public platform::KeyTaker {
  Q_OBJECT
 public:
  // Shows the dialog until the user has sent the change or closed it. True when it was sent.
  //
  // `isChoiceCertain` is false when the user may mean another order: the dialog asks that, and sends nothing by Enter
  // until the user has gone to "Confirm".
  static bool ask(std::unique_ptr<OrderDialog> dialog, bool isChoiceCertain = true);
  bool isChoiceCertain() const { return isChoiceCertain_; }
  // True while a dialog about this order is open in front.
  static bool isOpenFor(const COrders& order);

  bool takeKey(const QKeyEvent& key) override;

 protected:
  OrderDialog(COrders& order, int titleId, int confirmId = Text::ConfirmButton);
  // For a dialog in several sizes; see SizeButtons.
  void addSizes(const QString& section, const QString& entry);
  // The widths at S, M and L. Without them, the dialog is as wide as its fields need.
  void setWidths(std::array<int, 3> widths) { widths_ = widths; }
  // For a dialog that cancels the order: it says so in large letters, and each button says what becomes of the order.
  // The side moves to the facts, as beside the button it would look like a new order.
  void showAsCancellation();
  // Call this at the end of the constructor.
  void finish();

  // Shows the order as it is now: called at first, and after each change of the order.
  virtual void FillFromOrder() = 0;
  // True while the order allows this change.
  virtual bool isPossible() const = 0;
  // Checks what was entered, then sends it or tells the fault.
  virtual void OnConfirm() = 0;

  void focusConfirm();
  void confirm();  // like a click on the button, if that is enabled
  // Tells the fault, then moves the keyboard to the field. Without a field, it stays where it is.
  void refuse(int textId, QWidget* field);
  // Tells the first fault. True when there is none.
  struct Check {
    bool isWrong;
    int textId;
    QWidget* field;
  };
  bool passes(std::initializer_list<Check> checks);
  // Without a request, nothing is sent, and the dialog stays open: see ChangeRequests.h.
  void send(const std::optional<QString>& request);
  void send(const QStringList& requests);

  // Steps a price by the ticks of the order's instrument.
  StepField::Step ticks() const;
  // True for users who may raise an order's quantity.
  static bool mayIncreaseQuantity();
  void showFacts(std::vector<OrderFact> facts);

  // For the layout of the derived dialog
  QGridLayout* form_;
  QHBoxLayout* buttons_;

  COrders& order_;

 private:
  void layOutButtons(int confirmId);
  // Describes the order and its change to a screen reader when a button gets the keyboard.
  bool eventFilter(QObject* button, QEvent* event) override;
  QString inWords() const;
  void ApplySizeProfile(int level);
  void updateIfChanged();
  void showState();
  void fitScreen();
  QString notice() const;  // that the order has changed or gone, or that the user may mean another; else empty
  void askIfMeant();

  const int titleId_;
  QHBoxLayout* head_;
  CColorStatic* status_;
  CColorStatic* side_;
  OrderFacts* facts_;
  ErrorLine* notice_;
  CButtonToolTip* confirm_;
  CButtonToolTip* cancel_;
  SizeButtons* sizes_ = nullptr;
  std::array<int, 3> widths_{};

  WatchedRequests changes_{*this, RequestSubject::OrderChange};
  bool isChoiceCertain_ = true;
  const std::array<double, 5> firstTerms_;     // prices and quantity of the order when the dialog opened
  const std::array<double, 5> expectedTerms_;  // the same after the user's last change, which may not show yet

  // The order as it was last shown
  struct Seen {
    qint64 version = -1;
    bool isLinked = false;
    bool isAwaited = false;
    bool hasSymbol = false;
    friend bool operator==(const Seen&, const Seen&) = default;
  } seen_;
  platform::Timer watch_;
};
