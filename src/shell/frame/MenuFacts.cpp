#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/MenuTree.h"

namespace {

bool hasSeveralAccounts() {
  const CHalvexClientApp& app = theApp();
  return app.GetEAccountList().size() > 1 || app.GetHKEAccountList().size() > 1 ||
         app.GetGlobalEAccountList().size() > 1;
}

bool hasOddLots() {
  CMainStorage& model = theModel();
  const CAccount* account = model.accounts.GetAccount(theApp().GetUserID());
  return model.system.GetSystemSettingValue("HV_EnableOddLotQuery") == u"Y" ||
         (account && account->IsBusinessNatureFlag9);
}

}  // namespace

bool AreFractionalSharesOffered() {
  const CMainStorage& model = theModel();
  const CAccountType* account = model.accounts.GetTradingAccountType(Zone::Global);
  if (!account) return true;
  const QString prefixes = model.system.GetSystemSettingValue("HV_DisableFractionalShareAccPrefix");
  for (const QString& listed : prefixes.split(u','))
    if (const QString prefix = listed.trimmed(); !prefix.isEmpty() && account->AccountID.startsWith(prefix))
      return false;
  return true;
}

MenuFacts MenuFacts::read(const TradingRights& rights) {
  const Zone zone = theApp().GetZone();
  return {
      .hk = rights.hk,
      .global = rights.global,
      .options = rights.options,
      .hkOnScreen = zone.isHongKong(),
      .globalOnScreen = zone.isGlobal(),
      .severalAccounts = hasSeveralAccounts(),
      .oddLots = hasOddLots(),
      .fractionalShares = AreFractionalSharesOffered(),
      .highestLevel = theApp().m_nUserLevel == 2,
      .layoutLock = theApp().m_nUserLevel == 2 || !theApp().mainFrame().IsLayoutUnlocked(),
  };
}
