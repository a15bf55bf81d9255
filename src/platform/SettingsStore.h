// The settings that the program keeps on this computer: one file for each user, which only that user can read.
//
// The file holds a tree of keys with typed values. Only '\' parts the keys of a path, since names may have a '/'. Upper
// and lower case are the same. Each write replaces the whole file: a program that is killed while it writes leaves the
// old file or the new one, never half of it.
#pragma once

#include <QByteArray>
#include <QString>
#include <QStringList>

#include <memory>
#include <optional>
#include <variant>
#include <vector>

namespace platform {

class SettingsStore {
 public:
  // A number, a text, a list of texts, or bytes.
  using Value = std::variant<quint32, QString, QStringList, QByteArray>;

  // A damaged file is set aside under another name, with a line in the log; the store is then empty. A file that
  // can't be opened stays as it is: the store seems empty and refuses to write.
  explicit SettingsStore(QString file);
  ~SettingsStore();

  // The store of this user. HALVEX_SETTINGS names another file.
  static SettingsStore& user();

  // What has gone wrong since the program started, so that the user can be told.
  struct Faults {
    QString file;
    QString damagedCopy;      // the name under which a damaged file was set aside
    bool isUnusable = false;  // the file can't be opened, or is damaged and can't be set aside
    bool isUnsaved = false;   // something could not be written
  };
  Faults faults() const;

  std::optional<Value> value(const QString& key, const QString& name) const;
  // False when it could not be written; the log says why.
  bool setValue(const QString& key, const QString& name, Value value);
  // Sets all values or none: for values that are of no use without each other.
  bool setValues(const QString& key, const std::vector<std::pair<QString, Value>>& values);
  bool removeValue(const QString& key, const QString& name);

  bool createKey(const QString& key);
  // Removes the key with everything below it. An empty path removes nothing.
  bool removeKey(const QString& key);
  QStringList keys(const QString& key) const;

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace platform
