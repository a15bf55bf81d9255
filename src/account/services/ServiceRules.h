// Which services an account is offered, and what the user can do with each in its present state.
#pragma once

#include <vector>

#include "model/Zone.h"
#include "model/records/AccountRecords.h"
#include "model/records/HistoryRecords.h"

class CMainStorage;

// Copies: the storages may change while the user reads the terms.
struct OfferedService {
  CServices service;
  CAccountService subscription;
};
std::vector<OfferedService> offeredServices(const CMainStorage& model, Zone zone, const CAccountType& account);

struct ServiceState {
  enum Action { None = -1, Apply = 0, Withdraw = 1, Unsubscribe = 5 };  // as the server numbers them

  int text = 0;    // 0: none
  int button = 0;  // its caption; 0: none
  Action action = None;
  bool hasNotice = false;  // that the user can mark as read
};
ServiceState stateOf(const CAccountService& subscription);

QString BuildAccountServiceReadRequest(const QString& accountId, const QString& accountType, const QString& serviceId);
