#include "account/services/ServiceRules.h"

#include "core/XmlElement.h"
#include "model/records/RecordText.h"
#include "model/storages/CMainStorage.h"
#include "resources/Text.h"

namespace {

// By the server's status, from "0" on.
constexpr ServiceState kServiceStates[] = {
    {Text::ServiceInactive, Text::ServiceApply, ServiceState::Apply},
    {Text::ServiceApplied, Text::ServiceCancel, ServiceState::Withdraw},
    {Text::ServiceProcessing, 0, ServiceState::Withdraw, true},
    {Text::ServiceActive, Text::Unsubscribe, ServiceState::Unsubscribe, true},
    {Text::ServiceRejected, 0, ServiceState::None, true},
    {Text::ServiceUnsubscribing},
    {Text::ServiceCompleted},
    {Text::ServiceEnable, Text::ServiceApply, ServiceState::Apply},
    {Text::ServiceNotApplicable},
};

bool isServiceOpenTo(const CServices& service, Zone zone, const CAccountType& account) {
  if (!service.IsOpenToUser) return false;
  return zone.isGlobal() ? service.OpenForUGMG : account.MarginableAccount ? service.OpenForM : service.OpenForU;
}

}  // namespace

std::vector<OfferedService> offeredServices(const CMainStorage& model, Zone zone, const CAccountType& account) {
  const QString forDormant = model.system.GetSystemSettingValue(QStringLiteral("ServiceIDForDormantAccount"));
  const bool isDormant = account.AccountTypeStatus == u"4";
  std::vector<OfferedService> offered;
  for (const CAccountService& subscription : model.accounts.GetAccountServices()) {
    const CServices* service = model.system.GetService(subscription.ServiceID);
    if (!service || subscription.AccountType != account.AccountType) continue;
    if (isServiceOpenTo(*service, zone, account) && (isDormant || service->ServiceID != forDormant))
      offered.push_back({*service, subscription});
  }
  return offered;
}

ServiceState stateOf(const CAccountService& subscription) {
  const int status = subscription.Status.size() == 1 ? subscription.Status[0].digitValue() : -1;
  if (status < 0 || status >= int(std::size(kServiceStates))) return {};
  ServiceState state = kServiceStates[status];
  if (flagAt(subscription.StatusFlag, 0, u'N')) state.hasNotice = false;
  return state;
}

QString BuildAccountServiceReadRequest(const QString& accountId, const QString& accountType, const QString& serviceId) {
  return XmlElement("ACCOUNTSERVICE_UPDATESTATUSFLAG")
      .attr("AccountID", accountId)
      .attr("AccountType", accountType)
      .attr("ServiceID", serviceId)
      .attr("Pos", 1)
      .attr("Value", "N")
      .text();
}
