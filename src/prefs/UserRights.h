// The facts about a user that decide which options and hotkeys they are offered.
#pragma once

#include <QString>

struct UserRights {
  int level = 0;  // 0 to 2
  bool bothZones = false;
  bool mayIncreaseQuantity = false;  // of an order that is in the market: the server's rule for all its users
  bool isStaff = false;
  bool hasEmailAddress = true;
  QString quoteProvider;  // of a subscription to real-time quotes that runs today; else empty

  bool isExpert() const { return level == 2; }

  // Of the user who is logged on.
  static UserRights read();
};
