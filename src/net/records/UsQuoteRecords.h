// What the US markets say. Prices are in ten-thousandths.
#pragma once

#include "net/records/RecordFields.h"

// Sent for a registered symbol that exists.
struct UsSymbolRecord {
  static constexpr char Type[] = "U101";
  QString symbol;

  static void fields(auto& at, auto& r) { at(51, 8, r.symbol); }
};

struct UsQuoteRecord {
  static constexpr char Type[] = "U112";

  // A day has three, each with prices of its own: before, during and after the regular session.
  struct Phase {
    quint32 bid = 0;
    quint32 bidQueue = 0;
    quint32 ask = 0;
    quint32 askQueue = 0;
    quint32 nominal = 0;
    qint64 averagePrice = 0;  // in hundred-millionths
    qint32 change = 0;
    qint32 changePercent = 0;  // in ten-thousandths too

    static void fields(auto& at, auto& p) {
      at(0, p.bid);
      at(4, p.bidQueue);
      at(8, p.ask);
      at(12, p.askQueue);
      at(16, p.nominal);
      at(56, p.averagePrice);
    }
  };

  char phase = 0;  // 1 to 3: whose prices count
  char timeliness = ' ';
  bool isDelayed() const { return timeliness == 'D'; }
  QString symbol;
  Phase before;
  Phase regular;
  Phase after;
  quint32 open = 0;
  quint32 high = 0;
  quint32 low = 0;
  quint32 previousClose = 0;
  quint32 close = 0;
  qint64 volume = 0;

  static void fields(auto& at, auto& r) {
    at(11, r.phase);
    at(44, r.timeliness);
    at(52, 8, r.symbol);
    at(68, r.open);
    at.part(72, r.before);
    at(136, r.before.change);
    at(140, r.before.changePercent);
    at.part(152, r.regular);
    at(172, r.high);
    at(176, r.low);
    at(216, r.regular.change);
    at(220, r.regular.changePercent);
    at.part(236, r.after);
    at(304, r.after.change);
    at(308, r.after.changePercent);
    at(320, r.previousClose);
    at(328, r.close);
    at(340, r.volume);
  }
};
