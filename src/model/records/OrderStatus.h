// What an order's status code stands for: its text, colour and icon, and what may be done with the order.
#pragma once

#include <QString>

#include <array>

// How lists paint the status of an order.
struct OrderStatusDisplay {
  int StatusTextId = 0;
  quint32 StatusBackColor = 0;  // 0xRRGGBB, as QColor takes it
  int StatusIconIndex = 0;      // in `kOrderStatusIcons`
  bool StatusIsGroupSummary = false;
};

QString FormatStatusText(const OrderStatusDisplay& display);

// The icons by their resource numbers; 32515 is the system's exclamation mark.
inline constexpr std::array kOrderStatusIcons = {388, 386, 387, 390, 391, 392, 393, 415,   405, 406, 407,
                                                 417, 394, 395, 396, 408, 409, 410, 459,   400, 401, 414,
                                                 402, 403, 404, 416, 398, 397, 385, 32515, 418, 419, 413};

// The groups of statuses in the order book's filter, in the order of its check boxes and its setting.
enum class OrderStatusFamily {
  Held,
  New,
  Queued,
  Rejected,
  Cancelled,
  Deleted,
  Waiting,
  PartlyDone,
  Done,
  NextOpen,
  None
};
using OrderStatusFilter = std::array<bool, size_t(OrderStatusFamily::None)>;

int IconIndexOf(int resource);

struct OrderStatusInfo {
  enum Action { Release = 1, Cancel = 2, Modify = 4, Hide = 8, AddAlgo = 16 };
  enum Pending { Nothing, Modifying, Cancelling };
  // Whether the colour turns teal by a flag in the order's `StatusFlag`: a "Q" at position 48, or a "Y" at position 6
  enum Shade { Plain, Queue48, Wait6 };

  int code;
  int textId;
  quint32 colour;
  Shade shade;
  int icon;
  int actions;
  Pending pending;
};

// An unknown code gives the row for "unknown".
const OrderStatusInfo& orderStatusInfo(int code);
// None for unknown codes. A next-open order is Held here: only a flag of the order tells the two apart.
OrderStatusFamily orderStatusFamily(int code);
