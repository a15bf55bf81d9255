// Works out the most that an order can buy or sell, or the share of that which its `awaits.share` names. The answer
// depends on this order alone, since another one may stand in the pad by now.
#pragma once

#include <QtGlobal>

struct CApiReplyData;
struct OrderDraft;

class LargestQuantity {
 public:
  virtual ~LargestQuantity() = default;

  virtual double mostToSell(const OrderDraft& order) const = 0;
  // Asks the server how much can be bought. False when the request can't be sent.
  virtual bool askMostToBuy(const OrderDraft& order, qintptr tag) = 0;
  virtual double mostToBuy(const OrderDraft& order, const CApiReplyData& answer) const = 0;
};
