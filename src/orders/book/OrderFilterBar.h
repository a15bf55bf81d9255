// The fields that filter an order list: one condition on exchange, symbol or side, and one on price or quantity.
#pragma once

#include <QWidget>

#include "model/Zone.h"
#include "orders/book/OrderFilter.h"

class CFloatEdit;
class COrderBookButton;
class CSymbolEdit;
class FormTexts;
class QComboBox;

class OrderFilterBar : public QObject {
  Q_OBJECT
 public:
  OrderFilterBar(Zone zone, FormTexts& texts, QWidget* parent);

  const OrderFilter& filter() const { return filter_; }

  // The two halves stand side by side, or below each other where there is no room.
  QWidget* subjectHalf() const { return subjectHalf_; }
  QWidget* figureHalf() const { return figureHalf_; }

 signals:
  void changed();
  void cleared();  // by the Clear button, which is hidden then

 private:
  void retranslate();
  void nameFields();
  void subjectChosen();
  void figureChosen();
  void clear();
  void ApplyFilter();

  const Zone zone_;
  OrderFilter filter_;

  QWidget* subjectHalf_;
  QWidget* figureHalf_;
  QComboBox* subject_;
  QComboBox* isOther_;
  CSymbolEdit* symbol_;
  QComboBox* side_;
  QComboBox* exchange_;
  QComboBox* figure_;
  QComboBox* comparison_;
  CFloatEdit* value_;
  COrderBookButton* clear_;
};
