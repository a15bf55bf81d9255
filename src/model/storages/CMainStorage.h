// The one copy of the client's data, on the GUI thread. Replies and pushes are filed here before any window sees them.
//
// After a logon it loads itself: `RequestAll` asks for what holds for everybody and for the account types, whose answer
// leads to the rest. The answer about new versions is asked for last and ends the load.
#pragma once

#include "model/ModelChanges.h"
#include "model/options/COption.h"
#include "model/options/SettingsSync.h"
#include "model/storages/CAccountStorage.h"
#include "model/storages/CBalanceStorage.h"
#include "model/storages/COrderStorage.h"
#include "model/storages/CSymbolStorage.h"
#include "model/storages/CSystemStorage.h"

// An order whose fees are asked for before it is sent.
struct FeeEnquiry {
  bool isBuy = true;
  QString accountId, accountType;
  QString exchange, symbol;
  QString tradeType;
  double price = 0;
  double quantity = 0;
  double amount = 0;  // 0: price times quantity
};

class CMainStorage : public CApiProcessor {
 public:
  CMainStorage();
  ~CMainStorage() override;
  // For records that look something up. Null while there is none.
  static CMainStorage* instance();

  CSystemStorage system{*this};
  CAccountStorage accounts{*this};
  COrderStorage orders{*this};
  CBalanceStorage balances{*this};
  CSymbolStorage symbols{*this};
  COption options{*this};
  SettingsSync settings{*this};

  void RequestAll(const QString& clientId);
  // Orders, cash and holdings of all accounts, and the pushes that keep them true.
  void RequestAccountData();
  // Before the accounts change, and when a lost link stands again: the next load fills the same records.
  void Clear();
  // After the zone's day end.
  void ReloadZone(const QString& zone);

  // For every reply and push, before anybody else gets it.
  void RouteApiMessage(const CApiReplyData& reply);
  // What follows from a reply, once the storage that has asked is done with it, and from every push.
  void OnApiReply(const CApiReplyData& reply) override;

  // Empty when the instrument or its fees are not known. Without the names: see CSystemStorage::FillFeeNames.
  COrdersFees CalculateFees(const FeeEnquiry& order) const;

  // Each storage adds its own. Who has changed something in another way than by a reply or push tells them, too.
  ModelChanges changes;
  void tellChanges();

  // How far the load has come: each storage sets its own.
  bool SystemLoaded = false;
  bool AccountsLoaded = false;
  bool OrdersLoaded = false;
  bool BalancesLoaded = false;
  bool SymbolsLoaded = false;
  bool AllLoaded = false;     // and the answer that ends the load is in
  bool LayoutOpened = false;  // the program has been told so, in this load

 private:
  std::vector<const CFeeID*> feesOf(const FeeEnquiry& order, const QString& currency) const;
  void finishLoad(const CApiReplyData& reply);
  void CheckLoaded(const XmlNode& answer);
  void UnregisterPushes();
  void onMasterChange(const XmlNode& push);
  void onMasterDelete(const XmlNode& push);

  // Instruments that rows name before they are known
  void findSymbol(const QString& symbol, const QString& exchange);
  void findSymbolOf(const XmlNode& push);
  void findSymbolsOfOrder(const RowOf<COrders>& order);
  void findSymbolsOfAIOrder(const RowOf<AIOrderRecord>& order);
  void findSymbolOfHolding(const RowOf<CInstrumentBalance>& holding);
  void findSymbolOfAlert(const RowOf<CAccountTriggerPrice>& alert);

  static const ReplyTable<CMainStorage>& filings();
  static const ReplyTable<CMainStorage>& followUps();
};

double RoundFeeValue(double value, double minimum, double maximum, const QString& method, int decimals);
