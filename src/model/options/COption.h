// The user's options and hotkeys, as their settings on the server hold them.
#pragma once

#include <functional>
#include <memory>

#include "model/Zone.h"
#include "model/options/KeyBindings.h"

class CAccountType;
class CMainStorage;
struct OptionValues;  // in OptionValues.h

class COption {
 public:
  explicit COption(CMainStorage& model);
  ~COption();

  const OptionValues& current() const { return *current_; }
  // The values that the preferences page changes before `Save`. Otherwise equal to `current`.
  OptionValues& edited() { return *edited_; }

  void LoadFromSettings();
  // Loads the notices and conversions of the account on screen. The page calls this each time it opens.
  void LoadFromAccount();
  // Makes `edited` the current values, and sends the changes. If the server refuses them, they are undone, the user is
  // told, and `whenRefused` runs.
  void Save(const std::function<void()>& whenRefused = {});

  void SetStatusFlag(bool openAlertReport);
  void SetNoRemindExtraCredit(bool off);

  // Hotkeys. The texts stand in the order of their groups: windows, order entry and order book in both zones, then
  // buy, sell and sell holding in Hong Kong's.
  QStringList hkKeystrokes() const;
  QStringList globalKeystrokes() const;
  void SaveHkKeystrokes(const QStringList& texts, const std::function<void()>& whenRefused = {});
  void SaveGlobalKeystrokes(const QStringList& texts, const std::function<void()>& whenRefused = {});

  // The action that a key runs in a zone, and the key of an action, "(F2)" for a caption. Empty when none is bound.
  QString LookupKeyAction(const QString& zone, const QString& key) const;
  QString GetActionKeyText(const QString& zone, const QString& action, bool caption = false) const;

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
