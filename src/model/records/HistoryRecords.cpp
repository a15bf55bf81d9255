#include "model/records/HistoryRecords.h"

#include "model/ModelHost.h"
#include "model/records/CodeText.h"
#include "model/records/RecordText.h"
#include "resources/Text.h"

ENTITY_SCHEMA(COrdersHistory,
              FIELDS(AccountID, AccountType, Exchange, Symbol, OrderNo, Side, SeqNo, Action, Price, Qty, Comment),
              DATETIMES(ActionDateTime))

ENTITY_SCHEMA(CTxnHistory,
              FIELDS(AccountID, AccountType, Exchange, TransactionType, Currency, Description, Status, NetAmount),
              DATES(TradeDate, SettlementDate))

ENTITY_SCHEMA(CPLSummary,
              FIELDS(AccountID, AccountType, Exchange, Symbol, Name, NameEx, Currency, BuyQty, SellQty, PL, Dividend))

ENTITY_SCHEMA(CPLDetail,
              FIELDS(AccountID, AccountType, Exchange, Symbol, PLType, BuyQty, BuyPx, BuyAmt, SellQty, SellPx, SellAmt,
                     Compense, OverallQty, AvgPx, ClosingPx, PLValue, TotalPL, Dividend, Fees),
              DATES(TradeDate))

ENTITY_SCHEMA(CRiskQuestionnaire, FIELDS(QuestionID, InstrumentType, Question, Question1, Question2, Answer, Active))

ENTITY_SCHEMA(CServices, KEYS(ServiceID),
              FIELDS(Name, Name1, Name2, Desc1, Desc2, Desc3, OpenFor, PopupMsg1, PopupMsg2, PopupMsg3,
                     TermsAndCondition1, TermsAndCondition2, TermsAndCondition3),
              DATETIMES(EffectiveFrom, EffectiveTo), FIELDS(OrderPopup))

QString CTxnHistory::GetTransactionTypeText() const {
  static constexpr CodeText types[] = {
      {"1", Text::TransactionTrade}, {"2", Text::TransactionCashVoucher}, {"3", Text::TransactionInstrumentVoucher}};
  return textOfCode(types, TransactionType, textOf(Text::TransactionOthers));
}

QString CPLDetail::GetPLTypeText() const {
  // The types' texts follow each other, but there is no type 7.
  const bool isKnown = PLType >= 1 && PLType <= 32 && PLType != 7;
  return textOf(isKnown ? Text::StartDate + PLType - (PLType > 7 ? 2 : 1) : Text::Undefined);
}

void CServices::AddRejectCode(const QString& request, const XmlNode& row) {
  if (request == QLatin1String("SERVICESPOPUP_LISTALL")) RejectCodes.insert(row.attr("RejectCode"));
}

void CServices::Derive() {
  OpenForU = flagAt(OpenFor, 0);
  OpenForM = flagAt(OpenFor, 1);
  OpenForUGMG = flagAt(OpenFor, 2);
}
