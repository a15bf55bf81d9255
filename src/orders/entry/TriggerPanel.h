// When an order is sent, how long it stands, and which price triggers it.
#pragma once

#include <QCheckBox>

#include "controls/edit/SteppedNumber.h"
#include "orders/parts/TimeInForceFields.h"
#include "orders/ticket/OrderDraft.h"

class CSymbol;
class CSymbolEdit;

class TriggerPanel : public QWidget {
 public:
  // The full panel is upright, and also knows other instruments, indices and a time of day. The short one is a row.
  enum Kind { Full, Short };
  TriggerPanel(Kind kind, FormTexts& texts, QWidget* parent, std::function<QString()> exchange);

  const SteppedNumber price;

  void reset();  // to an order that is sent at once
  // Offers what the exchange of the new instrument allows.
  void showInstrument(const CSymbol& symbol);
  // Clears the trigger price of the old instrument: the next order may be placed before its instrument is known here.
  // The chosen condition stays.
  void forgetInstrument();
  void showOrderType(const QString& code, bool takesPrice);
  void FillSendTimeCombo(const QString& exchange);
  void setGoodTill(const QDate& day) { timeInForce_->setGoodTill(day); }
  void followExchangesDay() { timeInForce_->date->followMarketDay(); }

  QString triggerCode() const;
  void setTriggerCode(const QString& code);
  void setTriggerSymbol(const CSymbol* symbol) { triggerSymbol_ = symbol; }  // null until the server has answered
  // `own`: the instrument of the order, with its latest price, where the first step begins.
  void StepTriggerPrice(bool up, const CSymbol* own, double latestPrice);

  QWidget* editorOf(PadField field) const;  // null for a field outside the panel
  QList<QWidget*> editors() const;          // in the order in which one reads them
  void readInto(OrderDraft& order) const;

 private:
  void makeTexts(FormTexts& texts, Kind kind);
  void layOutUpright(FormTexts& texts);
  void layOutLying();
  void OnConditionChanged();
  void OnTriggerTargetChanged();
  void OnSendTimeChanged();
  void showTarget();
  void showSendTime();
  TriggerTarget target() const;
  SendTime sendTime() const;

  const CSymbol* triggerSymbol_ = nullptr;
  bool hasInstrument_ = false;  // the order's own, not the one that triggers it
  bool todayOnly_ = false;      // if the order type wants it so

  TimeInForceFields* timeInForce_;
  QLabel* sendTimeLabel_;
  QComboBox* sendTime_;
  QLabel* timeLabel_;
  TimeEdit* time_;
  QLabel* targetLabel_;
  QComboBox* target_;
  QLabel* otherLabel_;
  CSymbolEdit* otherSymbol_;
  QComboBox* index_;
  QLabel* conditionLabel_;
  QComboBox* condition_;
  QLabel* priceLabel_;
  CFloatEdit* level_;
  QCheckBox* inAuction_;
  QCheckBox* updateBalances_;
};
