#include "shell/app/GridProfiles.h"

#include "controls/grid/ColumnLayout.h"
#include "core/CRegistry.h"
#include "model/Zone.h"
#include "model/storages/CAccountStorage.h"

namespace {

void reset(const CAccountStorage& accounts, Zone zone, const char* list) {
  const CAccountType* account = accounts.GetTradingAccountType(zone);
  if (!account) return;
  const CRegistry section = CRegistry::profile(account->AccountID + u'-' + QLatin1String(list));
  resetOldColumnLayout(platform::SettingsStore::user(), section.key());
}

}  // namespace

void ResetGridProfiles(const CAccountStorage& accounts) {
  reset(accounts, Zone::HongKong, "Order Book");
  reset(accounts, Zone::Global, "Order Book Global");
}

void ResetBalanceGridProfiles(const CAccountStorage& accounts) {
  reset(accounts, Zone::HongKong, "Instrument Balance");
  reset(accounts, Zone::Global, "Instrument Balance Global");
}
