// Opens the windows that the user has saved, as a session begins and when they load their layout again.
#pragma once

#include <QHash>
#include <QStringList>

#include <optional>

#include "shell/windows/WindowPlaces.h"

class CHalvexClientApp;
struct TradingRights;

class LayoutKeeper {
 public:
  explicit LayoutKeeper(CHalvexClientApp& app) : app_(app) {}

  // `again`: also when the windows have been opened before. Without it, a second call only renews their texts.
  // Waits while the server has not told in which zones the accounts trade: no window could open, and an empty desktop
  // would be saved in the place of the user's.
  void OnOpenLayout(bool again);
  bool isWaiting() const { return isWaiting_; }
  // A first layout in the place of the user's. The server learns of it only when they save it.
  void GetDefaultLayout();
  // That one again, to look at: the user's own comes back with loadSaved, until the new one has been saved.
  void loadDefault();
  void loadSaved();
  // Before the desktop is saved: after loadDefault, the server forgets all places and columns that it has.
  void replaceSaved();
  // Saved by the way, it would take the place of the user's own.
  bool isOnlyLookedAt() const { return trial_ && places_.isDefaultUntouched(); }
  // Of a window that closes: where it comes back. Goes to the server with the next save, but not from a default layout
  // that is only looked at.
  void note(const QString& setting, const QString& value);
  // The next session opens its own.
  void forget();
  // Until then the desktop is empty, and must not be saved in the place of the user's.
  bool isOpen() const { return m_bLayoutOpened; }

  // Whether it will open a page of the web.
  bool hasWebPage() const;
  // Windows of the saved layout that this version does not know, or that the accounts don't admit at the moment, by
  // their keys. They are saved with the others.
  const QStringList& keptKeys() const { return kept_; }

  WindowPlaces& places() { return places_; }

 private:
  void openWindows(const QStringList& keys, const TradingRights& rights);

  CHalvexClientApp& app_;
  bool m_bLayoutOpened = false;
  bool isWaiting_ = false;
  QStringList kept_;
  // While the default layout is looked at, and has not been saved.
  struct Trial {
    QHash<QString, QString> ownColumns, noted;
  };
  std::optional<Trial> trial_;
  WindowPlaces places_;
};
