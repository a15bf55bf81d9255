// Which of the client's trading accounts the session works with: at most one of Hong Kong and one global.
#pragma once

#include <vector>

#include "model/records/AccountRecords.h"
#include "net/CApiProcessor.h"

class CHalvexClientApp;

class AccountLogon : public CApiProcessor {
 public:
  explicit AccountLogon(CHalvexClientApp& app) : app_(app) {}

  // The accounts of this run once more, or else those that the server offers.
  void logOnAgain();
  void RequestEAccounts();
  void LogonEAccounts(const QString& hkId, const QString& hkType, const QString& globalId, const QString& globalType);
  void SwitchEAccounts(const QString& hkId, const QString& hkType, const QString& globalId, const QString& globalType);

  void OnApiReply(const CApiReplyData& reply) override;

  const std::vector<CEAccount>& offered(bool global) const { return global ? global_ : hk_; }
  const std::vector<CEAccount>& chosen() const { return chosen_; }

 private:
  void onList(const CApiReplyData& reply);
  void onLogon(const CApiReplyData& reply);
  void onSwitch(const CApiReplyData& reply);
  void take(const XmlNode& answer);
  const CEAccount* chosen(bool global) const;

  CHalvexClientApp& app_;
  std::vector<CEAccount> hk_, global_, chosen_;
};
