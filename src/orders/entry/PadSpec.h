// What one order pad of Hong Kong is made of.
#pragma once

#include <QStringList>

#include "orders/ticket/ReferenceBand.h"
#include "orders/ticket/Submission.h"

struct PadSpec {
  int title;  // text of its caption
  const SubmitRules* rules;
  BandRule band;
  int symbolLength = 6;
  bool hasExchanges = false;         // else it trades in Hong Kong
  bool choosesSide = false;          // in a list, with one order button; else there are two buttons
  QStringList orderTypes;            // none: limit orders only
  bool tellsOddLotPrice = false;     // an odd lot priced too far away gets an alert of its own
  bool clearsPriceToo = false;       // when a key sells a holding that isn't there
  bool correctsLots = false;         // when the quantity is left, for users who want that
  bool takesOrders = true;           // from other windows
  bool marksKept = true;             // a double click on a label keeps its field after an order
  bool alwaysProposesPrice = false;  // also to fast traders
  bool narrowsToSide = false;        // a price key or an order from outside leaves one of the two buttons
  bool enterPlacesOrder = false;     // on the order button, once the side is settled
  bool bracketsKeys = false;         // on its buttons: "(F5)"
  QStringList unknownWords;          // key actions of the pads that this one leaves to others
};
