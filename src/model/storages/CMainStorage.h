// The one copy of the client's data, on the GUI thread. Replies and pushes are filed here before any window sees them.
//
// After a logon it loads itself: `RequestAll` asks for what holds for everybody and for the account types, whose answer
// leads to the rest. The load ends when all of it is answered, or when the server has fallen silent.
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

  // Asks for something that windows show. Without an answer to it, they don't know: ModelHost::onAnswered.
  void Ask(const QString& request);
  bool isAwaiting() const { return !awaited_.empty(); }
  const QStringList& awaitedRequests() const { return awaited_.requests(); }

  // For every reply and push, before anybody else gets it.
  void RouteApiMessage(const CApiReplyData& reply);

  // Empty when the instrument or its fees are not known. Without the names: see CSystemStorage::FillFeeNames.
  COrdersFees CalculateFees(const FeeEnquiry& order) const;

  // Each storage adds its own. Who has changed something in another way than by a reply or push tells them, too.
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

  // Instruments that rows name before they are known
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
