// The keys of a pad. A few have a fixed meaning in its fields; every other one runs the action that the user has bound
// to it in the pad's zone, if the pad knows that word. It knows those of its parts, and those that lock, focus, step
// and clear the fields that it has.
#pragma once

#include <QHash>
#include <QSet>

#include <functional>

#include "orders/pad/PadPart.h"

// Where a pad departs from needsModifier(), by the codes of platform::keys.
struct KeyClasses {
  QList<int> alone;         // hotkeys by themselves, without their fixed meaning
  QList<int> withModifier;  // hotkeys only with Ctrl, Alt or Shift
  QList<int> never;         // by themselves
};

class PadKeys : public PadPart {
 public:
  explicit PadKeys(COrderTicketView& pad);

  void on(const char* word, std::function<void()> action);
  void once(const char* word, std::function<void()> action);  // not again while the key is held
  // False from the action: the key goes on to the field and the main window.
  void offer(const char* word, std::function<bool(bool isHeld)> action);
  // Once, and only while the pad offers that side; else the user is told why nothing happens.
  void onSide(const char* word, OrderSide side, std::function<void()> action);
  // Words that this pad leaves to others.
  void leave(const QList<const char*>& words);
  bool knows(const QString& word) const { return actions_.contains(word) && !left_.contains(word); }

  KeyClasses classes;
  QList<PadField> clearable{PadField::Symbol, PadField::Price, PadField::Quantity};  // by CLEARFIELD
  bool passesOtherSideOn = false;  // the keys of onSide(): another pad may want them

  bool wants(const QKeyEvent& key) const { return !boundWord(key).isEmpty(); }
  bool take(const QKeyEvent& key);
  bool isTyped(const QKeyEvent& key) const;  // text for a field, and nobody's hotkey
  // It types, steps, or runs any other action of the pad than placing the order.
  bool changesOrder(const QKeyEvent& key) const;
  bool beginsNext(const QKeyEvent& key) const;  // when an order has left
  // The user's last key or click was for a field here, and their hand has not rested since.
  bool isBeingTypedInto() const;
  void noteClick();
  bool hasJustTyped() const;  // so quickly that the same hand can't have clicked
  bool staysOnOrderButton();  // an arrow: false when the keyboard is elsewhere

 private:
  void addFieldWords();
  bool isHotkey(const QKeyEvent& key) const;
  bool stepsNumber(const QKeyEvent& key) const;
  QString boundWord(const QKeyEvent& key) const;
  bool takeBoundStep(const QKeyEvent& key);
  bool takeFixedKey(int code);
  void enter();
  void noteTyping();
  bool InvokeShortCutKey(const QKeyEvent& key);
  bool run(const QString& word, const QKeyEvent& key);
  void clearFocusedField();

  QHash<QString, std::function<bool(bool isHeld)>> actions_;
  QSet<QString> left_;
  int lastPress_ = -1;                   // a key that went into a field, or on to the next one, or a click there
  std::chrono::milliseconds typedAt_{};  // by such a key
};
