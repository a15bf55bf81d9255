// The exchanges of the pad's zone. Clearing goes back to the main one; choosing another leaves nothing of the old.
#pragma once

#include "orders/pad/PadPart.h"

class ExchangeList : public PadPart {
 public:
  explicit ExchangeList(COrderTicketView& pad);

  QString chosen() const;
  void select(const QString& exchange);  // the first one when it is not there

 protected:
  virtual QStringList offered() const;
  virtual void OnExchangeSelected(bool isAnother);  // by the user

 private:
  void opened() override { FillExchangeCombo(); }
  void retext() override { FillExchangeCombo(); }
  void FillExchangeCombo();

  class Box;
  Box* const list_;
  QString selected_;
};
