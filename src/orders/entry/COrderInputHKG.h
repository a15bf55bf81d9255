// The full order pad: balances beside the fields, and a panel for orders that wait for a price or a time.
#pragma once

#include "orders/entry/COrderTicketView.h"

class CColorStatic;
class TriggerPanel;

class COrderInputHKG : public COrderTicketView {
 public:
  COrderInputHKG();

  void OnInitialUpdate() override;
  void OnApiReply(const CApiReplyData& reply) override;
  void OnApiPush(const CApiReplyData& push) override;
  void focusField(PadField field, bool select) override;
  void setNumber(PadField field, double value) override;

 protected:
  void RestoreLayoutFields(const QStringList& fields) override;

  void addTo(OrderDraft& order) const override;
  void resetExtras() override;
  void instrumentShown(const CSymbol& symbol) override;
  void instrumentGone() override;
  void exchangeShown() override;
  void orderTypeShown() override;
  void orderShown(const OrderFillRequest& order) override;
  void pricesKnown(double nominal, double bid, double ask) override;
  void balancesKnown(const CBalanceForNewOrder& balance) override;
  void amountChanged() override;
  bool stepExtra(bool up) override;
  bool runWord(const QString& word) override;
  void OnLanguageChanged() override;

 private:
  // A label and the figure beside it.
  struct Figure {
    QLabel* label;
    CColorStatic* value;
    void show(double number, int decimals, bool coloured);
  };
  Figure makeFigure(int caption);

  void layOut();
  void showPanel(bool shown);
  void toggleSide();
  void allowAllOrNothing();
  void showCash();
  void showHolding();
  void askTriggerSymbol(const QString& code);

  TriggerPanel* panel_;
  Figure nominalFigure_, lotSize_, amount_, buyingPower_, holdings_, cashLedger_, assetValue_;
  QCheckBox* held_;
  QCheckBox* allOrNothing_;
  CButtonToolTip* fees_;
  CButtonToolTip* maxBuy_;
  CButtonToolTip* maxSell_;
  CButtonToolTip* otherSide_;
  CButtonToolTip* conditions_;
  double knownBuyingPower_ = 0;
  QString askedTrigger_;
};
