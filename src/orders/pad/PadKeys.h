// The keys of a pad. A few have a fixed meaning in its fields; every other one runs the action that the user has bound
// to it in the pad's zone. A pad has the actions of its parts, and those that lock, focus, step and clear its fields.
#pragma once

#include <QHash>
#include <QSet>

#include <functional>

#include "orders/pad/PadPart.h"

// The keys for which a pad departs from needsModifier(), by their codes in platform::keys.
struct KeyClasses {
  QList<int> alone;         // hotkeys by themselves, without their fixed meaning
  QList<int> withModifier;  // hotkeys only with Ctrl, Alt or Shift
  QList<int> never;         // the same, also for keys that are in `alone`
};

class PadKeys : public PadPart {
 public:
  explicit PadKeys(COrderTicketView& pad);

  void on(const char* word, std::function<void()> action);
  // When the action returns false, the key goes on to the field and the main window.
  void offer(const char* word, std::function<bool()> action);
  // Like on(), for an order of that side. When the pad is on the other side, the user is told so, and how to turn it.
  void onSide(const char* word, OrderSide side, std::function<void()> action);
  // Says that the pad is on the other side, and how to turn it. An Enter right after that does nothing (see enter()).
  void refuseSide();
  // Actions that the pad leaves to other windows, though its parts have them.
  void leave(const QList<const char*>& words);
  bool knows(const QString& word) const { return actions_.contains(word) && !left_.contains(word); }

  KeyClasses classes;
  QList<PadField> clearable{PadField::Symbol, PadField::Price, PadField::Quantity};  // by CLEARFIELD
  bool passesOtherSideOn = false;  // lets another pad have the keys of the side that this one is not on

  bool wants(const QKeyEvent& key) const { return !boundWord(key).isEmpty(); }
  bool take(const QKeyEvent& key);
  bool repeats(const QKeyEvent& key) const;       // it steps a number, and goes on while it is held
  bool typesInField(const QKeyEvent& key) const;  // the key is no hotkey in the focused field
  // True when the key types, steps, or runs any action of the pad other than placing the order.
  bool changesOrder(const QKeyEvent& key) const;
  // True for keys that begin the next order. Not for Clear and Enter: they may still be for the last one (see enter()).
  bool beginsNext(const QKeyEvent& key) const;
  // The user's last key or click was for a field here, and their hand has not rested since.
  bool isBeingFilled() const;
  void notePress();
  bool isOnOrderButton() const;  // where an arrow key does nothing

 private:
  void addFieldWords();
  bool isHotkey(const QKeyEvent& key) const;
  bool stepsNumber(const QKeyEvent& key) const;
  QString boundWord(const QKeyEvent& key) const;
  QString actionOf(const QKeyEvent& key) const;  // also of a key that steps numbers unless it is bound
  // The rules by which the pad takes a key, see kRules. Each is false for a key that it leaves to the next.
  struct Rule;
  static const Rule kRules[];
  bool takeByPart(const QKeyEvent& key);
  bool InvokeShortCutKey(const QKeyEvent& key);
  bool takeBoundStep(const QKeyEvent& key);
  bool takeFixedKey(const QKeyEvent& key);

  void enter();
  bool run(const QString& word, const QKeyEvent& key);
  void clearFocusedField();

  QHash<QString, std::function<bool()>> actions_;
  QSet<QString> left_;
  int lastPress_ = -1;       // the count of presses when a field here last got a key or click
  int otherSidePress_ = -2;  // and at the last key for an order on the side that the pad is not on
};
