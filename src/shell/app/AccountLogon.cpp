#include "shell/app/AccountLogon.h"

#include "core/Numbers.h"
#include "core/SsoStore.h"
#include "model/requests/Requests.h"
#include "model/routing/ReplyTable.h"
#include "net/SecondFactor.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LogonChain.h"
#include "shell/dialogs/CAlertDlg.h"

namespace {

constexpr int switchFailed = 200199;
constexpr int noAccountFound = 200200;

bool isError(const XmlNode& answer) { return answer.is("ERROR") || answer.is("ERRORS"); }

}  // namespace

void AccountLogon::logOnAgain() {
  if (chosen_.empty()) return RequestEAccounts();
  const CEAccount none;
  const CEAccount& hk = chosen(false) ? *chosen(false) : none;
  const CEAccount& global = chosen(true) ? *chosen(true) : none;
  LogonEAccounts(hk.AccountID, hk.AccountType, global.AccountID, global.AccountType);
}

const CEAccount* AccountLogon::chosen(bool global) const {
  const auto found = std::ranges::find(chosen_, global, &CEAccount::IsGlobal);
  return found == chosen_.end() ? nullptr : &*found;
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
  SendRequest(BuildEAccountSwitchLogonRequest(hkId, hkType, globalId, globalType));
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
  hk_.clear();
  global_.clear();
  if (isError(reply.element)) return app_.logon().OnDisconnect(ReadRefusalCode(reply.element), reply.element);
  for (const auto& account : rowsOf<CEAccount>(reply)) (account->IsGlobal ? global_ : hk_).push_back(*account);
  if (hk_.empty() && global_.empty()) {
    app_.m_bForcedOff = true;
    CAlertDlg::Show(noAccountFound);
    return app_.Close();
  }
  app_.session().endAccountChoice();
  if (hk_.size() > 1 || global_.size() > 1) {
    app_.logon().endEntrance();
    if (!app_.session().chooseAccounts()) app_.Close();
    return;
  }
  const CEAccount none;
  const CEAccount& hk = hk_.empty() ? none : hk_.front();
  const CEAccount& global = global_.empty() ? none : global_.front();
  LogonEAccounts(hk.AccountID, hk.AccountType, global.AccountID, global.AccountType);
}

void AccountLogon::onLogon(const CApiReplyData& reply) {
  app_.session().endAccountChoice();
  const XmlNode& answer = reply.element;
  if (isError(answer)) return app_.logon().OnDisconnect(ReadRefusalCode(answer), answer);
  if (answer.attr("Result") != u"1") return app_.logon().OnDisconnect(leadingInt(answer.attr("FailCode")), {});
  const bool isAnotherUser = !app_.GetUserID().isEmpty() && app_.GetUserID() != answer.attr("LogonAccountID");
  if (isAnotherUser) app_.ResetSession();
  take(answer);
  app_.logon().OnLogonAccepted();
}

void AccountLogon::onSwitch(const CApiReplyData& reply) {
  if (reply.element.attr("Result") != u"1") {
    isError(reply.element) ? CAlertDlg::ShowReply(reply.element) : CAlertDlg::Show(switchFailed);
    return app_.Close();
  }
  // While the old user's id still holds, so that the places of his windows are kept as his.
  app_.ResetSession();
  take(reply.element);
  app_.logon().RequestSettings();
}

void AccountLogon::take(const XmlNode& answer) {
  LastAccounts last{answer.attr("HAccountID"), answer.attr("HAccountType"), answer.attr("GAccountID"),
                    answer.attr("GAccountType")};
  chosen_.clear();
  const auto add = [&](const QString& id, const QString& type, bool isGlobal) {
    if (id.isEmpty() || type.isEmpty()) return;
    CEAccount account;
    account.ClientCode = answer.attr("ClientCode");
    account.AccountID = id;
    account.AccountType = type;
    account.IsGlobal = isGlobal;
    chosen_.push_back(account);
  };
  add(last.hkAccountId, last.hkAccountType, false);
  add(last.globalAccountId, last.globalAccountType, true);
  app_.m_strUserID = answer.attr("LogonAccountID");
  SsoStore().SaveLastAccounts(app_.m_pLogonInfo->ClientCode, last);
}
