// The form for a new AI order in Hong Kong. Several may be open; one of them, the target, is filled with the orders
// that are copied in the AI order book.
#pragma once

#include "orders/ai/AIOrderFields.h"
#include "orders/ticket/AwaitedAnswer.h"
#include "platform/windows/KeyTaker.h"
#include "shell/requests/WatchedRequests.h"
#include "shell/views/CProcessorView.h"
#include "shell/windows/CWindowPool.h"

struct AIOrderFault;

class CAIOrdersInput : public CProcessorView, public AIOrderTarget, public platform::KeyTaker {
 public:
  CAIOrdersInput();

  void OnInitialUpdate() override;
  void OnApiReply(const CApiReplyData& reply) override;
  void FillFromAIOrder(const AIOrderRecord& order) override;
  void SetTarget(bool isTarget) override;
  bool wantsKey(const QKeyEvent& key) const override;
  bool takeKey(const QKeyEvent& key) override;
  bool repeatsKey(const QKeyEvent& key) const override;

 protected:
  void OnModelChanged(const ModelChanges& changes) override;
  QStringList GetLayoutFields() const override;
  void RestoreLayoutFields(const QStringList& fields) override;
  bool eventFilter(QObject* watched, QEvent* event) override;
  void paintEvent(QPaintEvent* event) override;

 private:
  // The instrument that triggers the order, or the one that it trades.
  struct Choice {
    const AIOrderFields::Instrument& fields;
    QString code;  // the code that was looked up last
    AwaitedAnswer lookUp = {};
    bool isUnknown = false;    // the server has no such code
    bool wantsPrice = false;   // the market's price is to be asked for
    bool hasOwnPrice = false;  // typed before the code: the market's does not replace it
    AwaitedAnswer price = {};  // ended by typing a price
    const CSymbol* symbol() const;
  };

  void connectSteps();
  void lookUp(Choice& choice);
  void askFor(Choice& choice);
  void ApplySymbol(Choice& choice);
  void emptyPrices(const Choice& choice);
  bool isPriceTyped(const Choice& choice) const;
  void showNames();
  void onSymbol(const CApiReplyData& reply);
  void onMarketPrice(const XmlNode& answer);
  void onInserted(const CApiReplyData& reply);

  void OnConfirm();
  void refuse(const AIOrderFault& fault);
  void ClearForm();
  void OnSideChange();
  void proposePrice();
  void StepTriggerPrices(bool up);
  void StepAllPrices(bool up);
  void StepActionPrice(bool up);
  void StepActionQty(bool up);
  bool MultiplyQuantity(int zeros);
  bool takeFixedKey(int code);
  bool InvokeShortCutKey(const QString& action);

  AIOrderFields fields_;
  Choice trigger_{fields_.trigger}, action_{fields_.action};
  double marketBid_ = 0, marketAsk_ = 0;  // of the instrument that the order trades
  WatchedRequests inserts_{*this, RequestSubject::AIOrder};
};
