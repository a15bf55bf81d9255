// Which of the client's trading accounts the session works with: at most one of Hong Kong and one global.
#pragma once

#include <vector>

#include "model/records/AccountRecords.h"
#include "net/CApiProcessor.h"

class CHalvexClientApp;

class AccountLogon : public CApiProcessor {
 public:
  explicit AccountLogon(CHalvexClientApp& app) : app_(app) {}

  // Logs on the accounts of this run again, or requests those that the server offers.
  void logOnAgain();
  void RequestEAccounts();
  void LogonEAccounts(const QString& hkId, const QString& hkType, const QString& globalId, const QString& globalType);
  void SwitchEAccounts(const QString& hkId, const QString& hkType, const QString& globalId, const QString& globalType);

  // True until the server has answered a change of accounts: which ones it uses is not known.
  bool isSwitching() const { return isSwitching_; }
  void onLinkLost() { isSwitching_ = false; }  // the next logon takes the former accounts again

  void OnApiReply(const CApiReplyData& reply) override;

  const std::vector<CEAccount>& offered(bool global) const { return global ? m_eAccountsGlobal : m_eAccountsHK; }
  const std::vector<CEAccount>& chosen() const { return m_eAccountsChosen; }

 private:
  void onList(const CApiReplyData& reply);
  void onLogon(const CApiReplyData& reply);
  void onSwitch(const CApiReplyData& reply);
  void logOn(const CEAccount& hk, const CEAccount& global);
  void take(const XmlNode& answer);

  CHalvexClientApp& app_;
  bool isSwitching_ = false;
  std::vector<CEAccount> m_eAccountsHK, m_eAccountsGlobal, m_eAccountsChosen;
};
