// The user's options and hotkeys, as their settings on the server hold them.
#pragma once

#include <functional>
#include <memory>

#include "model/Zone.h"
#include "model/options/KeyBindings.h"

class CAccountType;
class CMainStorage;
struct OptionValues;  // in OptionValues.h, for whoever reads one

class COption {
 public:
  explicit COption(CMainStorage& model);
  ~COption();

  const OptionValues& current() const { return *current_; }
  // What the preferences page changes before it saves. The same as `current` until then.
  OptionValues& edited() { return *edited_; }

  void LoadFromSettings();
  // The notices and conversions of the account on screen: for the page, each time it opens.
  void LoadFromAccount();
  // Sends what has changed; `edited` holds from now on. What the server refuses is taken back: the user is told, and
  // `whenRefused` runs.
  void Save(const std::function<void()>& whenRefused = {});

  void SetStatusFlag(bool openAlertReport);
  void SetNoRemindExtraCredit(bool off);

  // Hotkeys. The texts stand in the order of their groups: windows, order entry and order book in both zones, then
  // buy, sell and sell holding in Hong Kong's.
  QStringList hkKeystrokes() const;
  QStringList globalKeystrokes() const;
  void SaveHkKeystrokes(const QStringList& texts, const std::function<void()>& whenRefused = {});
  void SaveGlobalKeystrokes(const QStringList& texts, const std::function<void()>& whenRefused = {});

  // The action that a key runs in a zone, and the key of an action. Empty when none is bound.
  QString LookupKeyAction(const QString& zone, const QString& key) const;
  QString GetActionKeyText(const QString& zone, const QString& action) const;

  void PlayFexSound() const;
  void PlayQueueSound() const;
  void PlayAlertSound() const;
  void PlayPriceAlertSound() const;

 private:
  const KeyBindings& keysOf(const QString& zone) const { return zone == Zone::HongKong ? ZoneAKeys : ZoneBKeys; }
  void BuildZoneAKeyMaps();
  void BuildZoneBKeyMaps();
  QStringList keystrokes(const QStringList& settings) const;
  void saveKeystrokes(const QStringList& settings, const QStringList& texts, const std::function<void()>& whenRefused);
  void tellWindows();
  struct Change {
    QString setting, value, former;
  };
  void send(const QList<Change>& changes, const std::function<void()>& whenRefused);
  void saveNoticeLanguage(const QString& accountId, const std::function<void()>& whenRefused);
  void saveNotices(const QString& accountId, const std::function<void()>& whenRefused);
  void saveConversions(const CAccountType& type, const std::function<void()>& whenRefused);

  CMainStorage& model_;
  const std::unique_ptr<OptionValues> current_, edited_;
  KeyBindings ZoneAKeys;
  KeyBindings ZoneBKeys;
};
