// What a user does to his Hong Kong orders from their list. He is asked first where he wants to be, and what he has
// confirmed is what is sent, whatever has come in meanwhile.
#pragma once

#include <QSet>

#include "orders/book/ActionLock.h"
#include "orders/change/Dialogs.h"

class CAccountType;
class CApiProcessor;
class COrders;
class QString;
struct CApiReplyData;

class OrderActions {
 public:
  // The server answers to `book`, which passes the answers on. `account` may be missing.
  OrderActions(CApiProcessor& book, const CAccountType* account, std::function<void(bool locked)> lockChanged);

  void Release(std::vector<COrders*> orders);
  void Cancel(std::vector<COrders*> orders);
  void CancelOneOrder(COrders& order);
  void ModifyOrder(COrders& order, OrderChange::What first);
  void Hide(const std::vector<COrders*>& orders, bool hidden);
  void ChangeAlgo(COrders& order);
  void ChangeAutoAlgo(COrders& order);
  void CopyOrder(const COrders& order);

  // One tick or one lot
  void StepPrice(COrders& order, bool up);
  void StepQuantity(COrders& order, bool up);
  void AskBestPrice(const COrders& order, bool bid);

  // `selected` is the only selected order, or null.
  void OnApiReply(const CApiReplyData& reply, COrders* selected);
  void LinkLost();

 private:
  // An order that was split is changed as one where the account may do that.
  bool isWhole(const COrders& order, bool allowed) const;
  bool isHeldByAlgo(const COrders& order) const;  // and says so

  void ModifyOrderToPrice(COrders& order, double price);
  void changeQuantity(COrders& order, double quantity, bool whole);
  void bestPriceAnswered(const CApiReplyData& reply, COrders* selected);
  void algoCancelAnswered(const CApiReplyData& reply);

  bool send(const std::optional<QString>& request);
  void sendCancel(const COrders& order, bool whole);

  CApiProcessor& book_;
  const bool changesWholes_, endsWholes_;
  ActionLock lock_;
  int unanswered_ = 0;  // changes that were sent
  QSet<QString> cancelsAfterAlgo_;  // orders that are cancelled once their condition is

  // The price that was asked for last; earlier answers no longer matter.
  struct {
    int tag = 0;
    QString orderNo;
    bool bid = false;
  } bestPrice_;
};
