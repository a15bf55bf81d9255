// What the user has typed for the pad while a dialog took the keys, or where no field takes them. What the pad proposes
// still stands there then, and must not leave in place of the order that was meant.
#pragma once

#include <QSet>

#include <optional>

#include "orders/pad/PadPart.h"

class MissedKeys : public PadPart {
 public:
  using PadPart::PadPart;

  bool note(const QKeyEvent& key);  // whether it matters
  void noteAstray();                // what changes the order has not arrived
  void actionRepeated(const QString& word);
  void noteLostDigit(bool isArrow);  // of the keypad: arrows alone may be meant as such
  void noteLetter();                 // at a number: two of them are a code
  bool hasAny() const { return missed_.has_value(); }
  // Before an order on the user's word. True: something is missing in it, and they have been told to look; once.
  bool stopOrder();
  bool mayCodeBeNumber() const;  // typed since they were told

 private:
  void opened() override { noticedUntil_ = platform::steadyNow(); }
  void nextBegun() override;
  void clearedByUser() override { missed_.reset(), toldAt_.reset(); }
  void orderHandedIn(const OrderFillRequest&) override;
  void orderSent(const QString&) override;
  bool holdsNewOrder() const;
  bool isFigureMissing();
  bool isRetyped(PadField number, std::chrono::milliseconds then) const;
  bool isFirstRetyped() const;

  struct Missed {
    std::chrono::milliseconds at{};  // the last one
    QSet<QString> actions;           // the words of the keys
    bool isTyped = false;            // else there are only those
    bool price = false;
    bool more = false;  // than the price and the quantity
    int fieldsLeft = 0;
    // What was typed first, when the pad has not been touched since the last order: it may be the next one's code,
    // wherever the keyboard stood.
    std::optional<QString> first;
  };
  std::optional<Missed> missed_;
  std::chrono::milliseconds begunAt_{}, noticedUntil_{};  // what was lost before then was for something else
  std::optional<std::chrono::milliseconds> toldAt_;       // that the last order was not sent
  std::chrono::milliseconds letterAt_{}, sentAt_{};
  std::chrono::milliseconds orderedAt_{};  // sent or refused
  std::chrono::milliseconds wentOnAt_{};   // to another field, or to the next order
};
