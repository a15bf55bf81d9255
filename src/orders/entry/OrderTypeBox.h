// The order types of an exchange that a pad offers.
#pragma once

#include <QComboBox>

class COrderType;

// In the user's words; an unknown code is its own name.
QString orderTypeName(const QString& code);

class OrderTypeBox : public QComboBox {
 public:
  // Only these codes; a pad lists what it can send.
  OrderTypeBox(QStringList codes, QWidget* parent);

  // Chooses the limit order, or the first there is.
  void fill(const QString& exchange);
  void retext();
  void choose(const QString& code);  // the first one when it is not there
  const COrderType* chosen() const;  // null while the exchange has none
  QString code() const;              // of the chosen one
  const QString& exchange() const { return exchange_; }
  bool takesPrice() const;

 private:
  QStringList codes_;
  QString exchange_;
};
