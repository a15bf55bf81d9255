// What the dialogs that change an order share: what the order is, at any moment; the button that sends the change, and
// the wait for the server's answer. A dialog adds its fields, its checks and its request.
//
// The order may change, be filled or go while the dialog is open. What is said about it follows; the fields never do:
// what stands in them when the user confirms is what is sent.
#pragma once

#include <QPointer>

#include <array>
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
class GridView;
class OrderFacts;
class QGridLayout;
class QHBoxLayout;
class QLabel;
class SizeButtons;
struct OrderFact;

class OrderDialog : public CApiDialogView, public platform::KeyTaker {
  Q_OBJECT
 public:
  bool takeKey(const QKeyEvent& key) override;
  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  OrderDialog(COrders& order, int titleId, int confirmId = Text::ConfirmButton);
  // For a dialog in several sizes; see SizeButtons.
  void addSizes(const QString& section, const QString& entry);
  // At S, M and L; else it is as wide as its fields need.
  void setWidths(std::array<int, 3> widths) { widths_ = widths; }
  // For one that takes a single try: after the server's refusal the user can only close it.
  void setSingleTry() { isSingleTry_ = true; }
  // For one that ends the order. It says so in large letters, and the side becomes one of the facts: beside the button
  // it would read like an order that is about to be placed. Each button also says what becomes of the order. There is
  // nothing to try anew: it ends when it has sent, and the next keys are for the next order.
  void showAsCancellation();
  bool takesSecondEnter() const override { return endsOrder_; }
  // Last in the constructor.
  void finish();

  // Shows the order as it is now, at first and after each change of it.
  virtual void FillFromOrder() = 0;
  // Whether the order still allows this change.
  virtual bool isPossible() const = 0;
  // Checks what was entered, then refuses it or sends it.
  virtual void OnConfirm() = 0;
  virtual void focusAfterRefusal() {}  // by the server

  void focusConfirm();
  void confirm();  // as a click on the button, as long as it is enabled
  // Tells why, and goes to the field.
  void refuse(int textId, QWidget* field);
  // Refuses the first that is wrong.
  struct Check {
    bool isWrong;
    int textId;
    QWidget* field;
  };
  bool passes(std::initializer_list<Check> checks);
  // Nothing to send: the same order was acted on only just now.
  void send(const std::optional<QString>& request);
  // The change is made when the server has taken them all.
  void send(const QStringList& requests);

  // Moves a price by the ticks of the order's instrument.
  StepField::Step ticks() const;
  // Only some users may have more than they ordered.
  static bool mayIncreaseQuantity();
  void showFacts(std::vector<OrderFact> facts);

  // For the derived dialog's layout
  QGridLayout* form_;
  QHBoxLayout* buttons_;

  COrders& order_;

 private:
  void layOutButtons(int confirmId);
  void ApplySizeProfile(int level);
  void lookAgain();
  void showState();
  QString notice() const;  // what the user must know before they go on
  bool leadOn(const QKeyEvent& key);
  bool mayHaveLostClick() const;
  bool isSettled() const;  // the request that was sent last, as the order itself shows

  const int titleId_;
  const QPointer<GridView> list_;  // in which the order was chosen, if it was
  QPoint handAt_;                  // the mouse, when the request was sent
  QHBoxLayout* head_;
  CColorStatic* status_;
  CColorStatic* side_;
  OrderFacts* facts_;
  QLabel* notice_;
  CButtonToolTip* confirm_;
  CButtonToolTip* cancel_;
  SizeButtons* sizes_ = nullptr;
  std::array<int, 3> widths_{};

  WatchedRequests changes_{*this, RequestSubject::OrderChange};
  bool isRefused_ = false;
  bool isSingleTry_ = false;
  bool endsOrder_ = false;
  const std::array<double, 5> firstTerms_;  // prices and quantity of the order when the dialog opened
  std::array<double, 5> termsWhenSent_{};

  // How the order was when it was last shown
  struct Seen {
    qint64 version = -1;
    bool isLinked = false;
    bool isAwaited = false;
    bool hasSymbol = false;
    friend bool operator==(const Seen&, const Seen&) = default;
  } seen_;
  platform::Timer watch_;
};
