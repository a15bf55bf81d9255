#include "shell/app/GridProfiles.h"

#include "controls/grid/ColumnLayout.h"
#include "core/CRegistry.h"
#include "model/storages/CAccountStorage.h"

namespace {

void reset(const CAccountStorage& accounts, const char* zone, const char* list) {
  const CAccountType* account = accounts.GetTradingAccountType(QLatin1String(zone));
  if (!account) return;
  const CRegistry section = CRegistry::profile(account->AccountID + u'-' + QLatin1String(list));
  resetOldColumnLayout(platform::SettingsStore::user(), section.key());
}

}  // namespace

void ResetGridProfiles(const CAccountStorage& accounts) {
  reset(accounts, "ZoneA", "Order Book");
  reset(accounts, "ZoneB", "Order Book Global");
}

void ResetBalanceGridProfiles(const CAccountStorage& accounts) {
  reset(accounts, "ZoneA", "Instrument Balance");
  reset(accounts, "ZoneB", "Instrument Balance Global");
}
