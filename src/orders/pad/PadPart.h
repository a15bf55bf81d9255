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
struct OrderFillRequest;

class PadPart : public QObject {
 public:
  explicit PadPart(COrderTicketView& pad) : pad_(pad) {}

  // The window
  virtual void opened() {}
  // After a change of language or hotkeys, and when all data have been loaded anew after a lost link.
  virtual void retext() {}
  virtual void givenUp() {}  // by "Clear", before cleared()
  virtual void cleared() {}  // the fields have been cleared
  virtual void targetChanged() {}
  // Asked before the pad closes. True: something would be lost, and the user wants to keep the pad.
  virtual bool keepsPadOpen() { return false; }

  // The fields
  virtual void exchangeChanged() {}
  virtual void codeTyped() {}  // another code, while the old instrument is still shown
  virtual void instrumentShown(const CSymbol&) {}
  virtual void instrumentGone() {}
  virtual void sideChanged() {}
  virtual void orderTypeChanged() {}
  virtual void numberChanged(PadField) {}
  virtual void quantityProposed(OrderSide) {}  // the largest one for that side has been filled in
  virtual void fieldLeft(PadField) {}
  virtual void fieldRefused(PadField) {}  // before the keyboard moves there
  virtual void orderHandedIn(const OrderFillRequest&) {}
  virtual void priceHandedIn() {}  // from another window, for the instrument in the pad

  // The server
  virtual void priceWanted(const InstrumentKey&) {}
  virtual void nominalArrived(double) {}
  virtual void balancesArrived(const CBalanceForNewOrder&) {}
  virtual void onReply(const CApiReplyData&) {}
  virtual void onPush(const CApiReplyData&) {}
  virtual void modelChanged(const ModelChanges&) {}  // see CProcessorView::OnModelChanged
  virtual void linkLost() {}

  // The order
  virtual void lookUpTyped() {}  // looks up a code that was just typed: its field has not been left yet
  virtual void addTo(OrderDraft&) {}
  virtual void submissionEnded() {}  // sent or not
  virtual void orderSent(const QString& /*request*/) {}
  virtual void orderInDoubt() {}  // its answer is overdue, and the user is told to look for the order
  // True: the part handles this answer, and the user hears nothing of it.
  virtual bool takeOrderAnswer(const CApiReplyData&) { return false; }

  // Called for every key before it is looked up as a hotkey. True: the part has handled it.
  virtual bool takeKey(const QKeyEvent&) { return false; }
  // True: the key types in the part's focused field, whatever is bound to it.
  virtual bool typesInPart(const QKeyEvent&) { return false; }
  // Runs an action whose words are too many to list, like those of price keys.
  virtual bool runWord(const QString& /*word*/) { return false; }

 protected:
  static int userLevel();
  static bool isFastTrader();
  static bool seesUsQuotesLate();

  COrderTicketView& pad_;
};
