// One key of the user's settings, and its values by name. Names are found whatever their case.
//
//   CRegistry section = CRegistry::profile("Version Setting");
//   section.GetEntry("Next Version No").SetString("2.0.0.70");
#pragma once

#include "platform/SettingsStore.h"

class CRegEntry {
 public:
  CRegEntry(platform::SettingsStore& store, QString key, QString name)
      : store_(&store), key_(std::move(key)), name_(std::move(name)) {}

  bool exists() const { return store_->value(key_, name_).has_value(); }
  // Any kind of value as a text; empty when there is none.
  QString GetString() const;
  quint32 GetNumber(quint32 otherwise = 0) const;

  // False when it could not be written.
  bool SetString(const QString& text) { return set(text); }
  bool SetNumber(quint32 number) { return set(number); }
  bool SetBinary(const QByteArray& bytes) { return bytes.isEmpty() || set(bytes); }
  bool SetStrings(const QStringList& texts) { return set(texts); }
  bool Delete() { return !exists() || store_->removeValue(key_, name_); }

 private:
  bool set(platform::SettingsStore::Value value) { return store_->setValue(key_, name_, std::move(value)); }

  platform::SettingsStore* store_;
  QString key_;
  QString name_;
};

class CRegistry {
 public:
  explicit CRegistry(platform::SettingsStore& store = platform::SettingsStore::user()) : store_(&store) {}

  // A section of the program's own settings. Its first value creates it.
  static CRegistry profile(const QString& section);

  // Makes the key when it is missing.
  bool Open(const QString& subkey);
  CRegEntry GetEntry(const QString& name) const { return {*store_, key_, name}; }
  const QString& key() const { return key_; }  // in the store
  QStringList GetSubKeyNames() const { return store_->keys(key_); }
  // Deletes the key with all keys below it.
  bool DeleteKey() { return store_->removeKey(key_); }

 private:
  platform::SettingsStore* store_;
  QString key_;
};
