// Records about a whole market, and those that change the connection itself.
#pragma once

#include "net/records/RecordFields.h"

// "MAIN" and "HSIF" each follow a logon: only what is registered after them is sent.
struct MarketStatusRecord {
  static constexpr char Type[] = "2204";
  QString market;
  bool isReady = false;

  static void fields(auto& at, auto& r) {
    at(":99132:", r.market);
    at(":99133:", r.isReady);
  }
};

struct IndexRecord {
  static constexpr char Type[] = "2412";
  QString index;
  qint64 value = 0;  // in ten-thousandths, as is the next
  qint64 change = 0;

  static void fields(auto& at, auto& r) {
    at(55, 11, r.index);
    at(75, r.value);
    at(83, r.change);
  }
};

struct TurnoverRecord {
  static constexpr char Type[] = "2414";
  QString market;       // "MAIN", "GEM", "ETS", "NASD"
  qint64 turnover = 0;  // in thousandths

  static void fields(auto& at, auto& r) {
    at(55, 8, r.market);
    at(63, r.turnover);
  }
};

struct IndexContractRecord {
  static constexpr char Type[] = "4112";
  qint32 contract = 0;  // 1 this month's, 2 the next one's
  qint32 price = 0;
  qint32 previousPrice = 0;

  static void fields(auto& at, auto& r) {
    at(52, r.contract);
    at(60, r.price);
    at(64, r.previousPrice);
  }
};

// The server has reset these figures to 0.
struct ResetRecord {
  static constexpr char Type[] = "2500";
  char what = '1';  // '1' index and turnover, '6' index contracts

  static void fields(auto& at, auto& r) { at(10, r.what); }
};

// The feed's records are encrypted in another way from here on.
struct KeyRecord {
  static constexpr char Type[] = "0500";
  char what = 'B';  // 'K' a new key, 'V' a new IV, 'B' both
  QByteArray key;
  QByteArray iv;
  bool hasKey() const { return what == 'K' || what == 'B'; }
  bool hasIv() const { return what == 'V' || what == 'B'; }

  static void fields(auto& at, auto& r) {
    at(51, r.what);
    if (r.hasKey()) at(52, 16, r.key);
    if (r.hasIv()) at(68, 16, r.iv);
  }
};
