// What the order pads of Hong Kong share: an instrument with its price and quantity, their locks and steps, orders from
// other windows, the keys, and the way of an order to the server and back. Each of these has a file, Ticket….cpp.
//
// A pad adds a description, its layout and what it alone has:
//
//   COrderInputQuickHKG::COrderInputQuickHKG() : COrderTicketView(kQuickPad) { /* lay out the controls */ }
#pragma once

#include <QPointer>

#include <map>

#include "model/requests/PadRequests.h"
#include "orders/entry/COrderInputView.h"
#include "orders/entry/PadSpec.h"
#include "orders/entry/TicketField.h"
#include "orders/ticket/OrderTicket.h"
#include "platform/Clock.h"
#include "platform/windows/KeyTaker.h"
#include "shell/money/MoneyRequests.h"

class CBalanceForNewOrder;
class CLinkButton;
class CSymbolEdit;
class OrderButton;
class OrderTypeBox;
class QComboBox;

// An order from another window, while it waits for its instrument.
using PendingOrderFill = std::optional<OrderFillRequest>;

class COrderTicketView : public COrderInputView, public platform::KeyTaker {
  Q_OBJECT
 public:
  void OnInitialUpdate() override;
  void ApplyZoom() override;

  // Orders and price keys from other windows
  void FillOrder(const OrderFillRequest& order) override;
  void RequestQuotePrice(const PriceAction& price) override;
  void ActivateOrderPad() override;
  void SetTargetPad(OrderSide side) override;
  void ClearTargetPad(OrderSide side) override;

  void ClearPad(bool afterOrder = false);
  void StepPrice(bool up);
  void StepQuantity(bool up);
  void SubmitOrder(OrderSide side);

  bool wantsKey(const QKeyEvent& key) const override;
  bool takeKey(const QKeyEvent& key) override;

  void OnApiReply(const CApiReplyData& reply) override;

  // For whoever asks the user about an order
  virtual QWidget* editorOf(PadField field) const;  // null when the pad has no such field
  // Takes the user there. The field wears the mark of a refusal until it changes.
  virtual void refuseField(PadField field, bool select);
  // A dialog runs while everything else goes on: the pad may have been closed under it.
  bool isOpen() const;

 protected:
  explicit COrderTicketView(const PadSpec& description);

  // What a pad adds to the shared behaviour
  virtual void addTo(OrderDraft&) const {}
  virtual void resetExtras() {}
  virtual void instrumentShown(const CSymbol&) {}
  virtual void instrumentGone() {}
  virtual void exchangeShown() {}
  virtual void orderTypeShown() {}
  virtual void sideShown() {}
  virtual void orderShown(const OrderFillRequest&) {}  // from another window
  virtual void ShowPriceInfo(double /*nominal*/) {}
  virtual void ShowBalances(const CBalanceForNewOrder& balance);
  virtual void UpdateSideCaptions();
  // Other words than the shared ones. True: it is one of the pad's. A key that is held must place no order.
  virtual bool runWord(const QString& /*word*/, bool /*isHeld*/) { return false; }

  void OnLanguageChanged() override;
  QString GetSymbolText() const override;
  qintptr onMessage(platform::Message& message) override;
  bool eventFilter(QObject* watched, QEvent* event) override;
  void focusInEvent(QFocusEvent* event) override;
  void paintEvent(QPaintEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;

  // Controls
  // Its buttons, the arrow keys and, if so wanted, the wheel step the number.
  void connectSteps(const SteppedNumber& number, std::function<void(bool up)> step, bool byWheel = true);
  // The Tab key goes through the fields, `fields`, the order buttons, `extras`, and then what helps a field.
  void orderTabs(const QList<QWidget*>& fields, const QList<QWidget*>& extras);
  QString withKey(const QString& caption, const char* action) const;

  // The instrument
  InstrumentKey typedInstrument() const;
  const CSymbol* shownSymbol() const { return ticket_.symbol(); }
  double sellableQuantity() const;
  static double preferredPrice(const CBalanceForNewOrder& balance);  // the one that the user wants to start from
  void colourByBand(CFloatEdit& price) const;
  void OnRefreshPrice();

  // The side
  std::optional<OrderSide> side() const;  // nothing while none is chosen
  void enableSides(bool buy, bool sell);  // of the two buttons

  // Fields
  bool isLocked(PadField field) const;
  void unlock(PadField field);
  bool takesPrice() const;
  void resetOrderType();
  void FocusAfterEntry(bool afterMaximum = false);

  // Null: the client has none to trade with here.
  static const CAccountType* account();

  const PadSpec& spec_;
  OrderTicket ticket_;
  MoneyRequests orders_{*this, MoneySubject::NewOrder};
  std::map<PadField, TicketField> fields_;

  // Those that the description doesn't ask for are null.
  QComboBox* exchangeBox_ = nullptr;
  CSymbolEdit* symbolEdit_;
  CLinkButton* targetButtons_[2] = {};
  QLabel* nameLabel_;
  QLabel* currencyLabel_;
  const SteppedNumber price_, quantity_;
  CButtonToolTip* refreshButton_;
  OrderTypeBox* orderTypeBox_ = nullptr;
  QComboBox* sideBox_ = nullptr;
  OrderButton* orderButtons_[2];  // both the same when the side stands in a list
  CButtonToolTip* clearButton_;

 private:
  // Posted to itself, for when the handler that is running has ended.
  enum PadMessage { PlaceDraft, FocusQuantity };
  void OnPadMessage(platform::Message& message);

  // TicketControls.cpp
  TicketField& addField(PadField field, int caption, int lockTip, QWidget* editor, bool& kept);
  void makeFields();
  void makeButtons();
  void keepWheelFromLists();
  OrderButton* makeOrderButton(std::optional<OrderSide> fixedSide);

  // COrderTicketView.cpp
  void OnLock(PadField field);
  void OnLabelDoubleClick(PadField field);
  void UnlockAll();
  void clearFields(bool afterOrder);
  void SetPriceEditable(bool editable);
  void FillExchangeCombo();
  void selectExchange(const QString& exchange);
  void OnExchangeChanged();
  void FillOrderTypeCombo();
  void OnOrderTypeChanged();
  void chooseSide(std::optional<OrderSide> side);
  void OnBuySellChanged();
  bool isEnabled(OrderSide side) const;
  void focusField(PadField field);
  void moveFocus(QWidget& to);
  void unmarkRefused();

  // TicketInstrument.cpp
  void OnEnKillfocusEditSymbol();
  void OnEnKillfocusEditPrice();
  void OnEnKillfocusEditQty();
  void ShowSymbol(const CSymbol& symbol);
  void CheckOrderTypeExchange(const CSymbol& symbol);
  void reloadSymbol();
  void showName();
  void forgetSymbol();
  void askBalances(const InstrumentKey& instrument);
  bool proposesPrice() const;

  // TicketKeys.cpp
  bool takeFixedKey(int code, bool isHeld);
  void enter(bool isHeld);
  bool InvokeShortCutKey(const QString& word, bool isHeld);
  void clearFocusedField();
  void multiplyQuantity(int zeros);
  void SendQuotePriceRequest(const MarketPriceRequestContext& key);

  // TicketAnswers.cpp
  void symbolAnswered(const CApiReplyData& reply);
  void balancesAnswered(const CApiReplyData& reply);
  void marketPriceAnswered(const CApiReplyData& reply);
  void orderAnswered(const CApiReplyData& reply);
  bool takeHolding();

  // TicketOrders.cpp
  OrderDraft draft(OrderSide side) const;
  void place(const OrderDraft& order);
  void OnOrderButtonDoubleClick();
  void ApplyOrderFill(const CSymbol& symbol, const OrderFillRequest& order);
  void unlockForHolding();

  struct Steps {
    CFloatEdit* edit;
    std::function<void(bool up)> step;
  };
  const Steps* focusedSteps() const;

  std::vector<Steps> steps_;
  QString chosenExchange_;
  PendingOrderFill pendingFill_;
  std::optional<OrderDraft> justPlaced_;  // by the last click, which may turn out to be a double one
  QPointer<QWidget> refused_;
  bool enabled_[2] = {true, true};
  bool submitting_ = false;
  bool keepsExchange_ = false;  // after an order; not saved
  platform::Timer refocusTimer_;
};
