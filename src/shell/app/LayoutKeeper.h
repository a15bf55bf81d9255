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

  // `again` also reopens windows that are open; without it, a second call only renews their texts. Waits until the
  // server has told in which zones the accounts trade: before that no window could open, and an empty desktop would be
  // saved in place of the user's.
  void OnOpenLayout(bool again);
  bool isWaiting() const { return isWaiting_; }
  // Puts the default layout in place of the user's. The server gets it only when the user saves it.
  void GetDefaultLayout();
  // Puts the default layout on trial: `loadSaved` brings the user's own back, unless the new one has been saved.
  void loadDefault();
  void loadSaved();
  // Called before the desktop is saved: after `loadDefault`, the server first deletes all its places and columns.
  void replaceSaved();
  // While this is true, logging out proposes to keep the user's own layout.
  bool isUnchangedTrial() const { return trial_ && places_.isDefaultUntouched(); }
  // Notes the place of a window that closes. It goes to the server with the next save; from a trial, only if that is
  // saved.
  void note(const QString& setting, const QString& value);
  // Called at the end of a session: the next one opens its own layout.
  void forget();
  // False while the desktop is still empty: it must not be saved in place of the user's.
  bool isOpen() const { return m_bLayoutOpened; }

  // Whether the layout contains a web page.
  bool hasWebPage() const;
  // The keys of saved windows that this version does not know, or that the accounts don't admit at the moment. They are
  // saved again with the others.
  const QStringList& keptKeys() const { return kept_; }

  WindowPlaces& places() { return places_; }

 private:
  void openWindows(const QStringList& keys, const TradingRights& rights);

  CHalvexClientApp& app_;
  bool m_bLayoutOpened = false;
  bool isWaiting_ = false;
  QStringList kept_;
  // Set while the default layout is on trial.
  struct Trial {
    QHash<QString, QString> ownColumns, noted;
  };
  std::optional<Trial> trial_;
  WindowPlaces places_;
};
