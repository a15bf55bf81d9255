// One piece of an order pad: a field, a button, a figure, or a way of behaving. It makes its controls, registers its
// fields and key words, and hears what happens in the pad, in the order in which the parts were added.
//
// A constructor may use the pad's fields and keys; other parts, and the frame, are there from opened() on.
#pragma once

#include <QObject>

#include "orders/ticket/OrderDraft.h"

class CBalanceForNewOrder;
class COrderTicketView;
class QKeyEvent;
struct CApiReplyData;
struct InstrumentKey;
struct ModelChanges;
struct OptionValues;
struct OrderFillRequest;

class PadPart : public QObject {
 public:
  explicit PadPart(COrderTicketView& pad) : pad_(pad) {}

  // The window
  virtual void opened() {}
  // Another language, other hotkeys, or all data have been loaded anew after a lost link.
  virtual void retext() {}
  virtual void cleared() {}        // after the fields
  virtual void clearedByUser() {}  // after that, unless an accepted order has done it
  virtual void targetChanged() {}
  // The pad is about to close. True: something would be lost, and the user wants it to stay.
  virtual bool keepsPadOpen() { return false; }

  // The fields
  virtual void exchangeChanged() {}
  virtual void codeTyped() {}  // another instrument's, while the old one is still shown
  virtual void instrumentShown(const CSymbol&) {}
  virtual void instrumentGone() {}
  virtual void sideChanged() {}
  virtual void orderTypeChanged() {}
  virtual void numberChanged(PadField) {}
  virtual void quantityProposed(OrderSide) {}  // the most that can be bought, or sold
  virtual void fieldLeft(PadField) {}
  virtual void fieldRefused(PadField) {}  // the user is about to be taken there
  virtual void orderHandedIn(const OrderFillRequest&) {}
  virtual void priceHandedIn() {}  // alone, for the instrument that stands in the pad

  // The server
  virtual void priceWanted(const InstrumentKey&) {}
  virtual void nominalArrived(double) {}
  virtual void balancesArrived(const CBalanceForNewOrder&) {}
  virtual void onReply(const CApiReplyData&) {}
  virtual void onPush(const CApiReplyData&) {}
  virtual void modelChanged(const ModelChanges&) {}  // see CProcessorView::OnModelChanged
  virtual void linkLost() {}

  // The order
  virtual void orderBegun() {}  // its fields are about to be read: what was just typed has not been left yet
  virtual void addTo(OrderDraft&) {}
  virtual void submissionEnded() {}  // sent or not
  virtual void orderSent(const QString& /*request*/) {}
  virtual void orderInDoubt() {}  // its answer has not come, and the user is told to look for it
  // True: the part deals with this answer to an order, and the user is told nothing. `isInPad`: it is still that order
  // which stands there, and not the next one.
  virtual bool takeOrderAnswer(const CApiReplyData&, bool /*isInPad*/) { return false; }

  // Keys, before they are looked up as hotkeys. True: taken.
  virtual bool takeKey(const QKeyEvent&) { return false; }
  // True: it is text for the part's focused field, whatever is bound to it.
  virtual bool isTyping(const QKeyEvent&) { return false; }
  // For words that can't be listed one by one. A key that is held must place no order.
  virtual bool runWord(const QString& /*word*/, bool /*isHeld*/) { return false; }

 protected:
  static const OptionValues& options();
  static int userLevel();
  static bool isFastTrader();
  static bool seesUsQuotesLate();

  COrderTicketView& pad_;
};
