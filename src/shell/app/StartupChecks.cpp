#include "shell/app/StartupChecks.h"

#include "core/AppMessages.h"
#include "model/records/HistoryRecords.h"
#include "model/records/RecordText.h"
#include "model/requests/PadRequests.h"
#include "model/requests/Requests.h"
#include "platform/SettingsStore.h"
#include "platform/UsersTurn.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/CTermsAndCondition.h"
#include "shell/dialogs/MessageText.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/ServiceConsent.h"
#include "shell/windows/ServicesWindow.h"
#include "shell/windows/WindowKind.h"

using namespace Qt::StringLiterals;

// Not the user's turn: the dialogs come by themselves, so an Enter that is on its way must not answer them.
void StartupChecks::postCheck(int message) {
  const platform::Turn byItself(platform::Turn::Others);
  platform::post(app_.targetId(), message);
}

void StartupChecks::PostStartupChecks() { postCheck(WM_APP_CHECK_SETTINGS_FILE); }

void StartupChecks::tellUnsavedSettings() {
  CAlertDlg alert;
  alert.SetPlainText(fillIn(textOf(Text::SettingsNotSaved), {platform::SettingsStore::user().faults().file}));
  alert.DoModal();
}

void StartupChecks::OnCheckSettingsFile() {
  if (platform::SettingsStore::user().faults().isUnsaved) tellUnsavedSettings();
  postCheck(app_.m_pLogonInfo->PinReminder ? WM_APP_REMIND_CHANGE_PIN : WM_APP_CHECK_DORMANT_SERVICE);
}

void StartupChecks::OnChangePINReminder() {
  if (app_.session().remindOfPinChange())
    app_.m_windows.openOrRaise(WindowKind::SSOChangePINView);
  else
    postCheck(WM_APP_CHECK_DORMANT_SERVICE);
}

const CServices* StartupChecks::missingService(const char* setting, const CAccountType& account) const {
  const CMainStorage& model = theModel();
  const QString id = model.system.GetSystemSettingValue(QLatin1StringView(setting));
  const CAccountService* taken =
      id.isEmpty() ? nullptr : model.accounts.GetAccountService(account.AccountID, account.AccountType, id);
  return taken && taken->Status == u"0" ? model.system.GetService(id) : nullptr;
}

void StartupChecks::OnCheckDormantService() {
  const CAccountType* account = theModel().accounts.GetTradingAccountType(app_.GetZone());
  const bool isDormant = account && account->AccountTypeStatus == u"4";
  if (const CServices* service = isDormant ? missingService("ServiceIDForDormantAccount", *account) : nullptr) {
    CMessageDlg question;
    question.SetTitleAndText(Text::ProductName,
                             localText(app_.GetLanguage(), service->Desc1, service->Desc2, service->Desc3));
    if (question.DoModal()) return openServices(*service);
  }
  postCheck(WM_APP_CHECK_BCAN_SERVICE);
}

void StartupChecks::OnCheckBCANService() {
  if (app_.GetZone() != Zone::HongKong) return;
  const CAccountType* account = Zone::HongKong.tradingAccount();
  const CServices* service =
      account && account->BCAN.isEmpty() ? missingService("ServiceIDForBCAN", *account) : nullptr;
  if (!service) return;
  CTermsAndCondition terms;
  terms.m_bLearnMore = true;
  terms.SetService(*service);
  if (terms.DoModal() != QDialog::Accepted) return;
  if (terms.m_bLearnMorePressed) return openServices(*service);
  changeServices(
      BuildServicesTransactionInsertRequest(service->ServiceID, account->AccountID, account->AccountType, u"0"_s,
                                            localText(app_.GetLanguage(), u"en-US"_s, u"zh-TW"_s, u"zh-CN"_s)));
}

void StartupChecks::RequestUSQuoteRenewal() {
  if (app_.GetGeneralSetting(u"EnableUSQuoteRenewal"_s) != u"Y" || app_.GetZone() != Zone::Global) return;
  if (const CAccountType* account = Zone::Global.tradingAccount())
    app_.SendRequest(BuildClientRtqRenewalRequest(account->AccountID));
}

void StartupChecks::OnUSQuoteRenewal() {
  CMessageDlg notice;
  notice.SetTitleAndText(0, textOf(Text::UsQuoteAgreementNotice));
  notice.m_nOkCaption = CMessageDlg::Update;  // the same word as in the notice
  notice.m_nWidth = 340;
  notice.m_nHeight = 240;
  if (!notice.DoModal() || !showUsQuoteTerms()) return;
  if (const CAccountType* account = theModel().accounts.GetTradingAccountType(app_.GetZone()))
    changeServices(BuildClientRtqRenewRequest(account->AccountID));
}
