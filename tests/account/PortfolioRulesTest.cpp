// Sums, markers, sales and spans of days: what the windows show is worked out without them.
#include "account/PortfolioFixture.h"
#include "account/holdings/HoldingFigures.h"
#include "account/holdings/HoldingSale.h"
#include "account/profit/ProfitRequests.h"
#include "account/view/MoneySum.h"

namespace {

struct PortfolioRules : PortfolioFixture {};

TEST_F(PortfolioRules, TenThousandAmountsAddUpToTheCent) {
  MoneySum sum;
  qint64 cents = 0;
  for (qint64 row = 1; row <= 10000; ++row) {
    const qint64 amount = (row * 7919 * 104729) % 9'999'999'999 * (row % 3 ? 1 : -1);
    cents += amount;
    sum.add(double(amount) / 100);
  }
  EXPECT_EQ(fixedText(sum.total(), 2).remove(u'.'), QString::number(cents));

  MoneySum nothing;
  for (const double amount : {0.3, -0.1, -0.2}) nothing.add(amount);
  EXPECT_FALSE(std::signbit(nothing.total())) << "it would be shown as a loss";
}

TEST_F(PortfolioRules, ProfitsComeIntoTheAccountsCurrency) {
  const struct {
    const char *currency, *accountType;
    double added;
  } cases[] = {{"HKD", "M", -100.5},  {"CNY", "M", -109.04}, {"USD", "M", -783.9}, {"USD", "MG", -100.5},
               {"HKD", "MG", -12.88}, {"CNY", "MG", -13.98}, {"JPY", "M", 0},      {"JPY", "unknown", -100.5}};
  for (const auto& [currency, accountType, added] : cases) {
    MoneySum sum;
    sum.addInBaseCurrency(-100.5, currency, accountType);
    EXPECT_EQ(sum.total(), added) << currency << " in " << accountType;
  }
}

TEST_F(PortfolioRules, LargeChangesOfAPriceAreMarked) {
  using enum ChangeMarker;
  const struct {
    double close, price;
    ChangeMarker marker;
  } cases[] = {{100, 104.6, None},      {100, 105.5, Gain},   {2, 2.11, Gain},   {100, 110, LargeGain},
               {100, 110.6, LargeGain}, {100, 94.6, None},    {100, 94.5, None}, {100, 92.5, Loss},
               {100, 90, LargeLoss},    {100, 88, LargeLoss}, {0, 50, None},     {100, 0, None}};
  CInstrumentBalance held;
  for (const auto& [close, price, marker] : cases) {
    held.ClosingPrice = close;
    held.CurPx = price;
    EXPECT_EQ(ChangeLevels::ofServer().markerOf(held), marker) << close << " to " << price;
  }
  file("GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingName='MarketPriceLossLv1' SettingCategory='SYSTEM' SettingValue=' 2% '/>"
       "<ROW SettingName='MarketPriceLossLv2' SettingCategory='SYSTEM' SettingValue=' '/></ANSWERS>");
  held.CurPx = 97;
  EXPECT_EQ(ChangeLevels::ofServer().markerOf(held), Loss);
}

TEST_F(PortfolioRules, WhatIsSoldFromAHolding) {
  using enum HoldingSale::Kind;
  const struct {
    const char* exchange;
    int lot;  // below 0: the instrument is not known
    double ledger, sellable;
    HoldingSale sale;
  } cases[] = {{"HKG", 500, 1250, 1250, {WholeLotsOnly, 1000, 250, "LL"}},
               {"SSE", 500, 1250, 1250, {Whole, 1250, 0, "EL"}},
               {"HKG", 500, 300, 300, {NothingToSell}},
               {"HKG", 500, 1000, 0, {NothingToSell}},
               {"HKG", 1000, 2000, 1000, {Whole, 1000, 0, "LL"}},
               {"HKG", 2000, 5'000'000'500, 5'000'000'500, {WholeLotsOnly, 5e9, 500, "LL"}},
               {"HKG", 0, 1000, 1000, {NotPossible}},
               {"HKG", -1, 1000, 1000, {NotPossible}},
               {"USEX", 1, 12.5, 0, {Whole, 12.5, 0, "PL"}},
               {"USEX", 100, 150, 0, {WholeLotsOnly, 100, 50, "PL"}},
               {"USEX", 1, -5, 5, {NothingToSell}},
               {"SGEX", 1, 0, 0, {NotPossible}}};
  for (const auto& one : cases) {
    const QByteArray code = QByteArray::number(qint64(&one - cases));
    SCOPED_TRACE(code.constData());
    if (one.lot >= 0) knowSymbol(one.exchange, code, "LotSize='" + QByteArray::number(one.lot) + "'");
    pushHolding(one.exchange, code,
                "Ledger='" + QByteArray::number(one.ledger, 'f') + "' MaxSellLedger='" +
                    QByteArray::number(one.sellable, 'f') + "'");
    const CInstrumentBalance& held = holding(one.exchange, code);
    const HoldingSale sale = saleOf(held, *Zone::named(held.Zone));
    EXPECT_EQ(std::tie(sale.kind, sale.quantity, sale.oddLot, sale.orderType),
              std::tie(one.sale.kind, one.sale.quantity, one.sale.oddLot, one.sale.orderType));
  }
}

TEST(DaysAskedFor, TransactionsSpanAtMost180Days) {
  const QDate now(2026, 12, 28);
  const auto ago = [&](int from, int to) { return DateSpan{now.addDays(-from), now.addDays(-to)}; };
  const struct {
    SpanEnd changed;
    DateSpan typed, kept;
  } cases[] = {{SpanEnd::From, ago(180, 0), ago(180, 0)},   {SpanEnd::From, ago(200, 0), ago(200, 20)},
               {SpanEnd::From, ago(10, 50), ago(10, 0)},    {SpanEnd::To, ago(100, 101), ago(281, 101)},
               {SpanEnd::To, ago(300, 119), ago(299, 119)}, {SpanEnd::To, ago(5, 1000), ago(1095, 1000)},
               {SpanEnd::To, ago(7, 7), ago(7, 7)}};
  for (const auto& one : cases)
    EXPECT_TRUE(afterChangeOf(one.changed, one.typed, transactionDays(now)) == one.kept) << &one - cases;
}

TEST(DaysAskedFor, ProfitsDoNotStartOnAWeekend) {
  const std::pair<QDate, int> cases[] = {
      {{2026, 12, 30}, 180}, {{2026, 12, 31}, 178}, {{2027, 1, 1}, 179}, {{2027, 1, 2}, 180}};
  for (const auto& [now, days] : cases) EXPECT_EQ(firstProfitSpan(now).from.daysTo(now), days);
}

TEST(ProfitSymbols, GetTheirZeros) {
  EXPECT_EQ(padSymbol("1", "HKG", Zone::HongKong), "00001");
  EXPECT_EQ(padSymbol("600", "SZSE", Zone::HongKong), "000600");
  EXPECT_EQ(padSymbol("1234567", "HKG", Zone::HongKong), "1234567");
  EXPECT_EQ(padSymbol("", "HKG", Zone::HongKong), "");
  EXPECT_EQ(padSymbol("ac", "USEX", Zone::Global), "ac");
}

}  // namespace
