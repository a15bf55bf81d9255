#include "shell/app/AccountLogon.h"

#include "core/SsoStore.h"
#include "model/requests/Requests.h"
#include "model/routing/ReplyTable.h"
#include "net/SecondFactor.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LogonChain.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/views/CChildFrame.h"
#include "shell/windows/WindowKind.h"

namespace {

// An account without an id when there is none.
CEAccount firstOf(const std::vector<CEAccount>& accounts, bool global) {
  const auto found = std::ranges::find(accounts, global, &CEAccount::IsGlobal);
  return found == accounts.end() ? CEAccount() : *found;
}

}  // namespace

void AccountLogon::logOnAgain() {
  if (m_eAccountsChosen.empty()) return RequestEAccounts();
  logOn(firstOf(m_eAccountsChosen, false), firstOf(m_eAccountsChosen, true));
}

void AccountLogon::logOn(const CEAccount& hk, const CEAccount& global) {
  LogonEAccounts(hk.AccountID, hk.AccountType, global.AccountID, global.AccountType);
}

void AccountLogon::RequestEAccounts() {
  app_.logon().expectAnswer();
  SendRequest(BuildEAccountListAllRequest(app_.m_pLogonInfo->ClientCode));
}

void AccountLogon::LogonEAccounts(const QString& hkId, const QString& hkType, const QString& globalId,
                                  const QString& globalType) {
  app_.logon().expectAnswer();
  SendRequest(BuildEAccountLogonRequest(hkId, hkType, globalId, globalType));
}

void AccountLogon::SwitchEAccounts(const QString& hkId, const QString& hkType, const QString& globalId,
                                   const QString& globalType) {
  // Without an answer, the accounts that the server uses are unknown. The link then counts as lost: a new logon sets
  // them.
  app_.logon().expectAnswer();
  isSwitching_ = SendRequest(BuildEAccountSwitchLogonRequest(hkId, hkType, globalId, globalType));
}

void AccountLogon::OnApiReply(const CApiReplyData& reply) {
  static const ReplyTable<AccountLogon> replies = {
      {{"E_ACCOUNT_LIST_ALL"}, whole(&AccountLogon::onList)},
      {{"E_ACCOUNT_LOGON_TUPLE"}, whole(&AccountLogon::onLogon)},
      {{"E_ACCOUNT_SWITCH_LOGON_TUPLE"}, whole(&AccountLogon::onSwitch)},
  };
  app_.logon().answerCame();
  replies.handle(*this, reply);
}

void AccountLogon::onList(const CApiReplyData& reply) {
  m_eAccountsHK.clear();
  m_eAccountsGlobal.clear();
  if (isRefusal(reply))
    return app_.logon().OnDisconnect(QString::number(ReadRefusalCode(reply.element)), reply.element);
  for (const auto& account : rowsOf<CEAccount>(reply))
    (account->IsGlobal ? m_eAccountsGlobal : m_eAccountsHK).push_back(*account);
  if (m_eAccountsHK.empty() && m_eAccountsGlobal.empty()) {
    app_.m_bForcedOff = true;
    CAlertDlg::Show(Text::RelatedAccountNotFound);
    return app_.logon().giveUp();
  }
  app_.session().endAccountChoice();
  if (m_eAccountsHK.size() > 1 || m_eAccountsGlobal.size() > 1) {
    app_.logon().closeEntryDialogs();
    if (!app_.session().chooseAccounts()) app_.logon().giveUp();
    return;
  }
  logOn(firstOf(m_eAccountsHK, false), firstOf(m_eAccountsGlobal, true));
}

void AccountLogon::onLogon(const CApiReplyData& reply) {
  app_.session().endAccountChoice();
  const XmlNode& answer = reply.element;
  if (isRefusal(reply)) return app_.logon().OnDisconnect(QString::number(ReadRefusalCode(answer)), answer);
  if (answer.attr("Result") != u"1") return app_.logon().OnDisconnect(answer.attr("FailCode"), answer);
  const bool isAnotherUser = !app_.GetUserID().isEmpty() && app_.GetUserID() != answer.attr("LogonAccountID");
  if (isAnotherUser) app_.ResetSession();
  take(answer);
  app_.logon().OnLogonAccepted();
}

void AccountLogon::onSwitch(const CApiReplyData& reply) {
  isSwitching_ = false;
  if (reply.element.attr("Result") != u"1") {
    if (CChildFrame* choice = app_.m_windows.find(WindowKind::EAccountView)) choice->postClose();
    isRefusal(reply) ? CAlertDlg::ShowReply(reply.element) : CAlertDlg::Show(Text::AccountSwitchFailed);
    return app_.Close();
  }
  // Before the new accounts are taken over: the windows that close save their places for the old user id.
  app_.ResetSession();
  take(reply.element);
  app_.logon().RequestSettings();
}

void AccountLogon::take(const XmlNode& answer) {
  LastAccounts last{answer.attr("HAccountID"), answer.attr("HAccountType"), answer.attr("GAccountID"),
                    answer.attr("GAccountType")};
  m_eAccountsChosen.clear();
  const auto add = [&](const QString& id, const QString& type, bool isGlobal) {
    if (id.isEmpty() || type.isEmpty()) return;
    CEAccount account;
    account.ClientCode = answer.attr("ClientCode");
    account.AccountID = id;
    account.AccountType = type;
    account.IsGlobal = isGlobal;
    m_eAccountsChosen.push_back(account);
  };
  add(last.hkAccountId, last.hkAccountType, false);
  add(last.globalAccountId, last.globalAccountType, true);
  app_.m_strUserID = answer.attr("LogonAccountID");
  if (!SsoStore().SaveLastAccounts(app_.m_pLogonInfo->ClientCode, last))
    qWarning() << "The chosen accounts can't be remembered for the next logon";
}
