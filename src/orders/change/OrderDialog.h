// What the dialogs that change an order share: what the order is, at any moment; the button that sends the change, and
// the wait for the server's answer. A dialog adds its fields, its checks and its request.
//
// The order may change, be filled or go while the dialog is open. Whoever reads it reads it anew.
#pragma once

#include <optional>

#include "platform/Clock.h"
#include "platform/windows/KeyTaker.h"
#include "shell/views/CApiDialogView.h"

class COrders;
class CSymbol;
class CButtonToolTip;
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
  OrderDialog(COrders& order, int titleId, int confirmId = 300006);
  // For a dialog in several sizes; see SizeButtons.
  void addSizes(const QString& section, const QString& entry);
  // Last in the constructor.
  void finish();

  // Shows the order as it is now, at first and after each change of it.
  virtual void FillFromOrder() = 0;
  // Another one after each change.
  virtual qint64 version() const;
  // Whether the order still allows this change.
  virtual bool isPossible() const = 0;
  // Checks what was entered, then refuses it or sends it.
  virtual void OnConfirm() = 0;
  virtual void focusAfterRefusal() {}  // by the server

  void focusConfirm();
  void confirm();  // as a click on the button, as long as it is enabled
  // Tells why, and goes to the field.
  void refuse(int textId, QWidget* field);
  // Nothing to send: the same order was acted on only just now.
  void send(const std::optional<QString>& request);
  // The change is made when the server has taken them all.
  void send(const QStringList& requests);

  const CSymbol* symbol() const;  // null until it is known
  QString symbolName() const;
  bool isPriceChangeable() const;
  // Only some users may have more than they ordered.
  static bool mayIncreaseQuantity();
  void showFacts(std::vector<OrderFact> facts);

  // For the derived dialog's layout
  QGridLayout* form_;
  QHBoxLayout* buttons_;

  COrders& order_;

 private:
  void resizeTo(int level);
  void lookAgain();
  void enableConfirm();
  void showNotice(int textId);

  const int titleId_;
  OrderFacts* facts_;
  QLabel* notice_;
  CButtonToolTip* confirm_;
  SizeButtons* sizes_ = nullptr;
  QStringList waitsFor_;  // the names of the requests that the server has not answered yet
  bool isRefused_ = false;

  // How the order was when it was last shown
  struct Seen {
    qint64 version = -1;
    bool isLinked = false;
    const CSymbol* symbol = nullptr;
    friend bool operator==(const Seen&, const Seen&) = default;
  } seen_;
  platform::Timer watch_;
};
