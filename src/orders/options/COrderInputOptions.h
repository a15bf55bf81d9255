// The wide options pad: the side is chosen in a list, and a row that folds away says how long the order stands.
#pragma once

#include "orders/pad/COrderTicketView.h"

class COrderInputOptions : public COrderTicketView {
 public:
  COrderInputOptions();

  bool takeKey(const QKeyEvent& key) override;

 protected:
  bool eventFilter(QObject* watched, QEvent* event) override;

 private:
  void layOut();
  void OnSend();
};
