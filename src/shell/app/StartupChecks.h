// What the user hears once the desktop stands: that this computer does not keep the settings; then questions, to change
// an old PIN, to wake a dormant account, to agree to a client number. Whoever chooses to act on one is not asked the
// next.
#pragma once

#include <functional>

#include "net/CApiProcessor.h"

class CAccountType;
class CHalvexClientApp;
class CServices;

class StartupChecks : public CApiProcessor {
 public:
  explicit StartupChecks(CHalvexClientApp& app) : app_(app) {}

  // As messages: after whatever is going on.
  void PostStartupChecks();

  void OnCheckSettingsFile();
  // Also for what can't be kept later on.
  static void tellUnsavedSettings();
  void OnChangePINReminder();
  void OnCheckDormantService();
  void OnCheckBCANService();

  // Real-time US quotes that are about to end. The quote windows provide the terms; true when the user accepts them.
  std::function<bool()> showUsQuoteTerms;
  void RequestUSQuoteRenewal();
  void OnUSQuoteRenewal();

 private:
  void postCheck(int message);
  // The service that a setting of the server names, while the account has not taken it yet; else null.
  const CServices* missingService(const char* setting, const CAccountType& account) const;

  CHalvexClientApp& app_;
};
