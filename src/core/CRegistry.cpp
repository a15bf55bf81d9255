#include "core/CRegistry.h"

QString CRegEntry::GetString() const {
  struct Reader {
    QString operator()(quint32 number) const { return QString::number(number); }
    QString operator()(const QString& text) const { return text; }
    QString operator()(const QStringList& texts) const { return texts.join(QChar()); }
    QString operator()(const QByteArray& bytes) const {
      const QString text(reinterpret_cast<const QChar*>(bytes.data()), bytes.size() / 2);
      return text.left(text.indexOf(QChar()));
    }
  };
  const auto value = store_->value(key_, name_);
  return value ? std::visit(Reader(), *value) : QString();
}

quint32 CRegEntry::GetNumber(quint32 otherwise) const {
  const auto value = store_->value(key_, name_);
  const auto* number = value ? std::get_if<quint32>(&*value) : nullptr;
  return number ? *number : otherwise;
}

CRegistry CRegistry::profile(const QString& section) {
  CRegistry registry;
  registry.key_ = QStringLiteral("Software\\Quorvin\\HalvexRoraderiraza\\") + section;
  return registry;
}

bool CRegistry::Open(const QString& subkey) {
  key_ = subkey;
  return store_->createKey(subkey);
}
