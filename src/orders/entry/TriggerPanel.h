// When an order is sent, how long it stands, and which price triggers it.
#pragma once

#include <QCheckBox>
#include <QTimeEdit>

#include "orders/entry/TimeInForceFields.h"
#include "orders/ticket/OrderDraft.h"

class CFloatEdit;
class CSymbolEdit;
class QHBoxLayout;
class StepButton;

class TriggerPanel : public QWidget {
  Q_OBJECT
 public:
  // The full panel stands upright and also knows other instruments, indices and a time of day. The short one lies.
  enum Kind { Full, Short };
  TriggerPanel(Kind kind, FormTexts& texts, QWidget* parent);

  TimeInForceFields* timeInForce;

  void reset();  // to an order that is sent at once
  // An instrument has been chosen, with what its exchange allows.
  void showInstrument(const CSymbol& symbol);
  void showExchange(const QString& exchange);
  void showOrderType(const QString& code, bool takesPrice);

  // `symbol` is null until the server has answered.
  void setTriggerSymbol(const QString& code, const CSymbol* symbol);
  void focus(PadField field, bool select);
  void setTriggerPrice(double price);
  bool isPriceFocused() const;
  void stepPrice(bool up, const CSymbol* own);  // `own`: the instrument of the order

  void readInto(OrderDraft& order) const;

 signals:
  void triggerSymbolEntered(const QString& code);
  void stepped(bool up);

 private:
  void makeTexts(FormTexts& texts);
  void layOutUpright(FormTexts& texts);
  void layOutLying();
  QHBoxLayout* priceRow();
  void showCondition();
  void showTarget();
  void showSendTime();
  TriggerTarget target() const;
  SendTime sendTime() const;

  Kind kind_;
  const CSymbol* triggerSymbol_ = nullptr;
  QString exchange_;
  bool todayOnly_ = false;  // as the order type wants it

  QLabel* sendTimeLabel_;
  QComboBox* sendTime_;
  QLabel* targetLabel_;
  QComboBox* target_;
  QLabel* otherLabel_;
  CSymbolEdit* otherSymbol_;
  QComboBox* index_;
  QLabel* conditionLabel_;
  QComboBox* condition_;
  QLabel* priceLabel_;
  StepButton* down_;
  CFloatEdit* price_;
  CFloatEdit* level_;
  StepButton* up_;
  QLabel* timeLabel_;
  QTimeEdit* time_;
  QCheckBox* inAuction_;
  QCheckBox* updateBalances_;
};
