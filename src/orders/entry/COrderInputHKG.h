// The full order pad: balances beside the fields, and orders that wait for another instrument, an index or a time.
#pragma once

#include "orders/entry/CLargePadView.h"

class CColorStatic;

class COrderInputHKG : public CLargePadView {
 public:
  COrderInputHKG();

  void OnApiReply(const CApiReplyData& reply) override;
  void OnApiPush(const CApiReplyData& push) override;

 protected:
  void RestoreLayoutFields(const QStringList& fields) override;
  void OnLanguageChanged() override;

  void resetExtras() override;
  void instrumentShown(const CSymbol& symbol) override;
  void instrumentGone() override;
  void exchangeShown() override;
  void orderShown(const OrderFillRequest& order) override;
  void ShowPriceInfo(double nominal) override;
  void ShowBalances(const CBalanceForNewOrder& balance) override;
  void UpdateSideCaptions() override;
  bool runWord(const QString& word, bool isHeld) override;
  void ToggleConditionPanel(bool shown) override;
  QAbstractButton* maximumButton(OrderSide side) const override { return side == BuySide ? maxBuy_ : maxSell_; }

 private:
  // A label and the figure beside it.
  struct Figure {
    QLabel* label;
    CColorStatic* value;
    double number = 0;
    void show(double shown, int decimals);
    void clear();
  };
  Figure makeFigure(int caption);

  void layOut();
  void OnToggleSide();
  void OnMaxSell();
  void ShowCashBalances();
  void ShowStockBalance();
  void OnEnKillfocusEditTriggerSymbol(const QString& text);
  void triggerSymbolAnswered(const CApiReplyData& reply);

  Figure nominal_, lotSize_, buyingPower_, holdings_, cashLedger_, assetValue_;
  CButtonToolTip* maxBuy_;
  CButtonToolTip* maxSell_;
  CButtonToolTip* otherSide_;
  double knownBuyingPower_ = 0;
  InstrumentKey askedTrigger_;
};
