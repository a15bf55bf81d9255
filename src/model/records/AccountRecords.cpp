#include "model/records/AccountRecords.h"

#include "model/records/CodeText.h"
#include "model/records/RecordText.h"
#include "resources/Text.h"

ENTITY_SCHEMA(CAccount, KEYS(AccountID),
              FIELDS(AccountNature, AccountName, AccountShortName, HandlingAE, Restriction, Comment,
                     ConfirmationChannel, NotifyType, Remark, Status, LanguagePreferences, MaxOrderPartition,
                     IsBlockPPS),
              DATETIMES(LastUpdateConfirmationTime), FIELDS(BusinessNature))

ENTITY_SCHEMA(CAccountType, KEYS(AccountID, AccountType),
              FIELDS(MarginableAccount, AcctName, AcctShortName, AccountTypeStatus, EmailStatement, HardCopyStatement,
                     Restriction, CreditLimit, SpecialLimit, SpecialLimitCNY, AccountClassID, BCAN, StatusFlag))

ENTITY_SCHEMA(CAccountBank, KEYS(AccountID, AccountType),
              FIELDS(BankID, BankAccountID, Currency, IsDefault, BankName, BankName1, BankName2))

ENTITY_SCHEMA(CAccountContact, KEYS(AccountID, AccountType, SeqNo),
              FIELDS(ContactType, DefaultFlag, AddressType, PhoneType, Details, CountryID, Attention))

ENTITY_SCHEMA(CAccountQuote, KEYS(AccountID), FIELDS(QuoteProvider, QuoteID, PIN), DATETIMES(StartDate, EndDate),
              FIELDS(QuoteCount, Remark, WithinRanage))

ENTITY_SCHEMA(ClientQuoteUsage, KEYS(ClientCode), FIELDS(Type, Status, FreeCount, QuoteCount),
              DATES(NonPIExpiryDate, PIExpiryDate), DATETIMES(LastUpdateTime))

ENTITY_SCHEMA(CAccountTriggerPrice, KEYS(AccountID, Exchange, Symbol, SeqNo),
              FIELDS(AccountType, Type, Price, Percentage, TriggerPriceSession, TriggerCondition, Status, StatusFlag,
                     Comment),
              DATES(EffectiveDateTo), DATETIMES(TriggeredDateTime, AcknowledgedDateTime, NotifyDateTime))

ENTITY_PUSHES(CAccountTriggerPrice, {{"PUSH_TRIGGER_PX_TRIGGERED"}, {FIELDS(Status), DATETIMES(TriggeredDateTime)}},
              {{"ACCOUNTTRIGGERPRICE_ACKNOWLEDGED", "PUSH_TRIGGER_PX_ACK"},
               {FIELDS(Status), DATETIMES(AcknowledgedDateTime)}})

ENTITY_SCHEMA(CClientGreyMkt, KEYS(ClientCode, GMBrk), FIELDS(Blocked))

ENTITY_SCHEMA(CUserRestrictedExchange, KEYS(UserID, Exchange))

ENTITY_SCHEMA(CEAccount, KEYS(AccountID, AccountType),
              FIELDS(ClientCode, HAccountID, HAccountType, GAccountID, GAccountType, IsGlobal, SIPCType))

ENTITY_SCHEMA(CNorlaAccount, FIELDS(ClientCode, AccountNo, AccountType, RunnerCode, IsSP))

ENTITY_SCHEMA(CAccountService, KEYS(AccountID, AccountType, ServiceID), FIELDS(Status, Remark, UpdatedBy, StatusFlag),
              DATETIMES(LastUpdateDateTime, LastApplyDateTime))

ENTITY_SCHEMA(CAccountSettings, KEYS(AccountID, SettingName), FIELDS(SettingValue))

void CAccount::Derive() {
  IsAccountNature4 |= AccountNature == QLatin1String("4");
  IsBusinessNatureFlag4 |= flagAt(BusinessNature, 3);
  IsBusinessNatureFlag9 |= flagAt(BusinessNature, 8);
  IsBusinessNatureFlag10 |= flagAt(BusinessNature, 9);
  if (BusinessNature.size() > 4) UserLevel = BusinessNature[4] == u'S' ? 1 : BusinessNature[4] == u'P' ? 2 : 0;

  NotifyType1 = flagAt(NotifyType, 0);
  NotifyType2 = flagAt(NotifyType, 1);
  NotifyType3 = flagAt(NotifyType, 2);
  NotifyType4 = flagAt(NotifyType, 3);
  ConfirmationChannel1 = flagAt(ConfirmationChannel, 0);
  ConfirmationChannel2 = flagAt(ConfirmationChannel, 1);
  ConfirmationChannel3 = flagAt(ConfirmationChannel, 2);
  ConfirmationChannel4 = flagAt(ConfirmationChannel, 3);
  ConfirmationChannel5 = flagAt(ConfirmationChannel, 4);
}

QString CAccount::GetNotifyTypeText() const { return flagText({NotifyType1, NotifyType2, NotifyType3, NotifyType4}); }

QString CAccount::GetConfirmationChannelText() const {
  return flagText(
      {ConfirmationChannel1, ConfirmationChannel2, ConfirmationChannel3, ConfirmationChannel4, ConfirmationChannel5});
}

void CAccountType::Derive() {
  StatusFlag15 = flagAt(StatusFlag, 14);
  StatusFlag17 = flagAt(StatusFlag, 16);
  StatusFlag18 = flagAt(StatusFlag, 17);
}

bool CAccount::MayUseAlgo() const { return flagAt(BusinessNature, 9); }

bool CAccountType::IsCbbcFlagSet() const { return flagAt(Restriction, 5); }
bool CAccountType::IsWarrantFlagSet() const { return flagAt(Restriction, 6); }
bool CAccountType::IsEtfFlagSet() const { return flagAt(Restriction, 7); }
bool CAccountType::IsOptionFlagSet() const { return flagAt(Restriction, 10); }
bool CAccountType::IsGlobalFlagSet() const { return flagAt(Restriction, 11); }
bool CAccountType::IsLeveragedFlagSet() const { return flagAt(Restriction, 13); }
bool CAccountType::IsInlineWarrantFlagSet() const { return flagAt(Restriction, 15); }
bool CAccountType::IsCryptoFlagSet() const { return flagAt(Restriction, 18); }
bool CAccountType::IsRestrictionFlag20Set() const { return flagAt(Restriction, 19); }
bool CAccountType::IsTBondFlagSet() const { return flagAt(Restriction, 20); }

bool CAccountTriggerPrice::IsStatusFlag1Set() const { return flagAt(StatusFlag, 0); }
bool CAccountTriggerPrice::IsStatusFlag2Set() const { return flagAt(StatusFlag, 1); }

bool CAccountService::IsOffered() const { return flagAt(StatusFlag, 0); }

QString CNorlaAccount::GetAccountTypeText() const {
  static constexpr CodeText types[] = {{"1", Text::Cash},         {"2", Text::Custodian},    {"3", Text::Margin},
                                       {"4", Text::ShortSell},    {"5", Text::GlobalStock},  {"6", Text::Futures},
                                       {"7", Text::StockOptions}, {"8", Text::GlobalFutures}};
  return textOfCode(types, AccountType, AccountType) + QLatin1String(" (") + AccountNo + QLatin1Char(')');
}
