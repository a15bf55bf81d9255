// The price and the quantity of an order in the grey-market mart, with Buy, Sell and Clear.
//
// A locked field can't be edited. A kept one, whose label is bold, can; both survive every clearing.
#pragma once

#include <QWidget>

#include "model/requests/OrderSide.h"
#include "platform/windows/KeyTaker.h"

class CColorButton;
class CSymbol;
class FormTexts;
class LockBox;
class QGridLayout;
class QLabel;
class StepField;

class MartOrderBox : public QWidget, public platform::KeyTaker {
  Q_OBJECT
 public:
  // `symbol` returns the instrument whose ticks and lots the steps take, or null.
  MartOrderBox(FormTexts& texts, std::function<const CSymbol*()> symbol);

  QList<const QWidget*> mainFields() const;
  double price() const;
  double quantity() const;
  // Fills the field and focuses it. Does nothing while the field is locked.
  void SetPrice(double price) { enter(price_, price); }
  void setQuantity(double quantity) { enter(quantity_, quantity); }
  void refusePrice();
  void refuseQuantity();
  void clear();
  // Shows on the side's button that an order is on its way.
  void showSending(OrderSide side, bool isSending);

  bool takeKey(const QKeyEvent& key) override;

 signals:
  void submitted(OrderSide side);

 protected:
  bool eventFilter(QObject* watched, QEvent* event) override;

 private:
  struct Field {
    QLabel* label = nullptr;
    StepField* number = nullptr;
    LockBox* lock = nullptr;
    bool isKept = false;
  };
  void addField(FormTexts& texts, Field& field, int labelId, int lockTipId, StepField* number);
  QLayout* buildButtons(FormTexts& texts);
  void submit(OrderSide side);
  void showCaption(OrderSide side);
  static void enter(const Field& field, double value);
  static void keep(Field& field, bool isKept);

  QGridLayout* grid_;
  Field price_, quantity_;
  struct {
    CColorButton* button = nullptr;
    bool isSending = false;
  } sides_[2];
  bool isSubmitting_ = false;
};
