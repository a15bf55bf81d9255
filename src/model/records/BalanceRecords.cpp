#include "model/records/BalanceRecords.h"

#include "model/ModelHost.h"
#include "model/records/CodeText.h"
#include "model/records/RecordLookup.h"
#include "model/records/ReferenceRecords.h"
#include "resources/Text.h"

ENTITY_SCHEMA(CPortfolio, KEYS(AccountID, AccountType, Currency),
              FIELDS(Opening, OpeningOnHand, OnHand, Projected, Ledger, Freeze, Executed, MTDInterest, CashIn, CashOut,
                     LedgerNQ, MarketValue, MarginableValue, MarginValue, LoanValue, MarginLimit, AccountMarginPercent,
                     FinalMargin, CreditLimit, SpecialLimit, CashBP, CashBPFree, CashBPCNY, ClientBP, LowBP, HighBP,
                     PrjNW, CCYCnt))

ENTITY_SCHEMA(CCashBalance, KEYS(AccountID, AccountType, Currency),
              FIELDS(Opening, OpeningOnHand, OnHand, Projected, Ledger, Freeze, Executed, MTDInterest, CashIn, CashOut,
                     LedgerNQ, LdgT1, LdgT2))

ENTITY_SCHEMA(CInstrumentBalance, KEYS(AccountID, AccountType, Symbol, Exchange),
              FIELDS(Opening, OpeningOnHand, OnHand, Projected, Ledger, Freeze, Executed, ClosingPrice, AvgPx, AvgCost,
                     IsSuspended, Currency, MRatio, ERatio, MaxSellLedger, PL, Dividend, PL_Delay, PL_Realtime, RTPx,
                     RTMktVal, RTCCYMV, DlyPx, DlyMktVal, DlyCCYMV, Dly))

ENTITY_SCHEMA(CBalanceForNewOrder,
              FIELDS(Symbol, Exchange, Currency, BP, AIOBP, CashLedger, Holding, ClosingPrice, DlyNom, DlyBid, DlyAsk,
                     DlyLastRef, RTNom, RTBid, RTAsk, RTLastRef, Dly, RTSession, DlySession, DS, SecurityType))

ENTITY_SCHEMA(CCashVoucher, KEYS(VoucherNo), DATES(VoucherDate),
              FIELDS(AccountID, AccountType, Currency, VoucherType, Amount, BankID, Comment, DepositMethod, Channel,
                     Status, StatusFlag),
              DATETIMES(InputDateTime), DATES(DepositDate))

void CPortfolio::Derive() { AdjustedOpening = CashIn - CashOut + Opening - MTDInterest; }

void CInstrumentBalance::Derive() {
  IsDelayed = Dly == QLatin1String("D");
  CurPx = IsDelayed ? DlyPx : RTPx;
  CurMktVal = IsDelayed ? DlyMktVal : RTMktVal;
  CurCCYMV = IsDelayed ? DlyCCYMV : RTCCYMV;
}

void CInstrumentBalance::Resolve() {
  if (const CExchange* exchange = lookUpExchange(Exchange)) Zone = exchange->Zone;
}

void CBalanceForNewOrder::Derive() {
  IsDelayed = Dly == QLatin1String("D");
  CurNom = IsDelayed ? DlyNom : RTNom;
  CurBid = IsDelayed ? DlyBid : RTBid;
  CurAsk = IsDelayed ? DlyAsk : RTAsk;
}

QString CCashVoucher::GetStatusText() const {
  static constexpr CodeText states[] = {{"0", Text::VoucherNew},
                                        {"1", Text::VoucherCancelled},
                                        {"2", Text::VoucherApproved},
                                        {"3", Text::VoucherRejected},
                                        {"5", Text::VoucherCancelApproved}};
  return textOfCode(states, Status, Status);
}

QString CCashVoucher::GetVoucherTypeText() const {
  static constexpr CodeText types[] = {{"CASHDEP", Text::VoucherDeposit}, {"CASHWITH", Text::VoucherWithdrawal}};
  return textOfCode(types, VoucherType, VoucherType);
}

QString CCashVoucher::GetSourceText() const {
  static constexpr CodeText sources[] = {{"M", Text::Yes}, {"A", Text::No}};
  return textOfCode(sources, StatusFlag.mid(2, 1), textOf(Text::NotAvailable));
}

bool CCashVoucher::TakesAllMonies() const { return StatusFlag.mid(2, 1) == u"M"; }

bool CCashVoucher::CanCancel() const { return Status == QLatin1String("0") && DepositMethod != QLatin1String("6"); }
