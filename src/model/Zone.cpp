#include "model/Zone.h"

#include "model/storages/CMainStorage.h"

using namespace Qt::StringLiterals;

std::optional<Zone> Zone::named(QStringView name) {
  for (const Zone zone : both())
    if (zone.name() == name) return zone;
  return std::nullopt;
}

const QString& Zone::name() const {
  static const QString names[] = {u"ZoneA"_s, u"ZoneB"_s};
  return names[isGlobal_];
}

const CAccountType* Zone::tradingAccount() const {
  const CMainStorage* model = CMainStorage::instance();
  return model ? model->accounts.GetTradingAccountType(name()) : nullptr;
}

QString Zone::currency() const { return pick(u"HKD"_s, u"USD"_s); }

QString Zone::keyAction(const QString& key) const {
  const CMainStorage* model = CMainStorage::instance();
  return model ? model->options.LookupKeyAction(name(), key) : QString();
}

QString Zone::keyText(const QString& action, bool asCaption) const {
  const CMainStorage* model = CMainStorage::instance();
  return model ? model->options.GetActionKeyText(name(), action, asCaption) : QString();
}

QString Zone::settingKey(const char* stem) const { return QString::fromLatin1(stem) + pick(""_L1, "_GLOBAL"_L1); }

QString Zone::profileKey(const char* stem) const { return QString::fromLatin1(stem) + u'-' + name(); }
