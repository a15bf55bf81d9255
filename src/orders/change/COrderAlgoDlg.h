// Conditions on the market under which the server changes an order's price. If the order already waits for one, the
// dialog shows that condition, and can cancel it.
#pragma once

#include <vector>

#include "orders/change/OrderDialog.h"

class COrdersAlgo;
class QCheckBox;
class QComboBox;

class COrderAlgoDlg : public OrderDialog {
  Q_OBJECT
 public:
  explicit COrderAlgoDlg(COrders& order);

  void OnApiReply(const CApiReplyData& reply) override;

 private:
  struct Kind;
  static const Kind kKinds[6];
  // The controls of one condition; null where its kind has none.
  struct Condition {
    const Kind& kind;
    QCheckBox* used = nullptr;
    QComboBox* comparator = nullptr;
    QCheckBox* atBest = nullptr;
    StepField* price = nullptr;
    StepField* quantity = nullptr;
    StepField* newPrice = nullptr;

    StepField* first() const { return price ? price : quantity; }
    std::vector<StepField*> fields() const;
    void enable(bool on);
    void clear();
  };

  void layOut();
  void addCondition(const Kind& kind);
  void FillFromOrder() override;
  void show(const COrdersAlgo& algo);
  bool isPossible() const override;
  void conditionTicked(int number);
  void marketPriceAnswered(const CApiReplyData& reply);

  void OnConfirm() override;
  void OnSubmit();
  bool isFaultless(const Condition& condition);
  COrdersAlgo enteredAlgo() const;

  std::vector<Condition> conditions_;
  QString waitingSeqNo_;  // number of the condition that the order waits for; empty when the user enters a new one
  bool hasLiveQuotes_;
};
