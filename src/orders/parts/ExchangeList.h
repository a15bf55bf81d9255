// The list in which the exchange of an order is chosen. Clearing the pad goes back to the main exchange of its zone.
// When the user chooses another exchange, nothing of the old order stays.
#pragma once

#include <QComboBox>

#include "orders/pad/PadPart.h"

class ExchangeList : public PadPart {
 public:
  explicit ExchangeList(COrderTicketView& pad);

  QString chosen() const;
  void select(const QString& exchange);  // or the first one, if it is not in the list
  // Turns to the exchange that a typed code belongs to. One of six digits belongs to the mainland: to the exchange that
  // stood here last, before an order cleared it away. A shorter code belongs to Hong Kong, and turns the pad back
  // unless the user has chosen the mainland in this list.
  void follow(const QString& code);

 protected:
  virtual QStringList offered() const;
  virtual void OnExchangeSelected(bool isAnother);  // after a choice by the user

 private:
  void opened() override { FillExchangeCombo(); }
  void retext() override { FillExchangeCombo(); }
  bool eventFilter(QObject* list, QEvent* event) override;
  void FillExchangeCombo();

  QComboBox* const list_;
  QString selected_, mainland_;
  bool isUsersChoice_ = false;  // else a code or a clicked price has chosen it
  int keyPress_ = -1;           // the count of presses at the last key in the closed list
};
