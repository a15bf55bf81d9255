// An account's money and holdings.
#pragma once

#include "model/schema/EntitySchema.h"

// Cash and margin in all.
class CPortfolio : public Entity<CPortfolio> {
 public:
  QString AccountID, AccountType, Currency;
  double Opening = 0, OpeningOnHand = 0, OnHand = 0, Projected = 0, Ledger = 0, Freeze = 0, Executed = 0;
  double MTDInterest = 0, CashIn = 0, CashOut = 0, LedgerNQ = 0;
  double MarketValue = 0, MarginableValue = 0, MarginValue = 0, LoanValue = 0, MarginLimit = 0;
  double AccountMarginPercent = 0, FinalMargin = 0, CreditLimit = 0, SpecialLimit = 0;
  double CashBP = 0, CashBPFree = 0, CashBPCNY = 0, ClientBP = 0, LowBP = 0, HighBP = 0, PrjNW = 0;
  int CCYCnt = 0;

  double AdjustedOpening = 0;

  void Derive();
  static const EntitySchema<CPortfolio>& schema();
};

// Cash in one currency.
class CCashBalance : public Entity<CCashBalance> {
 public:
  QString AccountID, AccountType, Currency;
  double Opening = 0, OpeningOnHand = 0, OnHand = 0, Projected = 0, Ledger = 0, Freeze = 0, Executed = 0;
  double MTDInterest = 0, CashIn = 0, CashOut = 0, LedgerNQ = 0, LdgT1 = 0, LdgT2 = 0;

  static const EntitySchema<CCashBalance>& schema();
};

// What is held of one instrument.
class CInstrumentBalance : public Entity<CInstrumentBalance> {
 public:
  QString Zone;  // of the exchange; empty while that is not known
  QString AccountID, AccountType, Symbol, Exchange;
  double Opening = 0, OpeningOnHand = 0, OnHand = 0, Projected = 0, Ledger = 0, Freeze = 0, Executed = 0;
  double ClosingPrice = 0, AvgPx = 0, AvgCost = 0;
  QString IsSuspended, Currency;
  double MRatio = 0, ERatio = 0, MaxSellLedger = 0, PL = 0, Dividend = 0, PL_Delay = 0, PL_Realtime = 0;
  double DlyPx = 0, DlyMktVal = 0, DlyCCYMV = 0;
  double RTPx = 0, RTMktVal = 0, RTCCYMV = 0;
  QString Dly;

  // The delayed or the real-time values, as the account may see them
  bool IsDelayed = false;
  double CurPx = 0, CurMktVal = 0, CurCCYMV = 0;

  void Derive();
  void Resolve();
  static const EntitySchema<CInstrumentBalance>& schema();
};

// What an order pad shows of an instrument before an order.
class CBalanceForNewOrder : public Entity<CBalanceForNewOrder> {
 public:
  QString Symbol, Exchange, Currency;
  double BP = 0, AIOBP = 0, CashLedger = 0;  // buying power
  double Holding = 0, ClosingPrice = 0;
  double DlyNom = 0, DlyBid = 0, DlyAsk = 0, DlyLastRef = 0;
  double RTNom = 0, RTBid = 0, RTAsk = 0, RTLastRef = 0;
  QString Dly, RTSession, DlySession, DS, SecurityType;

  // The delayed or the real-time prices, as the account may see them
  bool IsDelayed = false;
  double CurNom = 0, CurBid = 0, CurAsk = 0;

  void Derive();
  static const EntitySchema<CBalanceForNewOrder>& schema();
};

// A deposit or a withdrawal.
class CCashVoucher : public Entity<CCashVoucher> {
 public:
  QString VoucherNo;
  qint64 VoucherDate = 0;
  QString AccountID, AccountType, Currency, VoucherType;
  double Amount = 0;
  QString BankID, Comment, DepositMethod, Channel;
  qint64 InputDateTime = 0, DepositDate = 0;
  QString Status, StatusFlag;

  QString GetStatusText() const;
  QString GetVoucherTypeText() const;
  QString GetSourceText() const;
  bool CanCancel() const;
  bool TakesAllMonies() const;  // withdraws all the cash that is there on the day of the payment

  static const EntitySchema<CCashVoucher>& schema();
};
