// The controls of the AI order form, laid out: the trigger at the left, the order that it places at the right. They can
// be read and written as one record; what they set off is the form's business.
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

  // Values of conditions that are not ticked read as nothing. The account is left out.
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
  // A condition on the best queues. Where a side has no field, it keeps the value of the order that was copied.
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
  AIOrderRecord copied_;  // for what has no field
};
