// The lists that are the same for every client: exchanges, currencies, order types, fees and the like.
#pragma once

#include "model/schema/EntitySchema.h"

class CBank : public Entity<CBank> {
 public:
  QString BankID;
  QString BankName, BankName1, BankName2;
  bool ClientCredit = false, ClientDebit = false;

  const QString& GetName(int language) const;
  static const EntitySchema<CBank>& schema();
};

class CBroker : public Entity<CBroker> {
 public:
  QString BrokerID;
  QString Name, Name1, Name2;

  const QString& GetName(int language) const;  // Simplified Chinese falls back to Traditional first
  static const EntitySchema<CBroker>& schema();
};

class CCurrency : public Entity<CCurrency> {
 public:
  QString Currency;
  QString Description;
  double XRate = 0, BuyXRate = 0, SellXRate = 0;

  static const EntitySchema<CCurrency>& schema();
};

class CDepositMethod : public Entity<CDepositMethod> {
 public:
  QString DepositMethod;
  QString Description, Description1, Description2, StatusFlag;

  static const EntitySchema<CDepositMethod>& schema();
};

class CExchange : public Entity<CExchange> {
 public:
  QString Exchange;
  QString Description;
  int PrxPrecision = 0, AvgPrxPrecision = 0, UnitRounding = 0;
  QString Zone;  // "ZoneA" or "ZoneB"
  int TimeDiff = 0;
  bool IsActive = false, AllowTrade = false, EvaluatePnL = false;

  static const EntitySchema<CExchange>& schema();
};

// How many decimals an exchange's prices have in the range from `FromPrice` to `ToPrice`.
class CExchangePxPrecision : public Entity<CExchangePxPrecision> {
 public:
  QString Exchange;
  double FromPrice = 0, ToPrice = 0;
  int PxPrecision = 4;

  static const EntitySchema<CExchangePxPrecision>& schema();
};

class CExchangeStatus : public Entity<CExchangeStatus> {
 public:
  QString Exchange;
  QString Description, Status;
  qint64 Date = 0, Plus1 = 0;

  static const EntitySchema<CExchangeStatus>& schema();
};

class CFeeID : public Entity<CFeeID> {
 public:
  QString FeeID;
  QString Description;
  double Value1 = 0, Value2 = 0;
  QString FeeMethod;
  double MinValue = 0, MaxValue = 0;
  QString RoundMethod;
  int DecimalPlace = 0, ListSeq = 0;
  bool isStamp = false, isExcludeOddLot = false;
  QString ApplySide;
  QString Category = QStringLiteral("N");
  bool IsBaseOnBreakDown = false, isOption = false, IsGreyMkt = false;
  QString GMBrk = QStringLiteral("N");

  bool IsCategory1 = false, IsCategory8 = false;

  void Derive();
  static const EntitySchema<CFeeID>& schema();
};

// Who may trade with a grey-market broker: the code is an account's for Type "0", an account executive's for "1".
class CGreyMktAuthorized : public Entity<CGreyMktAuthorized> {
 public:
  QString GMBrk, Type, Code;

  static CGreyMktAuthorized Create(const QString& gmBrk, const QString& type, const QString& code);
  static const EntitySchema<CGreyMktAuthorized>& schema();
};

class CGreyMktBroker : public Entity<CGreyMktBroker> {
 public:
  QString GMBrk;
  QString Name, Name1, Name2;
  int ListSeq = 0;
  QString MDFSource, Provider, Provider1, Provider2, Disclaimer, Disclaimer1, Disclaimer2;
  bool Enable = false, AutoMatch = false, AllowClientModify = false, AllowClientCancel = false, InternalUse = false;
  QString NormalTradeType, InternetTradeType;

  const QString& GetName(int language) const;
  static const EntitySchema<CGreyMktBroker>& schema();
};

class COrderType : public Entity<COrderType> {
 public:
  QString OrdType, Exchange;
  QString Description;
  bool IsPriceRequired = false;
  int ListSeq = 0;
  bool DisableOnOptions = false;
  // From the list of order types for this program's channel
  QString Channel;
  bool Active = false;

  void UpdateFromChannelXml(const XmlNode& row);
  static const EntitySchema<COrderType>& schema();
};

class CSystemAccountType : public Entity<CSystemAccountType> {
 public:
  QString AccountType;
  QString Description, BaseCurrency;

  static const EntitySchema<CSystemAccountType>& schema();
};

class CTimeInForce : public Entity<CTimeInForce> {
 public:
  QString TimeInForce, Exchange;
  QString Description;
  bool IsDateRequired = false;
  int ListSeq = 0;
  // From the list of validities for this program's channel
  QString Channel;
  bool IsChannelAvailable = false;

  void UpdateFromChannelXml(const XmlNode& row);
  static const EntitySchema<CTimeInForce>& schema();
};

class CZone : public Entity<CZone> {
 public:
  QString Zone;
  QString DepositCutOffTime, WithdrawCutOffTime;  // as the server writes them

  static const EntitySchema<CZone>& schema();
};

// The terms of deposits and withdrawals in a currency.
class CZoneCurrency : public Entity<CZoneCurrency> {
 public:
  QString Zone, Currency;
  bool BankIsRequired = false;
  double MinValue = 0, MaxValue = 0;
  QString Remark, Remark1, Remark2;
  bool AllowDeposit = false, AllowWithdraw = false;

  static const EntitySchema<CZoneCurrency>& schema();
};
