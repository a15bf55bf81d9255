// What the dialogs that change an order share: what the order is, at any moment; the button that sends the change, and
// the wait for the server's answer. A dialog adds its fields, its checks and its request.
//
// The order may change, be filled or go while the dialog is open. What is said about it follows; the fields never do:
// what stands in them when the user confirms is what is sent. With that the dialog ends: the next keys and clicks are
// for the next order.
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
class OrderFacts;
class QGridLayout;
class QHBoxLayout;
class QLabel;
class SizeButtons;
struct OrderFact;

class OrderDialog : public CApiDialogView, public platform::KeyTaker {
  Q_OBJECT
 public:
  // Shows it until the user has sent the change, or given it up: true when it was sent. When the server refuses it, a
  // message names the order, and under that the dialog comes back with what was typed, unless the user has gone on to
  // something else.
  // When the user may mean another order, Enter keeps this one as it is.
  static bool ask(std::unique_ptr<OrderDialog> dialog, bool isSure = true);
  bool isSure() const { return isSure_; }
  // The user is at a dialog about this order.
  static bool isOpenFor(const COrders& order);

  bool takeKey(const QKeyEvent& key) override;
  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  OrderDialog(COrders& order, int titleId, int confirmId = Text::ConfirmButton);
  // For a dialog in several sizes; see SizeButtons.
  void addSizes(const QString& section, const QString& entry);
  // At S, M and L; else it is as wide as its fields need.
  void setWidths(std::array<int, 3> widths) { widths_ = widths; }
  // For one that takes a single try: it does not come back after a refusal.
  void setSingleTry() { comesBack_ = false; }
  // For one that ends the order. It says so in large letters, and the side becomes one of the facts: beside the button
  // it would read like an order that is about to be placed. Each button also says what becomes of the order. There is
  // nothing to try anew.
  void showAsCancellation();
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
  // Tells why, and goes to the field. Null: the keyboard stays where it is.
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
  // Describes the order and its change to a screen reader when a button gets the keyboard.
  bool eventFilter(QObject* button, QEvent* event) override;
  QString inWords() const;
  void ApplySizeProfile(int level);
  void lookAgain();
  void showState();
  void fitScreen();
  QString notice() const;  // what the user must know before they go on
  bool mayComeBack() const;
  void comeBack();
  void endWhenAnswered();

  const int titleId_;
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
  int pressesWhenSent_ = 0;  // with more, the user has gone on to something else
  bool comesBack_ = true;
  bool isSure_ = true;
  bool isOut_ = false;                         // of sight, until the answer has come
  const std::array<double, 5> firstTerms_;     // prices and quantity of the order when the dialog opened
  const std::array<double, 5> expectedTerms_;  // the user's own last change may only just be on its way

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
