// A day of a hundred orders in both zones, after which every window says the same of cash, holdings and profit as the
// market does, to the cent, though nobody has pressed Refresh.
#include "controls/chart/CPieChartWnd.h"
#include "controls/text/ColourControls.h"
#include "orders/book/FillSummary.h"
#include "orders/book/OrderColumns.h"
#include "orders/change/CFillAvgView.h"
#include "platform/windows/KeyboardPlace.h"
#include "practice/clients/Valuation.h"
#include "program/BookJourney.h"
#include "shell/views/CChildFrame.h"
#include "support/ListControls.h"
#include "support/ListReading.h"
#include "support/PadControls.h"
#include "trading/OrderOpeners.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kOrders = 100;

// One after the other, some of them changed, filled in parts, refused or cancelled while the next ones come. Prices
// move meanwhile, and fill what they reach.
class Day {
 public:
  explicit Day(PracticeMarket& market) : market_(market) {}

  void placeNext() {
    static const std::pair<const char*, const char*> instruments[] = {
        {"HKG", "00728"}, {"USEX", "ACRN"}, {"SSE", "600018"}, {"USEX", "RVLT"},   {"HKG", "00005"}, {"USEX", "PBBL"},
        {"HKG", "02800"}, {"USEX", "GRNG"}, {"HKG", "08088"},  {"SZSE", "000651"}, {"HKG", "00941"}};
    const auto& [exchange, code] = instruments[placed_ % std::size(instruments)];
    Instrument& instrument = *market_.instruments.find(QLatin1String(exchange), QLatin1String(code));
    Order order = instrument.isAmerican() ? demoUsOrder(market_, 'B', code, 1, 1) : demoOrder(market_, 'B', code, 1, 1);
    order.instrument = &instrument;
    order.quantity = instrument.lotSize * (1 + placed_ % 3);
    if (code == "ACRN"_L1) order.quantity += 0.12345;
    const Holding& held = order.account->holdings[{instrument.exchange, instrument.symbol}];
    order.isBuy = placed_ % 3 == 0 || held.ledger - held.held < order.quantity;
    const int away = placed_ % 4;
    const TickTable& ticks = *instrument.ticks;
    order.price = order.isBuy ? ticks.down(instrument.quote.ask, away) : ticks.up(instrument.quote.bid, away);
    if (placed_ == kBigOrder) order.isBuy = true, order.quantity = 16e6, order.price = toPrice(0.045);
    const Order& first = market_.orders.placeInParts(std::move(order));
    numbers_ << first.number;
    ++placed_;
  }
  // What becomes of one that has been queued meanwhile.
  void goOn() {
    if (placed_ < kBehind) return;
    Order& order = *market_.orders.find(numbers_[placed_ - kBehind]);
    OrderDesk& desk = market_.orders;
    const TickTable& ticks = *order.instrument->ticks;
    if (placed_ % 5 == 0) market_.prices.move(*order.instrument, ticks.up(order.instrument->quote.last, placed_ % 7));
    if (!order.isInMarket() || order.pending) return;
    const double lot = order.instrument->lotSize;
    switch (placed_ % 6) {
      case 0:
        return desk.cancel(order);
      case 1:
        return desk.change(order, {order.quantity, ticks.down(order.price)});
      case 2:
        return desk.fill(order, std::min(lot, order.left()), order.price);
      case 3:
        desk.fill(order, std::min(lot, order.left()), ticks.down(order.price));
        return desk.fill(order, order.left(), order.price);
      case 4:
        return desk.reject(order, "EXCEEDPB", u"Exceed Buy Power"_s);
    }
  }
  bool isOver() const {
    return std::ranges::none_of(market_.orders.all(), [](const Order& order) {
      return order.pending || order.status == OrderStatus::New || order.status == OrderStatus::Credit;
    });
  }

 private:
  static constexpr int kBigOrder = 8, kBehind = 6;
  PracticeMarket& market_;
  QStringList numbers_;
  int placed_ = 0;
};

struct ZoneWindows {
  Zone zone;
  const char* accountType;
  WindowKind summary, cash, holdings;
};
const ZoneWindows kHongKong{Zone::HongKong, "M", WindowKind::CashSummaryView, WindowKind::CashBalanceView,
                            WindowKind::InstrumentBalanceView};
const ZoneWindows kGlobal{Zone::Global, "MG", WindowKind::CashSummaryGlobalView, WindowKind::CashBalanceGlobalView,
                          WindowKind::InstrumentBalanceGlobalView};

// What the market has of one account, as windows write it.
struct Truth {
  QString ledger, buyingPower, marketValue, netAssets, profit;
  std::map<QString, double> traded;  // money in and out, by currency
  double bought = 0, sold = 0;       // without fees, in the account's currency
  QStringList cash;

  Truth(PracticeMarket& market, const char* type) {
    const Account& account = *market.accounts.find(kDemoAccount, QLatin1String(type));
    const Valuation value(account, market.instruments);
    const QString base = account.baseCurrency();
    ledger = FormatAmount(value.ledger);
    buyingPower = FormatAmount(value.buyingPower);
    marketValue = FormatAmount(value.marketValue);
    netAssets = FormatAmount(value.ledger + value.marketValue);
    for (const auto& [currency, money] : account.cash) {
      traded[currency] = money.ledger - money.opening;
      if (money.ledger != 0) cash << FormatAmount(money.ledger);
    }
    cash.sort();
    double gain = 0;
    for (const auto& [key, holding] : account.holdings) {
      const Instrument& one = *market.instruments.find(key.exchange, key.symbol);
      if (holding.ledger == 0 && (account.isGlobal || holding.opening == 0)) continue;
      const double own = holding.ledger * (toDouble(one.quote.last) - holding.averageCost) + holding.profit;
      gain += RoundToDecimals(exchanged(RoundToDecimals(own, 2), one.currency, base), 2);
    }
    profit = FormatAmount(gain);
    std::map<QString, std::array<double, 2>> considerations;
    for (const Order& order : market.orders.all())
      if (order.account == &account) considerations[order.instrument->currency][order.isBuy] += order.consideration;
    for (const auto& [currency, sums] : considerations)
      for (const bool isBuy : {false, true})
        (isBuy ? bought : sold) += RoundToDecimals(exchanged(RoundToDecimals(sums[isBuy], 2), currency, base), 2);
  }
};

class AccountsAgreeJourney : public BookJourney {
 protected:
  AccountsAgreeJourney() {
    setSetting("HV_OPT_COMBINE_LAREGE_ORDER", "Y");
    setSetting("HV_OPT_CONFIRM_FLAG", "NNN");
    setSetting("HV_W_Wnd", "HV_W_OrdBkHK,HV_W_OrdBkGlobal,HV_W_OrdInputHK;Y");
    market.run([](PracticeMarket& m) { m.orders.stepMs = 1; });
  }

  void playTheDay() {
    std::optional<Day> day;
    market.run([&](PracticeMarket& m) { day.emplace(m); });
    for (int i = 0; i < kOrders; ++i) {
      market.run([&](PracticeMarket&) {
        day->placeNext();
        day->goOn();
      });
      Script::act(qApp, [] {});
    }
    ASSERT_TRUE(Script::waits([&] { return market.run([&](PracticeMarket&) { return day->isOver(); }); }));
  }

  // As the user does it, from a quote and with a key.
  void buyFromAQuote() {
    const int orders = timesAsked("ORDERS_CREATE");
    Script::act(qApp, [] {
      orderOpeners().OpenOrderFromQuote({.exchange = u"HKG"_s, .symbol = u"00700"_s, .quantity = 200, .price = 420});
    });
    const PadControls pad(*partsOf<COrderTicketView>(program->app().mainFrame()).at(0));
    ASSERT_TRUE(Script::waits([&] { return pad.quantity().value() == 200 && pad.price().value() == 420; }));
    press(Qt::Key_F5);
    ASSERT_TRUE(isAsked("ORDERS_CREATE", orders));
  }

  void goTo(const ZoneWindows& zone) {
    if (program->app().GetZone() == zone.zone) return;
    press(Qt::Key_G, Qt::ControlModifier);
    ASSERT_TRUE(Script::waits([&] { return program->app().GetZone() == zone.zone; }));
  }
  QWidget& open(WindowKind kind) { return *program->app().OpenWindow(kind)->GetActiveView(); }
  template <class View>
  static std::vector<View*> partsOf(const QWidget& window) {
    std::vector<View*> found;
    for (QWidget* child : window.findChildren<QWidget*>())
      if (auto* one = dynamic_cast<View*>(child)) found.push_back(one);
    return found;
  }

  // Waits until what the window says is what the market says.
  void agrees(const char* what, const std::function<QString()>& shown, const QString& truth) {
    if (!Script::waits([&] { return shown() == truth; }))
      ADD_FAILURE() << what << ": the window says " << qPrintable(shown()) << ", the market " << qPrintable(truth);
  }

  void checkBalances(const ZoneWindows& zone, const Truth& truth) {
    const QWidget &summary = open(zone.summary), &cash = open(zone.cash);
    const auto beside = [&summary](const char* label) {
      return [&summary, label] { return QString::fromStdString(valueBeside(summary, QLatin1String(label))); };
    };
    agrees("Integrated Balance, ledger", beside("Ledger"), truth.ledger);
    agrees("Integrated Balance, buying power", beside("Buying Power"), truth.buyingPower);
    agrees("Integrated Balance, market value", beside("Market Value"), truth.marketValue);
    agrees("Integrated Balance, net assets", beside("Projected Net Asset Value"), truth.netAssets);
    const auto ledgers = [&] {
      QStringList all;
      for (int i = 0; i < truth.cash.size(); ++i)
        all << valueOf(*partsOf<LabelValueGrid>(cash).at(0), QStringLiteral("Ledger"), i);
      all.sort();
      return all.join(u' ');
    };
    agrees("Cash Balance", ledgers, truth.cash.join(u' '));

    const ListControls holdings(open(zone.holdings));
    const auto figure = [&](const char* name) {
      return [&holdings, name] { return holdings.figure(QLatin1String(name)).text(); };
    };
    const QString currency = u"(%1) "_s.arg(zone.zone.currency());
    agrees("Instrument Balance, market value", figure("Market Value"), currency + truth.marketValue);
    agrees("Instrument Balance, profit", figure("Total PL"), currency + truth.profit);
    double rows = 0;
    for (const QString& value : holdings.column(u"Market Value"_s)) rows += shownNumber(value);
    EXPECT_EQ(FormatAmount(rows), truth.marketValue) << "the rows of Instrument Balance";
  }

  OrderBookView& bookOf(const ZoneWindows& zone) {
    return *static_cast<OrderBookView*>(orderBooksOf(zone.zone).GetActiveWindow()->GetActiveView());
  }
  // What the orders have cost and brought is what has gone from the cash, or come to it.
  void checkNetAmounts(const ZoneWindows& zone, const Truth& truth) {
    const OrderBookView& shownBook = bookOf(zone);
    const auto* orders = shownBook.findChild<CGridOrderBook*>();
    const auto netAmounts = [&] {
      std::map<QString, double> sums;
      for (int row = 0; row < orders->model()->rowCount(); ++row) {
        const COrders& order = *orders->record(row);
        const int column = shownBook.FindColumn(OrderColumn::NetAmount) - 1;
        const double net = shownNumber(orders->model()->index(row, column).data().toString());
        if (order.CumQty > 0) sums[order.Currency] += order.IsBuy ? -net : net;
      }
      return textOf(sums);
    };
    agrees("Order Book, net amounts", netAmounts, textOf(truth.traded));
  }
  static QString textOf(const std::map<QString, double>& sums) {
    QStringList texts;
    for (const auto& [currency, sum] : sums)
      if (sum != 0) texts << currency + FormatAmount(sum);
    return texts.join(u' ');
  }

  void checkPad(const Truth& truth) {
    const PadControls pad(*partsOf<COrderTicketView>(program->app().mainFrame()).at(0));
    const auto figure = [&pad](const char* name) { return [&pad, name] { return pad.figure(QLatin1String(name)); }; };
    agrees("order pad, buying power", figure("Buying Power"), truth.buyingPower);
    agrees("order pad, ledger", figure("Cash Ledger"), truth.ledger);
    agrees("order pad, net assets", figure("Proj. Asset Value"), truth.netAssets);
  }

  void checkTurnover(const Truth& truth) {
    const auto totals = partsOf<CColorStatic>(*partsOf<FillSummary>(*book).at(0));
    ASSERT_EQ(totals.size(), 2u);
    const QString turnover = FormatAmount(-truth.bought) + u'|' + FormatAmount(truth.sold);
    agrees(
        "Order Book, totals", [&] { return totals[0]->text() + u'|' + totals[1]->text(); }, turnover);

    Script::act(qApp, [] { CFillAvgView(0).exec(); });
    const auto lists = partsOf<GridView>(*program->await<CFillAvgView>());
    const auto sums = [&] { return QString::fromStdString(rowsOfList(*lists[1], {1, 2})).section(u"; "_s, 1, 1); };
    agrees("Average Price, sums", sums, turnover);
    QStringList averages = QString::fromStdString(rowsOfList(*lists[0], {0, 2, 3, 4})).split(u"; "_s);
    averages.sort();
    EXPECT_EQ(averages.join(u'\n').toStdString(), averagesInTheBook().join(u'\n').toStdString());
    press(Qt::Key_Escape);
    ASSERT_TRUE(Script::waits([] { return !platform::frontDialog(); }));
  }
  // Of the fills behind its rows: "00728|B|41.250000|2,500".
  QStringList averagesInTheBook() const {
    std::map<QString, std::pair<double, double>> fills;
    for (int row = 0; row < grid->model()->rowCount(); ++row)
      for (const COrdersFill* fill : grid->record(row)->GetFills()) {
        auto& [quantity, money] = fills[grid->record(row)->Symbol + u'|' + grid->record(row)->Side];
        quantity += fill->FillQty;
        money += fill->FillQty * fill->Price;
      }
    QStringList lines;
    for (const auto& [name, sum] : fills)
      lines << u"%1|%2|%3"_s.arg(name, FormatNumber(sum.second / sum.first, 6, true), FormatNumberTrimmed(sum.first));
    return lines;
  }
};

TEST_F(AccountsAgreeJourney, AfterAHundredOrdersEveryWindowSaysWhatTheMarketSays) {
  run([&] {
    for (const ZoneWindows& zone : {kGlobal, kHongKong}) {
      goTo(zone);
      for (const WindowKind kind : {zone.summary, zone.cash, zone.holdings}) open(kind);
    }
    const auto* assets = partsOf<CPieChartWnd>(open(WindowKind::AssetAllocationView)).at(0);
    buyFromAQuote();
    playTheDay();
    for (const ZoneWindows& zone : {kHongKong, kGlobal}) {
      SCOPED_TRACE(zone.accountType);
      const Truth truth = market.run([&](PracticeMarket& m) { return Truth(m, zone.accountType); });
      goTo(zone);
      checkBalances(zone, truth);
      checkNetAmounts(zone, truth);
      if (zone.zone.isGlobal()) continue;
      agrees(
          "Asset Allocation", [&] { return FormatAmount(assets->total()); }, truth.netAssets);
      checkPad(truth);
      checkTurnover(truth);
    }
  });
}

}  // namespace
