// What the user has chosen on the preferences page.
#pragma once

#include <QString>

struct SoundChoice {
  enum Kind { Silent = 0, BuiltIn = 1, File = 2 };
  int kind = Silent;
  QString builtIn;  // the sound's name; only the fill sound has several
  QString file;
};

// The events that the server sends the user e-mails about.
struct AccountNotices {
  bool clientOrdersByMail = false;
  bool systemLogonByMail = false;
  bool filled = false;
  bool rejected = false;
  bool cancelled = false;
  bool modifyRejected = false;
  friend bool operator==(const AccountNotices&, const AccountNotices&) = default;
};

struct OptionValues {
  // Ask before an order is placed, cancelled or released
  bool confirmPlace = true;
  bool confirmCancel = true;
  bool confirmRelease = true;

  bool importantNotices = false;
  bool openAlertReport = false;  // when a price alert triggers

  SoundChoice fillSound;
  SoundChoice queuedSound;
  SoundChoice alertSound;
  SoundChoice priceAlertSound;

  QString miniQuoteHost;
  QString miniQuotePort;

  // The field that an order pad goes to, and the price that it proposes
  QString focus;
  QString focusMaxBuySell;
  QString priceSelect;

  int inactiveTimeout = 240;  // minutes; 0 for never

  // The server's own note that the user has chosen not to see the notice of a holiday again. No window reads it.
  QString calendarSkipHk;
  QString calendarSkipGlobal;

  // Each is named after its setting: unlockQtySellHold is kept as HV_OPT_UNLOCKQTY_SELLHOLD.
  bool unlockQtySellHold = false;
  bool openSellInputSellHold = false;
  bool allowIncQty = false;
  bool popAlertOrder = false;
  bool unlockQtyMaxBuySell = false;
  bool noAutoSortOrderBook = false;
  bool combineLargeOrder = false;
  bool keepQtyChangeSymbol = false;
  bool noMouseScrollPriceQty = false;
  bool noHotPickReceive = false;
  bool aaStockBigQuoteOutside = false;
  bool megaDisableOrderFillPrice = false;
  bool noAdsPop = false;
  bool noRealtimeQuotePop = false;
  bool noRemindExtraCredit = false;
  bool dblClickDblOrder = false;
  bool autoCorrectLotSize = false;
  bool ordBookNewOrderHighlight = false;
  bool ordBookHideFillSummary = false;

  // These are kept with the account on screen, not as settings.
  AccountNotices notices;
  int noticeLanguage = -1;  // 0 to 2, as the program's languages; -1 when none is chosen
  // A quantity above the most that can be bought or sold is reduced to the most.
  bool convertToMaxBuy = false;
  bool convertToMaxSell = false;
};
