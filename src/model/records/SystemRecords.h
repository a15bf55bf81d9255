// Data of the server for all clients: notices, settings, the calendar, and patterns for error texts.
#pragma once

#include "model/schema/EntitySchema.h"

class CNotice : public Entity<CNotice> {
 public:
  QString NoticeID;
  QString LanguageCode, Title, Detail;

  int LanguageIndex = 0;  // English unless the code is known

  void Derive();
  static const EntitySchema<CNotice>& schema();
};

class CAdvertisement : public Entity<CAdvertisement> {
 public:
  QString AdsID;
  QString LanguageCode, Title, Detail;

  int LanguageIndex = 0;  // Traditional Chinese unless the code is known

  void Derive();
  static const EntitySchema<CAdvertisement>& schema();
};

// A recommended item.
class CHotPick : public Entity<CHotPick> {
 public:
  QString HotPickID;
  QString Title, Detail, Title1, Detail1, Title2, Detail2;
  QString Status;
  bool IsViewed = false;
  qint64 Date = 0, EffectiveFrom = 0, EffectiveTo = 0;

  static const EntitySchema<CHotPick>& schema();
  static const PushRules<CHotPick>& pushes();
};

class CGeneralSettings : public Entity<CGeneralSettings> {
 public:
  QString SettingName, SettingCategory;
  QString SettingValue;

  static const EntitySchema<CGeneralSettings>& schema();
};

// A day that differs from the usual on an exchange.
class CExchangeCalendarStatus : public Entity<CExchangeCalendarStatus> {
 public:
  QString Exchange;
  qint64 Date = 0;
  bool IsTradeDate = false, IsHalfDay = false;
  bool NeedNotifiy = false;  // the user must be told

  static const EntitySchema<CExchangeCalendarStatus>& schema();
};

class CLogonHistory : public Entity<CLogonHistory> {
 public:
  int SeqNo = 0;
  qint64 DateTime = 0;
  QString Action, IPAddress;

  QString GetActionText() const;
  static const EntitySchema<CLogonHistory>& schema();
};

// What users are told in place of a technical error text that fits `Pattern`. Each "%s" in a description stands for
// what the pattern's next group has caught.
class ErrorCodeRecord : public Entity<ErrorCodeRecord> {
 public:
  QString ErrorCode;
  QString Category, Pattern, DescENG, DescCHT, DescCHS, ActionCode;

  void Derive();
  static const EntitySchema<ErrorCodeRecord>& schema();
};
