#include "account/Account.h"

#include "account/Portfolio.h"
#include "account/cash/CashReports.h"
#include "account/cash/CashVoucherWindows.h"
#include "account/information/CAccountInfoView.h"
#include "account/services/CAdditionalServicesView.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/windows/WindowKind.h"

void registerAccount(CHalvexClientApp& app) {
  providePortfolioWindows(app.m_windows);
  provideCashVoucherWindows(app.m_windows);
  app.m_features.keep<CashReports>();
  app.m_windows.provide<CAccountInfoView>(WindowKind::AccountInfoView);
  app.m_windows.provide<CAdditionalServicesView>(WindowKind::AdditionalServicesView);
}
