// The order book of Hong Kong.
#pragma once

#include "orders/book/OrderActions.h"
#include "orders/book/OrderBookCore.h"

class CAccountType;
class CButtonToolTip;
class FillSummary;

class COrderBookHKG : public OrderBookCore {
  Q_OBJECT

 public:
  COrderBookHKG();

  void ApplyZoom() override;
  void OnApiReply(const CApiReplyData& reply) override;

  // For the menu of the list
  void ShowOrderDetail() override;
  void ReleaseOrders() override { actions_.Release(selectedOrders()); }
  void CancelOrders() override { actions_.Cancel(selectedOrders()); }
  void ModifyOrderPrice() override { modify(OrderChange::Price); }
  void HideOrders() override { actions_.Hide(selectedOrders(), shownTab() != COrders::HiddenTab); }

  QString GetCellText(const COrders& order, int position) const override;

 protected:
  void OnGridClick(COrders& order, int column) override;
  void UpdateActionButtons() override;
  void listChanged() override;
  void OnRefresh(qintptr wParam, qintptr lParam) override;
  qintptr onMessage(platform::Message& message) override;

  QStringList GetLayoutFields() const override;
  void RestoreLayoutFields(const QStringList& fields) override;

 private:
  static constexpr int kOpenAlertList = 4;

  void SetUpColumns();
  void SetUpActions();
  void RequestOrders();
  void modify(OrderChange::What first);
  void OnNoted();
  void OnFilter();
  void ShowButtons(bool shown);
  void OpenAlertList();

  const CAccountType* account_;  // null: the client has none to trade with here
  const int userLevel_;
  const bool isAlgoAllowed_;
  OrderActions actions_;
  FillSummary* fillSummary_;
  CButtonToolTip* toggle_;
  bool buttonsShown_ = false;
  bool isAlertListOpen_ = false;
};
