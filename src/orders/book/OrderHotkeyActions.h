// What the order books do for hotkeys that are pressed elsewhere.
#pragma once

#include "shell/windows/OrderBookActions.h"

class OrderHotkeyActions : public OrderBookActions {
 public:
  void change(Change change, COrders& order) override;
  void invokeShortCutKey(const QString& word) override;
};
