// The messages after the desktop has opened: that this computer does not keep the settings; then questions, to change
// an old PIN, to wake a dormant account, to agree to a client number. If the user acts on one, the next is not asked.
#pragma once

#include <functional>

#include "net/CApiProcessor.h"

class CAccountType;
class CHalvexClientApp;
class CServices;

class StartupChecks : public CApiProcessor {
 public:
  explicit StartupChecks(CHalvexClientApp& app) : app_(app) {}

  // By messages, so that they come after all that is in progress.
  void PostStartupChecks();

  void OnCheckSettingsFile();
  // Also called when settings can't be kept later on.
  static void tellUnsavedSettings();
  void OnChangePINReminder();
  void OnCheckDormantService();
  void OnCheckBCANService();

  // Shows the terms of real-time US quotes that are about to end: set by the quote windows. True when the user accepts.
  std::function<bool()> showUsQuoteTerms;
  void RequestUSQuoteRenewal();
  void OnUSQuoteRenewal();

 private:
  void postCheck(int message);
  // The service that a setting of the server names, if the account has not taken it yet. Else null.
  const CServices* missingService(const char* setting, const CAccountType& account) const;

  CHalvexClientApp& app_;
};
