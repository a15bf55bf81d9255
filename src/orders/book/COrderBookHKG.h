// The order book of Hong Kong. COrderBookHKG.cpp has the window, …Actions.cpp what the user does to his orders from it,
// …Replies.cpp what the server says to that.
//
// He is asked first where he wants to be, and what he has confirmed is what is sent, whatever has come in meanwhile.
#pragma once

#include "orders/book/ActionLock.h"
#include "orders/book/OrderBookCore.h"
#include "orders/change/Dialogs.h"
#include "shell/money/MoneyRequests.h"

class CAccountType;
class CButtonToolTip;
class CSymbol;
class FillSummary;

class COrderBookHKG : public OrderBookCore {
  Q_OBJECT

 public:
  COrderBookHKG();

  void ApplyZoom() override;
  void OnApiReply(const CApiReplyData& reply) override;

  // For the menu of the list
  void ShowOrderDetail() override { OnDetails(); }
  void ReleaseOrders() override { OnRelease(); }
  void CancelOrders() override { OnCancel(); }
  void ModifyOrderPrice() override { ModifyOrder(OrderChange::Price); }
  void HideOrders() override { OnHidden(); }

  QString GetCellText(const COrders& order, int position) const override;

 protected:
  void OnGridClick(COrders& order, int column) override;
  void UpdateActionButtons() override;
  void listChanged() override;
  qintptr onMessage(platform::Message& message) override;

  QStringList GetLayoutFields() const override;
  void RestoreLayoutFields(const QStringList& fields) override;

 private:
  // The window
  void SetUpColumns();
  void SetUpActions();
  void OnToggleButtons();
  void showButtons(bool shown);
  void OnFilter();
  void OnNoted();
  void OpenAlertList();

  // Actions on what is selected
  void OnDetails();
  void OnRelease();
  void OnCancel();
  void ModifyOrder(OrderChange::What first);
  void OnHidden();
  void OnAverage();
  void OnAlgo();
  void OnModifyAlgo();
  void ModifyBySpread(bool up);
  void modifyToBest(bool bid);
  void IncreaseLot();
  void DecreaseLot();

  // Actions on one order
  void CopyOrder(const COrders* order);
  void CancelOneOrder(COrders& order);
  void StepOrderPriceWithSymbol(COrders& order, const CSymbol* symbol, bool up);
  void ModifyOrderToPrice(COrders& order, double price);
  void modifyOrderToQuantity(COrders& order, double quantity);
  void sendQuantity(const COrders& order, double quantity, bool whole);
  void sendCancel(const COrders& order, bool whole);
  int lotToStep() const;  // of the selected order; 0 when its quantity can't be stepped now

  // The server
  void requestOrders();
  bool sendChange(const std::optional<QString>& request);
  void onBestPrice(const CApiReplyData& reply);
  void onAlgoCancelled(const CApiReplyData& reply);
  void onLinkLost();

  const CAccountType* account_;  // null: the client has none to trade with here
  const int userLevel_;
  // Whether an order that was split is changed as one, and whether it is cancelled, released and hidden as one.
  const bool changesWholes_, endsWholes_;

  FillSummary* fillSummary_;
  CButtonToolTip* toggle_;
  bool buttonsShown_ = false;

  ActionLock lock_;
  MoneyRequests changes_{*this, MoneySubject::OrderChange};
  QSet<QString> cancelsAfterAlgo_;  // orders that are cancelled once their condition is

  // The price that was asked for last; earlier answers no longer matter.
  struct {
    int tag = 0;
    QString orderNo;
    bool bid = false;
  } bestPrice_;
};
