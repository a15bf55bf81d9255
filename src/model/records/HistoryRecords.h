// Rows that a page asks for, shows and forgets: histories, profit and loss, the risk questions. And the services.
#pragma once

#include <set>

#include "model/schema/EntitySchema.h"

class COrdersHistory : public Entity<COrdersHistory> {
 public:
  QString AccountID, AccountType, Symbol, Exchange, Side, OrderNo, SeqNo, Action;
  double Price = 0, Qty = 0;
  qint64 ActionDateTime = 0;
  QString Comment;

  static const EntitySchema<COrdersHistory>& schema();
};

class CTxnHistory : public Entity<CTxnHistory> {
 public:
  QString AccountID, AccountType, Exchange, TransactionType;
  qint64 TradeDate = 0, SettlementDate = 0;
  QString Currency;
  double NetAmount = 0;
  QString Description, Status;

  QString GetTransactionTypeText() const;
  static const EntitySchema<CTxnHistory>& schema();
};

class CPLSummary : public Entity<CPLSummary> {
 public:
  QString AccountID, AccountType, Exchange, Symbol, Name, NameEx, Currency;
  double BuyQty = 0, SellQty = 0, PL = 0, Dividend = 0;

  static const EntitySchema<CPLSummary>& schema();
};

class CPLDetail : public Entity<CPLDetail> {
 public:
  QString AccountID, AccountType, Exchange, Symbol;
  qint64 TradeDate = 0;
  int PLType = 0;
  double BuyQty = 0, BuyPx = 0, BuyAmt = 0, SellQty = 0, SellPx = 0, SellAmt = 0;
  double Compense = 0, OverallQty = 0, AvgPx = 0, ClosingPx = 0, PLValue = 0, TotalPL = 0, Dividend = 0, Fees = 0;

  QString GetPLTypeText() const;
  static const EntitySchema<CPLDetail>& schema();
};

class CRiskQuestionnaire : public Entity<CRiskQuestionnaire> {
 public:
  QString QuestionID, InstrumentType, Question, Question1, Question2;
  bool Answer = false, Active = false;

  static const EntitySchema<CRiskQuestionnaire>& schema();
};

// A service that accounts may apply for, and what is shown when an order is refused for want of it.
class CServices : public Entity<CServices> {
 public:
  QString ServiceID;
  QString Name, Name1, Name2, Desc1, Desc2, Desc3, OpenFor, PopupMsg1, PopupMsg2, PopupMsg3;
  QString TermsAndCondition1, TermsAndCondition2, TermsAndCondition3;
  bool OrderPopup = false;
  bool IsOpenToUser = false;                                     // worked out by the system storage
  bool OpenForU = false, OpenForM = false, OpenForUGMG = false;  // to which account types
  qint64 EffectiveFrom = 0, EffectiveTo = 0;
  std::set<QString> RejectCodes;

  // For the rows of SERVICESPOPUP_LISTALL.
  void AddRejectCode(const QString& request, const XmlNode& row);

  void Derive();
  static const EntitySchema<CServices>& schema();
};
