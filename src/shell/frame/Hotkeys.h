// The user's hotkeys for windows, orders and market prices. Each key is looked up when it is pressed, so that a changed
// one works at once. Keys bound to what order pads and books do themselves are left to these.
//
// A command has the word of its hotkey in its row. Other actions are added by the classes that run them:
//
//   app.m_hotkeys.add("CANCELLASTORDER", [this] { cancel(lastOrder(&COrders::CanCancel)); });
#pragma once

#include <QKeyEvent>

#include <functional>
#include <vector>

class Hotkeys {
 public:
  using Action = std::function<void()>;
  // Returns the action of a word; empty when the key is for others.
  using Reader = std::function<Action(const QString& word)>;

  Hotkeys();  // with those of the main window

  void add(const char* word, Action run) { add(word, {}, std::move(run)); }
  void add(const char* word, std::function<bool()> isOursNow, Action run);
  // For words that are put together from parts.
  void addMany(Reader read) { readers_.push_back(std::move(read)); }

  bool IsHotkey(const QKeyEvent& key) const { return bool(actionOf(key)); }
  // True when the key was a hotkey.
  bool DispatchHotkey(const QKeyEvent& key) const;

 private:
  Action actionOf(const QKeyEvent& key) const;

  std::vector<Reader> readers_;
};
