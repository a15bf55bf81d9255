// The controls of the AI order form, laid out: the trigger at the left, the order that it places at the right. They are
// read and written as one record; CAIOrdersInput handles their events.
#pragma once

#include <QCheckBox>
#include <QComboBox>
#include <QLabel>

#include <array>
#include <optional>

#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "controls/edit/SteppedNumber.h"
#include "model/records/AIOrderRecord.h"
#include "model/requests/OrderSide.h"

class FormTexts;
class QGridLayout;

class AIOrderFields {
 public:
  AIOrderFields(QWidget& form, FormTexts& texts);

  // The record that the fields show, without the account. Conditions that are not ticked have the value 0.
  AIOrderRecord read() const;
  void write(const AIOrderRecord& order);

  std::optional<OrderSide> side() const;
  void setSide(OrderSide side);
  void FillOrderTypes();
  bool isQuantity(const QWidget* edit) const;

  struct Instrument {
    CSymbolEdit* code;
    QLabel* name;
  };
  // A condition on the best queues. A side without a field keeps the value of the order that was copied.
  struct Condition {
    int caption;
    int decimals;
    double AIOrderRecord::*bidValue;
    double AIOrderRecord::*askValue;
    bool hasAskField;
    QCheckBox* isUsed = nullptr;
    CFloatEdit *bid = nullptr, *ask = nullptr;
  };

  Instrument trigger, action;
  CFloatEdit *bid, *ask;
  std::array<StepButton*, 2> stepAll, stepTrigger;  // down, up
  QComboBox* sideBox;
  SteppedNumber price, quantity;
  QComboBox* orderType;
  QCheckBox* runNow;
  CButtonToolTip *confirm, *clear, *target;
  QLabel* notice;

 private:
  QLabel* label(int caption, QWidget* field);
  QGridLayout* layOutTrigger();
  QGridLayout* layOutAction();
  void orderTabs();

  QWidget& form_;
  FormTexts& texts_;
  std::array<Condition, 4> conditions_;
  AIOrderRecord copied_;  // keeps the values that have no field
};
