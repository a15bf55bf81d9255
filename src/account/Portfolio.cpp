#include "account/Portfolio.h"

#include "account/balances/CAssetAllocationView.h"
#include "account/balances/CCashBalanceView.h"
#include "account/balances/CCashSummaryView.h"
#include "account/history/COrdersHistoryView.h"
#include "account/history/CTxnHistoryView.h"
#include "account/holdings/CInstrumentBalanceView.h"
#include "account/profit/CPLDetailView.h"
#include "account/profit/CPLEnquiryView.h"
#include "shell/windows/WindowCatalogue.h"
#include "shell/windows/WindowKind.h"

void providePortfolioWindows(WindowCatalogue& windows) {
  using K = WindowKind;
  windows.provide<CCashSummaryView>(K::CashSummaryView);
  windows.provide<CCashSummaryGlobalView>(K::CashSummaryGlobalView);
  windows.provide<CCashBalanceView>(K::CashBalanceView);
  windows.provide<CCashBalanceGlobalView>(K::CashBalanceGlobalView);
  windows.provide<CAssetAllocationView>(K::AssetAllocationView);
  windows.provide<CInstrumentBalanceView>(K::InstrumentBalanceView);
  windows.provide<CInstrumentBalanceGlobalView>(K::InstrumentBalanceGlobalView);
  windows.provide<COrdersHistoryView>(K::OrdersHistoryView);
  windows.provide<COrdersHistoryGlobalView>(K::OrdersHistoryGlobalView);
  windows.provide<CTxnHistoryView>(K::TxnHistoryView);
  windows.provide<CTxnHistoryGlobalView>(K::TxnHistoryGlobalView);
  for (const Zone zone : Zone::both()) {
    windows.provide(zone.pick(K::PLEnquiryView, K::PLEnquiryViewGlobal), [zone] { return new CPLEnquiryView(zone); });
    windows.provide(zone.pick(K::PLDetailView, K::PLDetailViewGlobal), [zone] { return new CPLDetailView(zone); });
  }
}
