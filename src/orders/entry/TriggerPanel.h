// When an order is sent, how long it stands, and which price triggers it.
#pragma once

#include <QCheckBox>

#include "orders/entry/TicketField.h"
#include "orders/entry/TimeInForceFields.h"
#include "orders/ticket/OrderDraft.h"

class CSymbolEdit;

class TriggerPanel : public QWidget {
  Q_OBJECT
 public:
  // The full panel stands upright and also knows other instruments, indices and a time of day. The short one lies.
  enum Kind { Full, Short };
  TriggerPanel(Kind kind, FormTexts& texts, QWidget* parent);

  const SteppedNumber price;

  void reset();  // to an order that is sent at once
  // An instrument has been chosen, with what its exchange allows.
  void showInstrument(const CSymbol& symbol);
  void showOrderType(const QString& code, bool takesPrice);
  void FillSendTimeCombo(const QString& exchange);

  void setTriggerCode(const QString& code);
  void setTriggerSymbol(const CSymbol* symbol) { triggerSymbol_ = symbol; }  // null until the server has answered
  void StepTriggerPrice(bool up, const CSymbol* own);                        // `own`: the instrument of the order

  QWidget* editorOf(PadField field) const;  // null for the fields of others
  QList<QWidget*> editors() const;          // as the eye goes through them
  void readInto(OrderDraft& order) const;

 signals:
  void triggerSymbolLeft(const QString& text);

 protected:
  bool eventFilter(QObject* watched, QEvent* event) override;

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
  bool todayOnly_ = false;  // as the order type wants it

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
