// Opens the windows that the user has saved, as a session begins and when he loads his layout again.
#pragma once

#include <QStringList>

class CHalvexClientApp;

class LayoutKeeper {
 public:
  explicit LayoutKeeper(CHalvexClientApp& app) : app_(app) {}

  // `again`: also when the windows have been opened before. Without it, a second call only renews their texts.
  void OnOpenLayout(bool again);
  // A first layout in the place of the user's. The server learns of it only when he saves it.
  void GetDefaultLayout();
  // The next session opens its own.
  void forget() { isOpen_ = false; }

  // Whether it will open a page of the web.
  bool hasWebPage() const;
  // Windows of the saved layout that this version can't open, by their keys. They are saved with the others.
  const QStringList& keptKeys() const { return kept_; }

 private:
  void openWindows(const QStringList& keys);
  void restoreTargets();

  CHalvexClientApp& app_;
  bool isOpen_ = false;
  bool isUsable_[2] = {false, false};  // Hong Kong, global
  QStringList kept_;
};
