// DEMO with 10,000 orders or 2,000 holdings in one zone, and a server that reports 500 changes of them a second.
#pragma once

#include <atomic>
#include <thread>

#include "bench/DemoDesktop.h"
#include "bench/SampleOrders.h"

using namespace Qt::StringLiterals;

constexpr int kOrders = 10000, kHoldings = 2000, kPushesPerSecond = 500;

// Has the market do something so many times, at that rate.
class Pushes {
 public:
  Pushes(MarketThread& market, int count, std::function<void(PracticeMarket&, int turn)> push)
      : thread_([this, &market, count, push](const std::stop_token& stop) {
          const auto start = std::chrono::steady_clock::now();
          for (int turn = 0; turn < count && !stop.stop_requested(); ++turn) {
            std::this_thread::sleep_until(start + turn * std::chrono::microseconds(1'000'000 / kPushesPerSecond));
            market.run([&](PracticeMarket& m) { push(m, turn); });
          }
          areOver_ = true;
        }) {}

  bool areOver() const { return areOver_; }

 private:
  std::atomic<bool> areOver_ = false;
  std::jthread thread_;
};

inline QString accountOf(Zone zone) { return u"AccountID='880101' AccountType='%1' "_s.arg(zone.pick("M", "MG")); }

// The next time that it is asked.
inline void answerWith(PracticeMarket& market, const QString& request, int count,
                       const std::function<QString(int)>& attributes) {
  QString answer = u"<ANSWERS API=\"%1\">"_s;
  for (int i = 0; i < count; ++i) answer += u"<ROW "_s + attributes(i) + u"/>"_s;
  market.faults.answers.push_back({.request = request, .instead = answer + u"</ANSWERS>"_s});
}

// Orders are counted from 0; every fourth sample is global.
inline int sampleOf(Zone zone, int order) { return zone.pick(order / 3 * 4 + order % 3, order * 4 + 3); }
inline QString numberOf(Zone zone, int order) { return QString::number(sampleOrderNo(sampleOf(zone, order))); }

inline QString orderAt(Zone zone, int order) {
  QString row = QString::fromUtf8(sampleOrder(sampleOf(zone, order))).replace(u"0012345678"_s, kDemoAccount);
  if (zone.isGlobal()) row.replace(u"\"M\""_s, u"\"MG\""_s).replace(u"AAPL"_s, u"ACRN"_s);
  return row.mid(5).chopped(2);  // its attributes
}

inline QString fillOf(Zone zone, int order, int number) {
  return u"OrderNo='%1' SeqNo='%2' FillQty='100' Price='%3' Status='1' CounterPartyID='1234'"_s
      .arg(numberOf(zone, order))
      .arg(number)
      .arg(12.34 + number % 20 * 0.01);
}

// The day so far: a third of the orders have been filled, the first one in so many pieces.
inline void giveOrders(PracticeMarket& market, Zone zone, int fillsOfFirst = 1) {
  answerWith(market, u"ORDERS_LISTBYACCOUNTID"_s, kOrders, [&](int i) { return orderAt(zone, i); });
  answerWith(market, u"ORDERS_FILL_LISTBYACCOUNTID"_s, fillsOfFirst + kOrders / 3, [&](int i) {
    return i < fillsOfFirst ? fillOf(zone, 0, i + 1) : fillOf(zone, (i - fillsOfFirst + 1) * 3, 1);
  });
  // So that the latest orders stay in sight.
  market.settings.of(kDemoAccount)[u"HV_OPT_ORD_BOOK_NEW_ORDER_HIGHLIGHT"_s] = u"Y"_s;
}

struct OrderChange {
  QString orderNo;
  int version;
  QStringList pushes;

  void push(PracticeMarket& market) const {
    for (const QString& one : pushes) market.trading.pushToAccount(kDemoAccount, u"<ANSWER "_s + one + u"/>"_s);
  }
};

inline OrderChange orderUpdate(Zone zone, int order, int version, bool isFill) {
  OrderChange change{numberOf(zone, order), version, {}};
  if (isFill) change.pushes << u"API='PUSH_ORD_FIL_DET' "_s + fillOf(zone, order, version);
  change.pushes << u"API='%1' OrderNo='%2' VersionNo='%3' Price='12.35' OrderQty='9000' CumQty='%3' LeaveQty='1000' "
                   "Status='%4' ExecutedPrice='12.34' NetAmt='-12368.54' LastFillDT='20261228101112'"_s
                       .arg(isFill ? u"PUSH_ORD_FIL"_s : u"PUSH_ORD_STATUS_UPD"_s, change.orderNo)
                       .arg(version)
                       .arg(isFill ? 601 : 402);
  return change;
}

// New orders, fills and cancels, most of them among the latest orders, as on a real day.
inline OrderChange orderChange(Zone zone, int turn) {
  const int latest = kOrders + turn / 10;
  if (turn % 10 == 0) return {numberOf(zone, latest), 1, {u"API='PUSH_ORD_NEW' "_s + orderAt(zone, latest)}};
  return orderUpdate(zone, latest - (turn % 3 ? turn * 7 % 20 : int(turn * 7919LL % kOrders)), turn + 2, turn % 2);
}

inline QString holdingCode(int holding) { return QString::number(20000 + holding); }
inline QString exchangeOf(Zone zone) { return zone.pick(u"HKG"_s, u"USEX"_s); }

inline QString holdingAt(Zone zone, int holding, int turn) {
  const double price = 10 + (holding * 37 + turn) % 900 / 100.;
  return accountOf(zone) +
         u"Exchange='%6' Symbol='%1' Currency='%7' Ledger='%2' OnHand='%2' MaxSellLedger='%2' "
         "ClosingPrice='14' RTPx='%3' DlyPx='%3' RTMktVal='%4' RTCCYMV='%4' DlyMktVal='%4' "
         "DlyCCYMV='%4' PL_Realtime='%5' PL_Delay='%5'"_s.arg(holdingCode(holding))
             .arg(1000 + turn)
             .arg(price)
             .arg(price * 1000)
             .arg((price - 14) * 1000)
             .arg(exchangeOf(zone), zone.pick(u"HKD"_s, u"USD"_s));
}

inline void giveHoldings(PracticeMarket& market, Zone zone) {
  answerWith(market, u"INSTRUMENTBALANCE_LISTSEARCH"_s, kHoldings, [&](int i) { return holdingAt(zone, i, 0); });
  for (int i = 0; i < kHoldings; ++i) {
    Instrument share = *market.instruments.find(exchangeOf(zone), zone.pick(u"00728"_s, u"ACRN"_s));
    share.symbol = holdingCode(i);
    market.instruments.add(share);
  }
}

inline void awaitHoldings(Zone zone) {
  await("the holdings",
        [&] { return theApp().m_mainStorage.symbols.GetSymbol(holdingCode(kHoldings - 1), exchangeOf(zone)); });
}

// Every fifth is of the cash. Half of the others are for rows in sight.
inline void pushBalance(PracticeMarket& market, Zone zone, int turn, int firstInSight) {
  const int holding = turn % 2 ? firstInSight + turn % 30 : int(turn * 7919LL % kHoldings);
  market.trading.pushToAccount(
      kDemoAccount,
      turn % 5 ? u"<ANSWER API='PUSH_INS_BAL' %1/>"_s.arg(holdingAt(zone, holding, turn))
               : u"<ANSWER API='PUSH_CSH_ALL' %1 Currency='HKD' Ledger='%2'/>"_s.arg(accountOf(zone)).arg(turn));
}
