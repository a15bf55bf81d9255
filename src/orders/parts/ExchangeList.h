// The exchanges of the pad's zone. Clearing goes back to the main one; choosing another leaves nothing of the old.
#pragma once

#include "orders/pad/PadPart.h"

class ExchangeList : public PadPart {
 public:
  explicit ExchangeList(COrderTicketView& pad);

  QString chosen() const;
  void select(const QString& exchange);  // the first one when it is not there
  // Codes of Hong Kong have five digits. One of six is meant at the exchange of the mainland that stood here last: each
  // order clears it away. A shorter code brings the pad back, unless the user has chosen that exchange themselves.
  void follow(const QString& code);

 protected:
  virtual QStringList offered() const;
  virtual void OnExchangeSelected(bool isAnother);  // by the user

 private:
  void opened() override { FillExchangeCombo(); }
  void retext() override { FillExchangeCombo(); }
  void FillExchangeCombo();

  class Box;
  Box* const list_;
  QString selected_, mainland_;
  bool isUsersChoice_ = false;  // and not that of a code or a clicked price
};
