// Stands in the way of every request, and ends the run at one that moves money without the user's doing.
//
// A click or a key may lead to an order at once, or after the server has answered a question on the way, such as the
// price. So input earns the right to a few requests, and the right ends when the user has rested for as long as such
// questions take, and when the link breaks.
#pragma once

#include <QMap>

#include "monkey/Witness.h"
#include "net/CApiProcessor.h"

class MoneyAudit : public RequestGate, private CApiProcessor {
 public:
  // In front of the gate that there is.
  explicit MoneyAudit(QMap<QString, int>& requestsByName);
  ~MoneyAudit() override;

  void noteInput(bool isPress);
  // The right ends after some round trips, unless there is input meanwhile.
  void beginRest();
  bool hasRested() const { return rights_ == 0; }

  bool isConnected() const override { return link_.isConnected(); }
  void postRequest(const QString& request, CApiProcessor* requester, qintptr callerTag, bool firstElementOnly) override;

  static bool movesMoney(const QString& name);

 private:
  void OnApiReply(const CApiReplyData& reply) override;

  RequestGate& link_;
  QMap<QString, int>& requestsByName_;
  int rights_ = 0;
  Witness witness_;
  // What is sent in one go, such as the cancels of several orders, is one action.
  const std::shared_ptr<bool> isUsingOne_ = std::make_shared<bool>(false);
  int roundTripsLeft_ = 0;  // of this rest
};
