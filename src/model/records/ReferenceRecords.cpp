#include "model/records/ReferenceRecords.h"

#include "model/records/RecordText.h"

ENTITY_SCHEMA(CBank, KEYS(BankID), FIELDS(BankName, BankName1, BankName2, ClientCredit, ClientDebit))

ENTITY_SCHEMA(CBroker, KEYS(BrokerID), FIELDS(Name, Name1, Name2))

ENTITY_SCHEMA(CCurrency, KEYS(Currency), FIELDS(Description, XRate, BuyXRate, SellXRate))

ENTITY_SCHEMA(CDepositMethod, KEYS(DepositMethod), FIELDS(Description, Description1, Description2, StatusFlag))

ENTITY_SCHEMA(CExchange, KEYS(Exchange),
              FIELDS(Description, PrxPrecision, AvgPrxPrecision, UnitRounding, Zone, TimeDiff, IsActive, AllowTrade,
                     EvaluatePnL))

ENTITY_SCHEMA(CExchangePxPrecision, KEYS(Exchange), FIELDS(FromPrice, ToPrice, PxPrecision))

ENTITY_SCHEMA(CExchangeStatus, KEYS(Exchange), FIELDS(Description, Status), DATES(Date, Plus1))

ENTITY_SCHEMA(CFeeID, KEYS(FeeID),
              FIELDS(Description, Value1, Value2, FeeMethod, MinValue, MaxValue, RoundMethod, DecimalPlace, ListSeq,
                     Category, GMBrk, isStamp, isExcludeOddLot, ApplySide, IsBaseOnBreakDown, isOption, IsGreyMkt))

ENTITY_SCHEMA(CGreyMktAuthorized, KEYS(GMBrk, Type, Code))

ENTITY_SCHEMA(CGreyMktBroker, KEYS(GMBrk),
              FIELDS(Name, Name1, Name2, MDFSource, NormalTradeType, InternetTradeType, Enable, AutoMatch,
                     AllowClientModify, AllowClientCancel, InternalUse, Provider, Provider1, Provider2, ListSeq),
              ENCODED(Disclaimer, Disclaimer1, Disclaimer2))

ENTITY_SCHEMA(COrderType, KEYS(OrdType, Exchange), FIELDS(Description, IsPriceRequired, ListSeq, DisableOnOptions))

ENTITY_SCHEMA(CSystemAccountType, KEYS(AccountType), FIELDS(Description, BaseCurrency))

ENTITY_SCHEMA(CTimeInForce, KEYS(TimeInForce, Exchange), FIELDS(Description, IsDateRequired, ListSeq))

ENTITY_SCHEMA(CZone, KEYS(Zone), FIELDS(DepositCutOffTime, WithdrawCutOffTime))

ENTITY_SCHEMA(CZoneCurrency, KEYS(Zone, Currency),
              FIELDS(BankIsRequired, MinValue, MaxValue, Remark, Remark1, Remark2, AllowDeposit, AllowWithdraw))

const QString& CBank::GetName(int language) const { return localText(language, BankName, BankName1, BankName2); }

const QString& CBroker::GetName(int language) const {
  return localText(language, Name, Name1, Name2.isEmpty() ? Name1 : Name2);
}

const QString& CGreyMktBroker::GetName(int language) const { return localText(language, Name, Name1, Name2); }

CGreyMktAuthorized CGreyMktAuthorized::Create(const QString& gmBrk, const QString& type, const QString& code) {
  CGreyMktAuthorized right;
  right.GMBrk = gmBrk;
  right.Type = type;
  right.Code = code;
  return right;
}

void CFeeID::Derive() {
  IsCategory1 = Category == QLatin1String("1");
  IsCategory8 = Category == QLatin1String("8");
}

void COrderType::UpdateFromChannelXml(const XmlNode& row) {
  Channel = row.attr("Channel");
  Active = row.attr("Active") == QLatin1String("Y");
}

void CTimeInForce::UpdateFromChannelXml(const XmlNode& row) {
  Channel = row.attr("Channel");
  IsChannelAvailable = true;
}
