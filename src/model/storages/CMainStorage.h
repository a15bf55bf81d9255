// The one copy of the client's data, on the GUI thread. Replies and pushes are filed here before any window sees them.
//
// After a logon, `RequestAll` asks for the lists that are the same for every client, and for the account types, whose
// answer leads to the rest. The load ends when all of it is answered, or when the server has fallen silent.
#pragma once

#include "model/ModelChanges.h"
#include "model/options/COption.h"
#include "model/options/SettingsSync.h"
#include "model/storages/AwaitedAnswers.h"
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
  // Null while no storage exists: for records that look up others. All else calls theModel().
  static CMainStorage* instance();

  CSystemStorage system{*this};
  CAccountStorage accounts{*this};
  COrderStorage orders{*this};
  CBalanceStorage balances{*this};
  CSymbolStorage symbols{*this};
  COption options{*this};
  SettingsSync settings{*this};

  void RequestAll(const QString& clientId);
  // Requests the orders, cash and holdings of all accounts, and the pushes with their changes.
  void RequestAccountData();
  // Called before the accounts change, and when a lost link is back: the next load refills the same records.
  void Clear();
  // Loads the zone's data again after its day end.
  void ReloadZone(const QString& zone);

  // Requests data that windows show. `ModelHost::onAnswered` reports requests that stay without an answer.
  void Ask(const QString& request);
  bool isAwaiting() const { return !awaited_.empty(); }
  const QStringList& awaitedRequests() const { return awaited_.requests(); }

  // Files a reply or push, before any window gets it.
  void RouteApiMessage(const CApiReplyData& reply);

  // Empty when the instrument or its fees are unknown. The names are still missing: see CSystemStorage::FillFeeNames.
  COrdersFees CalculateFees(const FeeEnquiry& order) const;

  // Filled by the storages. After a change that no reply or push has made, `tellChanges` must be called.
  ModelChanges changes;
  void tellChanges();

  bool AllLoaded = false;  // the load since the last `Clear` has ended

 private:
  std::vector<const CFeeID*> feesOf(const FeeEnquiry& order, const QString& currency) const;
  void requestRest(const CApiReplyData& accountTypes);
  void onAnswered(const QStringList& unanswered);
  void UnregisterPushes();
  void onMasterChange(const XmlNode& push);
  void onMasterDelete(const XmlNode& push);

  // Requests instruments that a row names and the model does not know
  void findSymbol(const QString& symbol, const QString& exchange);
  void findSymbolOf(const XmlNode& push);
  void onExchanges(const CApiReplyData& list);
  void askForAdditions(const CApiReplyData& list);
  void onServices(const CApiReplyData& list);
  void onOrders(const CApiReplyData& list);
  void findSymbolsOfOrder(const COrders& order);
  void findSymbolsOfAIOrder(const RowOf<AIOrderRecord>& order);
  void findSymbolOfHolding(const RowOf<CInstrumentBalance>& holding);
  void findSymbolOfAlert(const RowOf<CAccountTriggerPrice>& alert);

  static const ReplyTable<CMainStorage>& filings();
  static const ReplyTable<CMainStorage>& followUps();

  AwaitedAnswers awaited_{[this](const QStringList& unanswered) { onAnswered(unanswered); }};
};

double RoundFeeValue(double value, double minimum, double maximum, const QString& method, int decimals);

// What the program knows: its one storage.
inline CMainStorage& theModel() { return *CMainStorage::instance(); }
