// The exchanges of the pad's zone. Clearing goes back to the main one; choosing another leaves nothing of the old.
#pragma once

#include "orders/pad/PadPart.h"

class ExchangeList : public PadPart {
 public:
  explicit ExchangeList(COrderTicketView& pad);

  QString chosen() const;
  void select(const QString& exchange);  // the first one when it is not there
  // Codes of Hong Kong have five digits. One of six is meant at the exchange of the mainland that stood here last: each
  // order clears it away. After one that has brought the pad there, a shorter code brings it back.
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
  bool hasFollowed_ = false;  // a code, and not the user's choice of an exchange
};
