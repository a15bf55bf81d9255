#include "prefs/UserRights.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"

namespace {

bool knowsEmailAddress(const CAccountStorage& accounts) {
  for (const CAccountType& type : accounts.GetAccountTypes())
    for (const CAccountContact* contact : accounts.GetAccountContacts(type.AccountType))
      if (contact->ContactType == u"E" && !contact->Details.isEmpty()) return true;
  return false;
}

}  // namespace

UserRights UserRights::read() {
  CHalvexClientApp& app = theApp();
  const CAccountStorage& accounts = theModel().accounts;
  UserRights rights{.level = app.m_nUserLevel,
                    .bothZones = app.mainFrame().CanSwitchZone(),
                    .mayIncreaseQuantity = app.GetGeneralSetting(QStringLiteral("HV_AllowIncrementQty")) == u"Y"};
  const CAccountType* type = accounts.GetTradingAccountType(app.GetZone());
  if (const CAccount* account = type ? accounts.GetAccount(type->AccountID) : nullptr) {
    rights.isStaff = account->AccountNature == u"4";
    rights.hasEmailAddress = knowsEmailAddress(accounts);
  }
  if (const CAccountQuote* quote = accounts.GetAccountQuote(); quote && quote->WithinRanage)
    rights.quoteProvider = quote->QuoteProvider;
  return rights;
}
