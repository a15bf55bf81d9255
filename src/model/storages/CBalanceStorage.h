// The money and the holdings of the accounts that were chosen at logon.
#pragma once

#include "model/records/BalanceRecords.h"
#include "model/routing/ReplyTable.h"
#include "model/schema/RecordMap.h"

class CMainStorage;

class CBalanceStorage {
 public:
  using CashBalances =
      RecordMap<CCashBalance, &CCashBalance::AccountID, &CCashBalance::AccountType, &CCashBalance::Currency>;
  using InstrumentBalances =
      RecordMap<CInstrumentBalance, &CInstrumentBalance::AccountID, &CInstrumentBalance::AccountType,
                &CInstrumentBalance::Symbol, &CInstrumentBalance::Exchange>;

  explicit CBalanceStorage(CMainStorage& model);
  ~CBalanceStorage();

  void RequestCashBalances(const QString& accountId, const QString& accountType);
  void RequestInstrumentBalances(const QString& accountId, const QString& accountType);
  void RequestPortfolio(const QString& accountId, const QString& accountType);
  void Clear();
  void ClearZone(const QString& zone);
  static const ReplyTable<CBalanceStorage>& filings();

  // Null when there is none.
  const CPortfolio* GetPortfolio(const QString& accountId, const QString& accountType) const;
  const CInstrumentBalance* GetInstrumentBalance(const QString& accountId, const QString& accountType,
                                                 const QString& exchange, const QString& symbol) const;
  const CashBalances& GetCashBalances() const { return cash_; }
  const InstrumentBalances& GetInstrumentBalances() const { return holdings_; }
  // The currencies that the account type has, owes or earns something in.
  int CountCashBalances(const QString& accountId, const QString& accountType) const;

  // Filing of replies and pushes
  void AddCashBalance(const RowOf<CCashBalance>& row, const CApiReplyData& from);
  void AddInstrumentBalance(const RowOf<CInstrumentBalance>& row, const CApiReplyData& from);
  void SetPortfolio(const RowOf<CPortfolio>& row, const CApiReplyData& from);

 private:
  void file(auto& records, const auto* held, const auto& row, const CApiReplyData& from);

  CMainStorage& model_;
  RecordMap<CPortfolio, &CPortfolio::AccountID, &CPortfolio::AccountType> portfolios_;
  CashBalances cash_;
  InstrumentBalances holdings_;
  QHash<const Record*, std::chrono::milliseconds> pushedAt_;  // by the steady clock
};
