// The one copy of the client's data. Replies and pushes are filed here before any window sees them.
#pragma once

#include "model/CAccountStorage.h"
#include "model/CBalanceStorage.h"
#include "model/COption.h"
#include "model/CSystemStorage.h"
#include "model/SettingsSync.h"

class CMainStorage : public CApiProcessor {
 public:
  CMainStorage();
  ~CMainStorage() override;
  // For records that look something up: their exchange, their ticks. There must be one.
  static CMainStorage& current();

  CSystemStorage system{*this};
  CAccountStorage accounts{*this};
  CBalanceStorage balances{*this};
  COption options{*this};
  SettingsSync settings{*this};

  // How far the load after a logon has come: each storage sets its own.
  bool SystemLoaded = false;
  bool AccountsLoaded = false;
  bool OrdersLoaded = false;
  bool BalancesLoaded = false;
  bool SymbolsLoaded = false;
};
