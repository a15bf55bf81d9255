// What the server says about the user who has logged on, their accounts and what belongs to them.
//
// Times are seconds as in core/Format.h, 0 for none.
#pragma once

#include "model/schema/EntitySchema.h"

// A trading account.
class CAccount : public Entity<CAccount> {
 public:
  QString AccountID;
  QString AccountNature, AccountName, AccountShortName, HandlingAE, Restriction, Comment, Remark, Status;
  QString LanguagePreferences;
  int MaxOrderPartition = 1;
  QString BusinessNature;
  qint64 LastUpdateConfirmationTime = 0;
  bool IsBlockPPS = false;
  QString ConfirmationChannel, NotifyType;

  int UserLevel = 0;  // 1 for "S", 2 for "P"; kept when BusinessNature does not tell
  // Set by the first row that has the flag, and not cleared by later rows.
  bool IsAccountNature4 = false;
  bool IsBusinessNatureFlag4 = false, IsBusinessNatureFlag9 = false, IsBusinessNatureFlag10 = false;
  // The flags of NotifyType and ConfirmationChannel one by one, for the options page to change.
  bool NotifyType1 = false, NotifyType2 = false, NotifyType3 = false, NotifyType4 = false;
  bool ConfirmationChannel1 = false, ConfirmationChannel2 = false, ConfirmationChannel3 = false,
       ConfirmationChannel4 = false, ConfirmationChannel5 = false;

  bool MayUseAlgo() const;

  // As the server wants them back: a "Y" or "N" for each flag.
  QString GetNotifyTypeText() const;
  QString GetConfirmationChannelText() const;

  void Derive();
  static const EntitySchema<CAccount>& schema();
};

// A trading account's type: cash, margin and the like, with its limits and what may be traded.
class CAccountType : public Entity<CAccountType> {
 public:
  QString AccountID, AccountType;
  QString AcctName, AcctShortName;
  bool MarginableAccount = false;
  QString EmailStatement, HardCopyStatement, Restriction;
  double SpecialLimit = 0, SpecialLimitCNY = 0, CreditLimit = 0;
  QString AccountTypeStatus, AccountClassID, BCAN, StatusFlag;

  bool StatusFlag15 = false, StatusFlag17 = false, StatusFlag18 = false;

  // May instruments of this type be traded?
  bool IsCbbcFlagSet() const;           // CBBC
  bool IsWarrantFlagSet() const;        // WRNT
  bool IsEtfFlagSet() const;            // ETF
  bool IsLeveragedFlagSet() const;      // LVRGED
  bool IsInlineWarrantFlagSet() const;  // INWRNT
  bool IsCryptoFlagSet() const;         // CRYPTO
  bool IsTBondFlagSet() const;          // TBOND
  bool IsOptionFlagSet() const;         // options
  bool IsGlobalFlagSet() const;         // anything in the global markets
  bool IsRestrictionFlag20Set() const;

  void Derive();
  static const EntitySchema<CAccountType>& schema();
};

class CAccountBank : public Entity<CAccountBank> {
 public:
  QString AccountID, AccountType;
  QString BankID, BankAccountID, Currency;
  bool IsDefault = false;
  QString BankName, BankName1, BankName2;

  static const EntitySchema<CAccountBank>& schema();
};

class CAccountContact : public Entity<CAccountContact> {
 public:
  QString AccountID, AccountType, SeqNo;
  QString ContactType;
  bool DefaultFlag = false;
  QString AddressType, PhoneType, Details, CountryID, Attention;

  static const EntitySchema<CAccountContact>& schema();
};

// The subscription to real-time quotes.
class CAccountQuote : public Entity<CAccountQuote> {
 public:
  QString AccountID;
  QString QuoteProvider, QuoteID, PIN;
  qint64 StartDate = 0, EndDate = 0;
  int QuoteCount = 0;
  QString Remark;
  bool WithinRanage = false;

  static const EntitySchema<CAccountQuote>& schema();
};

class ClientQuoteUsage : public Entity<ClientQuoteUsage> {
 public:
  QString ClientCode;
  QString Type, Status;
  int FreeCount = 0, QuoteCount = 0;
  qint64 NonPIExpiryDate = 0, PIExpiryDate = 0, LastUpdateTime = 0;

  static const EntitySchema<ClientQuoteUsage>& schema();
};

// A price alert.
class CAccountTriggerPrice : public Entity<CAccountTriggerPrice> {
 public:
  QString AccountID, AccountType, Exchange, Symbol;
  int SeqNo = 0;
  QString Type;
  double Price = 0, Percentage = 0;
  QString TriggerPriceSession, TriggerCondition;
  qint64 EffectiveDateTo = 0;
  QString Status;
  qint64 TriggeredDateTime = 0, AcknowledgedDateTime = 0;
  QString StatusFlag, Comment;
  qint64 NotifyDateTime = 0;

  bool IsStatusFlag1Set() const;
  bool IsStatusFlag2Set() const;

  static const EntitySchema<CAccountTriggerPrice>& schema();
  static const PushRules<CAccountTriggerPrice>& pushes();
};

// The right to trade with one grey-market broker.
class CClientGreyMkt : public Entity<CClientGreyMkt> {
 public:
  QString ClientCode, GMBrk;
  bool Blocked = false;

  static const EntitySchema<CClientGreyMkt>& schema();
};

class CUserRestrictedExchange : public Entity<CUserRestrictedExchange> {
 public:
  QString UserID, Exchange;

  static const EntitySchema<CUserRestrictedExchange>& schema();
};

// A Hong Kong and a global account that belong together.
class CEAccount : public Entity<CEAccount> {
 public:
  QString ClientCode, HAccountID, HAccountType, GAccountID, GAccountType, AccountID, AccountType;
  bool IsGlobal = false;
  QString SIPCType;

  static const EntitySchema<CEAccount>& schema();
};

// An account at the brokerage that money can be moved to.
class CNorlaAccount : public Entity<CNorlaAccount> {
 public:
  QString ClientCode, AccountNo, AccountType, RunnerCode;
  bool IsSP = false;

  QString GetAccountTypeText() const;  // "Cash (123)"

  static const EntitySchema<CNorlaAccount>& schema();
};

// A service that an account has or may apply for.
class CAccountService : public Entity<CAccountService> {
 public:
  QString AccountID, AccountType, ServiceID;
  QString Status = QStringLiteral("0");
  QString Remark, UpdatedBy, StatusFlag;
  qint64 LastUpdateDateTime = 0, LastApplyDateTime = 0;

  bool IsOffered() const;  // true until the user has answered the offer

  static const EntitySchema<CAccountService>& schema();
};

// One of the user's own settings, which the server keeps for them.
class CAccountSettings : public Entity<CAccountSettings> {
 public:
  QString AccountID, SettingName;
  QString SettingValue;

  static const EntitySchema<CAccountSettings>& schema();
};
