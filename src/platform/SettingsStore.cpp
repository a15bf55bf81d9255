#include "platform/SettingsStore.h"

#include <QDateTime>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QStandardPaths>

#include <filesystem>
#include <map>
#include <mutex>

#include "platform/Clock.h"
#include "platform/SafeFile.h"

namespace platform {
namespace {

// How long a write waits for another program that writes. A write takes milliseconds, and the window stands still
// meanwhile.
constexpr std::chrono::milliseconds kLongestWait{1000};

struct IgnoringCase {
  bool operator()(const QString& a, const QString& b) const { return a.compare(b, Qt::CaseInsensitive) < 0; }
};

struct Key {
  std::map<QString, SettingsStore::Value, IgnoringCase> values;
  std::map<QString, Key, IgnoringCase> keys;
};

QStringList parts(const QString& path) { return path.split(u'\\', Qt::SkipEmptyParts); }

const Key* find(const Key& root, const QString& path) {
  const Key* key = &root;
  for (const QString& name : parts(path)) {
    auto next = key->keys.find(name);
    if (next == key->keys.end()) return nullptr;
    key = &next->second;
  }
  return key;
}

Key& make(Key& root, const QString& path) {
  Key* key = &root;
  for (const QString& name : parts(path)) key = &key->keys[name];
  return *key;
}

// Bytes are written as a JSON object whose only member has this name. So each kind of value has its own JSON type.
const QString kBytes = QStringLiteral("base64");

QJsonValue toJson(const SettingsStore::Value& value) {
  struct Writer {
    QJsonValue operator()(quint32 number) const { return qint64(number); }
    QJsonValue operator()(const QString& text) const { return text; }
    QJsonValue operator()(const QStringList& texts) const { return QJsonArray::fromStringList(texts); }
    QJsonValue operator()(const QByteArray& bytes) const {
      return QJsonObject{{kBytes, QString::fromLatin1(bytes.toBase64())}};
    }
  };
  return std::visit(Writer(), value);
}

SettingsStore::Value valueFromJson(const QJsonValue& json) {
  if (json.isDouble()) return quint32(json.toInteger());
  if (json.isArray()) return json.toVariant().toStringList();
  if (json.isObject()) return QByteArray::fromBase64(json[kBytes].toString().toLatin1());
  return json.toString();
}

QJsonObject toJson(const Key& key) {
  QJsonObject values, keys;
  for (const auto& [name, value] : key.values) values[name] = toJson(value);
  for (const auto& [name, child] : key.keys) keys[name] = toJson(child);
  QJsonObject json;
  if (!values.isEmpty()) json[QStringLiteral("values")] = values;
  if (!keys.isEmpty()) json[QStringLiteral("keys")] = keys;
  return json;
}

Key keyFromJson(const QJsonObject& json) {
  Key key;
  const QJsonObject values = json[QStringLiteral("values")].toObject(), keys = json[QStringLiteral("keys")].toObject();
  for (auto i = values.begin(); i != values.end(); ++i) key.values[i.key()] = valueFromJson(i.value());
  for (auto i = keys.begin(); i != keys.end(); ++i) key.keys[i.key()] = keyFromJson(i.value().toObject());
  return key;
}

}  // namespace

struct SettingsStore::State {
  explicit State(QString path) : file(std::move(path)), faults{.file = file} {}

  // Reads the file again when another instance of the program has written it.
  const Key& current() {
    if (readAt == stamp()) return root;
    Outcome outcome = read();
    if (outcome == Damaged) {
      if (FileLock turn(lockFile(), kLongestWait); turn && readForWriting()) outcome = Good;
    }
    faults.isUnusable = outcome != Good;
    return root;
  }

  // `change` returns false when there is nothing to write.
  template <class Change>
  bool write(const Change& change) {
    const bool isWritten = tryToWrite(change);
    faults.isUnsaved |= !isWritten;
    return isWritten;
  }

  std::mutex lock;
  const QString file;
  Faults faults;

 private:
  enum Outcome { Good, Damaged, Closed };
  using Stamp = std::pair<QDateTime, qint64>;

  template <class Change>
  bool tryToWrite(const Change& change) {
    const QString folder = QFileInfo(file).path();
    if (!QDir(folder).exists() && QDir().mkpath(folder))
      QFile::setPermissions(folder, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    const FileLock turn(lockFile(), kLongestWait);
    if (!turn) qWarning("The settings in %s can't be locked for writing.", qUtf8Printable(file));
    if (!turn || !readForWriting()) return false;
    Key changed = root;
    if (!change(changed)) return true;
    if (const QString error = replaceFile(file, QJsonDocument(toJson(changed)).toJson()); !error.isEmpty()) {
      qWarning("The settings can't be written to %s: %s", qUtf8Printable(file), qUtf8Printable(error));
      return false;
    }
    root = std::move(changed);
    readAt = stamp();
    return true;
  }

  QString lockFile() const { return file + QStringLiteral(".lock"); }
  Stamp stamp() const {
    const QFileInfo info(file);
    return {info.lastModified(), info.size()};
  }

  Outcome read() {
    readAt = stamp();
    root = {};
    QFile in(file);
    // A missing file means a new computer, but only when there is no error: in a folder that this user can't read, the
    // file may exist.
    std::error_code hidden;
    if (!std::filesystem::exists(file.toStdU16String(), hidden) && !hidden) return Good;
    if (!in.open(QFile::ReadOnly)) {
      qWarning("The settings in %s can't be opened: %s", qUtf8Printable(file), qUtf8Printable(in.errorString()));
      return Closed;
    }
    const QJsonDocument json = QJsonDocument::fromJson(in.readAll());
    if (!json.isObject()) return Damaged;
    root = keyFromJson(json.object());
    return Good;
  }

  bool readForWriting() {
    const Outcome outcome = read();
    if (outcome != Damaged) return outcome == Good;
    QString aside = file + wallNow().toString(QStringLiteral("'.damaged-'yyyyMMdd-hhmmss"));
    while (QFile::exists(aside)) aside += u'+';
    if (!QFile::rename(file, aside)) {
      qWarning("The settings in %s are damaged and can't be moved away.", qUtf8Printable(file));
      return false;
    }
    qWarning("The settings in %s were damaged. They are kept as %s, and the program starts without them.",
             qUtf8Printable(file), qUtf8Printable(aside));
    faults.damagedCopy = aside;
    readAt = stamp();
    return true;
  }

  Key root;
  std::optional<Stamp> readAt;  // none before the first reading
};

SettingsStore::SettingsStore(QString file) : state_(std::make_unique<State>(std::move(file))) { state_->current(); }
SettingsStore::~SettingsStore() = default;

SettingsStore& SettingsStore::user() {
  static std::mutex lock;
  static std::map<QString, std::unique_ptr<SettingsStore>> stores;
  QString file = qEnvironmentVariable("HALVEX_SETTINGS");
  if (file.isEmpty())
    file = QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) +
           QStringLiteral("/halvex/settings.json");
  std::lock_guard guard(lock);
  auto& store = stores[file];
  if (!store) store = std::make_unique<SettingsStore>(file);
  return *store;
}

SettingsStore::Faults SettingsStore::faults() const {
  std::lock_guard guard(state_->lock);
  return state_->faults;
}

std::optional<SettingsStore::Value> SettingsStore::value(const QString& key, const QString& name) const {
  std::lock_guard guard(state_->lock);
  if (const Key* found = find(state_->current(), key))
    if (auto entry = found->values.find(name); entry != found->values.end()) return entry->second;
  return std::nullopt;
}

bool SettingsStore::setValue(const QString& key, const QString& name, Value value) {
  return setValues(key, {{name, std::move(value)}});
}

bool SettingsStore::setValues(const QString& key, const std::vector<std::pair<QString, Value>>& values) {
  std::lock_guard guard(state_->lock);
  return state_->write([&](Key& root) {
    Key& owner = make(root, key);
    bool changed = false;
    for (const auto& [name, value] : values) {
      auto [entry, isNew] = owner.values.try_emplace(name, value);
      changed |= isNew || std::exchange(entry->second, value) != value;
    }
    return changed;
  });
}

bool SettingsStore::removeValue(const QString& key, const QString& name) {
  std::lock_guard guard(state_->lock);
  return state_->write([&](Key& root) { return find(root, key) && make(root, key).values.erase(name); });
}

bool SettingsStore::createKey(const QString& key) {
  std::lock_guard guard(state_->lock);
  return state_->write([&](Key& root) { return !find(root, key) && (make(root, key), true); });
}

bool SettingsStore::removeKey(const QString& key) {
  QStringList path = parts(key);
  if (path.isEmpty()) return false;
  const QString name = path.takeLast(), parent = path.join(u'\\');
  std::lock_guard guard(state_->lock);
  return state_->write([&](Key& root) { return find(root, parent) && make(root, parent).keys.erase(name); });
}

QStringList SettingsStore::keys(const QString& key) const {
  std::lock_guard guard(state_->lock);
  QStringList names;
  if (const Key* found = find(state_->current(), key))
    for (const auto& [name, child] : found->keys) names << name;
  return names;
}

}  // namespace platform
