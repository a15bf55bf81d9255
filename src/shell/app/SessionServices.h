// What the main window asks of the session, until the logon chain and the window openers are here to do it: nothing
// happens yet. Each goes from this list as its object lands.
#pragma once

#include <QSslCertificate>

#include "core/Format.h"
#include "model/records/AccountRecords.h"
#include "shell/windows/OrderTarget.h"

class COrders;

struct SessionServices {
  std::vector<CEAccount> GetEAccountList() const { return {}; }
  std::vector<CEAccount> GetHKEAccountList() const { return {}; }
  std::vector<CEAccount> GetGlobalEAccountList() const { return {}; }
  void RequestUSQuoteRenewal() {}
  void StartAutoUpdater(bool /*manual*/) {}
  void StopApiThread() {}
  void StopThreads() {}
  void GetDefaultLayout() {}
  void ApplyPriceAction(const PriceAction&, const QString& /*zone*/) {}
  void ShowSymbolInQuotes(const QString& /*code*/) {}
  void FillOrderWindow(const OrderFillRequest&) {}
  void OpenOrderDetail(int /*zoomType*/, const COrders&) {}
  void ShowNextOrderWindowA() {}
  void ShowNextOrderWindowB() {}
  void ShowNextOrderBookHK() {}
  void ShowNextOrderBookGlobal() {}
  void ShowNextAIOrderInput() {}

  TimeValue m_tLastLogon = 0;           // the last time that the PIN was right
  QSslCertificate m_serverCertificate;  // null: the server has not proved itself
  bool m_bClearSettingsOnLogon = false;
  // Switches of the command line
  bool m_bFastActionGuard = false;
  bool m_bSilentPadErrors = false;
  bool m_bNoPreCreditCheck = false;
  bool m_bAllowAlgoModify = false;
};
