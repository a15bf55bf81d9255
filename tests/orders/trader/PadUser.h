// What somebody does to fill in an order pad, whichever it is: they find a field by keys or mouse, and type over it.
#pragma once

#include "monkey/Dice.h"
#include "orders/trader/TraderHands.h"
#include "orders/trader/Wish.h"
#include "support/PadControls.h"

QString inDigits(double number);  // as they type it

class PadUser : public TraderHands {
 protected:
  PadUser(const QString& logonId, int seed) : TraderHands(logonId), dice(quint32(seed)) {
    chance = [this](int limit) { return dice.below(limit); };
  }

  // The one in front; an order from elsewhere may have brought forward another.
  void lookAtPad();
  bool has(PadField field) const { return pad->view.editorOf(field) != nullptr; }
  bool knows(const char* word) const { return pad->view.keys().knows(QLatin1String(word)); }
  WindowKind kind() const { return pad->view.GetParentFrame()->row().kind; }
  Zone zone() const { return pad->view.zone(); }

  void goTo(QWidget& field, int key = 0);
  void typeInto(PadField field, double number, int key = 0);
  void choose(QComboBox& list, int entry);
  void chooseExchange(const Wish& wanted);
  void chooseSide(const Wish& wanted);
  void typeCode(const Wish& wanted);
  void typePrice(const Wish& wanted) { typeInto(PadField::Price, wanted.price, Qt::Key_F11); }
  void typeQuantity(const Wish& wanted);
  // False when the pad doesn't offer it for this order.
  bool takeType(const QString& code);

  // What else this pad wants to know, or offers, is decided here, and filled in there.
  void wantMore(Wish& wanted, const Instrument& share);
  void enterMore(const Wish& wanted);

  Dice dice;
  std::optional<PadControls> pad;

 private:
  void selectAll(const QWidget& field);
  void openConditions();
};
