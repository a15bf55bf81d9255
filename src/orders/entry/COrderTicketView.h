// What the order pads of Hong Kong share: an instrument with its price and quantity, their locks and steps, orders from
// other windows, the keys, and the way of an order to the server and back.
//
// A pad adds a description, its layout and what it alone has:
//
//   COrderInputQuickHKG::COrderInputQuickHKG() : COrderTicketView(kQuickPad) { /* lay out the controls */ }
#pragma once

#include <map>

#include "model/requests/PadRequests.h"
#include "orders/entry/COrderInputView.h"
#include "orders/entry/PadSpec.h"
#include "orders/entry/TicketField.h"
#include "platform/Clock.h"
#include "platform/windows/KeyTaker.h"

class CBalanceForNewOrder;
class CColorButton;
class CFloatEdit;
class CLinkButton;
class CSymbolEdit;
class OrderTypeBox;
class QCheckBox;
class QComboBox;

class COrderTicketView : public COrderInputView, public platform::KeyTaker {
  Q_OBJECT
 public:
  void OnInitialUpdate() override;
  void ApplyZoom() override;

  // Orders and price keys from other windows
  void FillOrder(const OrderFillRequest& order) override;
  void RequestQuotePrice(const PriceAction& price) override;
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
  virtual void focusField(PadField field, bool select);
  virtual void setNumber(PadField field, double value);

 protected:
  explicit COrderTicketView(const PadSpec& description);

  // What a pad adds to the shared behaviour
  virtual void addTo(OrderDraft&) const {}
  virtual std::optional<QString> createRequest(const OrderRequestRecord& order) { return CreateOrder(order); }
  virtual void resetExtras() {}
  virtual void instrumentShown(const CSymbol&) {}
  virtual void instrumentGone() {}
  virtual void orderTypeShown() {}
  virtual void sideChosen(std::optional<OrderSide>) {}
  virtual void pricesKnown(double /*nominal*/, double /*bid*/, double /*ask*/) {}
  virtual void balancesKnown(const CBalanceForNewOrder&) {}
  virtual void amountChanged() {}
  virtual void exchangeShown() {}
  virtual void orderShown(const OrderFillRequest&) {}    // from another window
  virtual bool stepExtra(bool /*up*/) { return false; }  // the focused field is the pad's own
  // Other words than the shared ones. True: done.
  virtual bool runWord(const QString&) { return false; }

  // Posted to itself: OrderSide places the order, once the handler that is running has ended.
  enum PadMessage { FocusQuantity = 2 };

  void OnLanguageChanged() override;
  QString GetSymbolText() const override;
  qintptr onMessage(platform::Message& message) override;
  void focusInEvent(QFocusEvent* event) override;

  // The instrument
  QString exchangeText() const;
  const CSymbol* shownSymbol() const { return symbol_; }
  void symbolLeft();
  void quantityLeft();
  void askBalances(const QString& code, const QString& exchange);
  double sellableQuantity() const;
  // The one that the user wants to start from.
  static double preferredPrice(const CBalanceForNewOrder& balance);
  void showSymbol(const CSymbol& symbol, bool presetQuantity);
  void forgetSymbol();

  // The side
  std::optional<OrderSide> side() const;  // nothing while none is chosen
  void chooseSide(std::optional<OrderSide> side);
  void enableSides(bool buy, bool sell);  // of the two buttons
  bool isEnabled(OrderSide side) const;

  void applyLock(PadField field);
  void unlock(PadField field);
  void unlockAll();
  bool isLocked(PadField field) const;
  bool takesPrice() const;
  void setPriceEditable(bool editable);
  void fillOrderTypes();
  void orderTypeChanged();
  void focusAfterEntry(bool afterMaximum = false);
  void askMaximum();  // that can be bought
  void setMaximum(double quantity);
  void colourPrice();
  void refreshPrice();

  const PadSpec& spec_;
  const CAccountType* account_;  // null: the client has none to trade with here
  std::map<PadField, TicketField> fields_;

  // Controls. Those that the description doesn't ask for are null.
  QComboBox* exchangeBox_ = nullptr;
  CSymbolEdit* symbolEdit_;
  CLinkButton* targetButtons_[2];
  QLabel* nameLabel_;
  QLabel* currencyLabel_;
  CFloatEdit* priceEdit_;
  CButtonToolTip* refreshButton_;
  CFloatEdit* quantityEdit_;
  OrderTypeBox* orderTypeBox_ = nullptr;
  QComboBox* sideBox_ = nullptr;
  CColorButton* orderButtons_[2];  // both the same when the side stands in a list
  CButtonToolTip* clearButton_;

 private:
  TicketField& addField(PadField field, int caption, int lockTip, QWidget* editor, Keep keep, bool steps = false);
  void makeControls();
  void orderTabs();
  void connectControls();
  void setKeep(PadField field);
  void fillExchanges();
  void selectExchange(const QString& exchange);
  void exchangeChosen();
  void retextOrderButtons();

  // Keys
  bool takeFixedKey(int code);
  bool enter();
  bool runAction(const QString& word, bool isRepeat);
  void clearFocusedField();
  void multiplyQuantity(int zeros);
  void askMarketPrice(const MarketPriceRequestContext& key);

  // Answers
  void symbolAnswered(const CApiReplyData& reply);
  void balancesAnswered(const CApiReplyData& reply);
  void marketPriceAnswered(const CApiReplyData& reply);
  void maximumAnswered(const CApiReplyData& reply);
  void orderAnswered(const CApiReplyData& reply);
  void linkLost();
  bool takeHolding();
  bool isFor(const XmlNode& element) const;

  void applyOrder(const CSymbol& symbol, const OrderFillRequest& order);
  enum Fits { Nothing, ClearsNumbers, UnlocksAll, TypeOnly, Here, New };
  Fits fitOf(const OrderFillRequest& order) const;

  const CSymbol* symbol_ = nullptr;
  QString requested_;  // the code that the server has been asked for
  QString chosenExchange_;
  double nominal_ = 0;
  double closing_ = 0;
  std::optional<OrderFillRequest> pendingOrder_;  // until its instrument is known
  bool enabled_[2] = {true, true};
  bool submitting_ = false;
  bool awaitsAnswer_ = false;  // to an order
  bool keepsExchange_ = false;  // after an order; not saved
  platform::Timer refocusTimer_;
};
