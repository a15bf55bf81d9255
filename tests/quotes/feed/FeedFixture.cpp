#include "quotes/feed/FeedFixture.h"

#include <QAbstractButton>
#include <QLabel>

#include "core/Deployment.h"
#include "quotes/Quotes.h"
#include "quotes/panels/CodeEdit.h"
#include "shell/app/SessionStart.h"
#include "trading/OrderOpeners.h"

using namespace Qt::StringLiterals;

namespace {

struct ListeningPad : CProcessorView, OrderTarget {
  explicit ListeningPad(QStringList& fills) : fills(fills) {}
  CProcessorView& GetView() override { return *this; }
  void FillOrder(const OrderFillRequest& order) override {
    fills << u"%1 %2 %3 %4 %5"_s.arg(order.zone.name(), order.exchange, order.symbol, order.side == BuySide ? "B" : "S")
                 .arg(order.price, 0, 'g', 10);
    if (!order.isChoiceCertain) fills.last() += u" uncertain"_s;
  }
  void RequestQuotePrice(const MarketPriceRequestContext&) override {}
  void ActivateOrderPad() override {}
  QStringList& fills;
};

struct RecordingCounter : OrderCounter {
  explicit RecordingCounter(CounterRecord& record) : record(record) { record.counter = this; }
  bool place(const CounterOrder& order) override {
    if (!order.isAutomatic && record.underConfirmation) std::exchange(record.underConfirmation, {})();
    if (!record.isLinkUp || (order.isStillWanted && !order.isStillWanted())) return false;
    const QString other = order.kind == CounterOrder::Kind::OddLot
                              ? u"#%1 from %2"_s.arg(order.matchingRefNo, order.counterPartyId)
                              : u"%1 by %2"_s.arg(order.code, order.greyBroker);
    record.orders
        << u"%1 %2@%3 %4"_s.arg(order.side == BuySide ? "B" : "S").arg(order.quantity).arg(order.price).arg(other);
    return true;
  }
  bool isSending(OrderSide) const override { return false; }
  CounterRecord& record;
};

struct RecordingCounters : OrderCounters {
  explicit RecordingCounters(CounterRecord& record) : record(record) {}
  std::unique_ptr<OrderCounter> open(CProcessorView&, QList<const QWidget*>) override {
    return std::make_unique<RecordingCounter>(record);
  }
  CounterRecord& record;
};

}  // namespace

FeedFixture::FeedFixture() {
  feed.greeting = distributor.greeting = kGreeting;
  Deployment::use({.feedServers = feed.address()});
  setSetting("HV_OPT_MINIQUOTE_ADDRESS", distributor.address());
  setSetting("HV_W_Wnd", u";Y"_s);
  file("SPREADTABLE_LISTALL",
       "<ANSWERS><ROW Exchange='HKG' SpreadTableCode='1' FromPrice='0.01' ToPrice='10' SpreadValue='0.01'/>"
       "<ROW Exchange='HKG' SpreadTableCode='1' FromPrice='10' ToPrice='20' SpreadValue='0.02'/></ANSWERS>");
  app.m_features.keep<OrderOpeners>(app);
  registerQuotes(app);
  app.m_features.keep<RecordingCounters>(counter);
  for (const WindowRow& row : WindowCatalogue::rows())
    if (row.keeper == WindowRow::OrderPads)
      app.m_windows.provide(row.kind, [this] { return new ListeningPad(fills_); });
  SetUpWindowPools(app, true);
  settle();
  app.mainFrame().activateWindow();
  EXPECT_TRUE(waitFor([this] { return app.mainFrame().isActiveWindow(); }));
  gate.requests.clear();
}

FeedFixture::~FeedFixture() {
  app.mainFrame().desktop().closeAll();
  Deployment::use({});
}

void FeedFixture::awaitLine(QWidget& window, bool isConnected) {
  const auto isThere = [&] {
    return isConnected ? !says(window, u"Quotes cut off"_s) && !says(window, u"Connecting...."_s)
                       : says(window, u"Quotes cut off"_s);
  };
  EXPECT_TRUE(waitFor(isThere)) << (isConnected ? "The line has not come" : "The window does not show the cut");
}

void FeedFixture::cutAndMend(TestFeedServer& server, QWidget& window, const std::function<void()>& meanwhile) {
  server.last->abort();
  awaitLine(window, false);
  meanwhile();
  server.requests.clear();
  clock.advance(std::chrono::seconds(15));
  awaitLine(window, true);
  EXPECT_TRUE(waitFor([&] { return !server.requests.empty(); }));
}

void FeedFixture::enterCode(QWidget& window, const QString& code) {
  auto* edit = window.findChild<CodeEdit*>();
  app.mainFrame().activateWindow();  // nobody does that here after a dialog
  ASSERT_TRUE(waitFor([this] { return app.mainFrame().isActiveWindow(); }));
  platform::MdiFrame::around(&window)->activate();
  edit->setFocus();
  edit->selectAll();
  QTest::keyClicks(edit, code);
  QTest::keyClick(app.mainFrame().windowHandle(), Qt::Key_Return);
}

void FeedFixture::knowSymbol(const QByteArray& attributes) {
  file("SYMBOL_LISTSINGLE", "<ANSWER " + attributes + "/>");
}

void FeedFixture::setSetting(const char* name, const QString& value) {
  app.m_mainStorage.accounts.SetSetting(QLatin1String(name), value);
  app.m_mainStorage.options.LoadFromSettings();
}

QString FeedFixture::setting(const char* name) const {
  const CAccountSettings* found = app.m_mainStorage.accounts.GetSetting(QLatin1String(name));
  return found ? found->SettingValue : QString();
}

QStringList FeedFixture::takeFills() { return std::exchange(fills_, {}); }

testing::AssertionResult FeedFixture::comesTo(const std::function<QString()>& read, const QString& wanted) {
  if (waitFor([&] { return read() == wanted; })) return testing::AssertionSuccess();
  return testing::AssertionFailure() << '"' << qPrintable(read()) << "\" in place of \"" << qPrintable(wanted) << '"';
}

testing::AssertionResult FeedFixture::hears(const TestFeedServer& server, const char* request, const QString& wanted) {
  return comesTo([&] { return server.seen(request).join(u", "); }, wanted);
}

QString FeedFixture::rowOf(const QuoteTable& table, int row) {
  QStringList cells;
  for (int column = 0; column < table.columnCount(); ++column) cells << table.cell(row, column).text.trimmed();
  return cells.join(u'|');
}

QString FeedFixture::figureOf(const QWidget& window, const QString& label) {
  for (const QuoteTable* table : window.findChildren<QuoteTable*>())
    for (int row = 0; row < table->rowCount(); ++row)
      if (table->cell(row, 0).text == label) return table->cell(row, 1).text;
  return u"no such row"_s;
}

QString FeedFixture::cellsOf(const GridView& grid, std::initializer_list<int> columns) {
  QStringList rows;
  for (int row = 0; row < grid.model()->rowCount(); ++row) {
    QStringList cells;
    for (const int column : columns) cells << grid.model()->index(row, column).data().toString();
    rows << cells.join(u'|');
  }
  return rows.join(u"; ");
}

bool FeedFixture::isGrey(const GridView& grid, int row, int column) {
  const auto& rows = *static_cast<const GridModel*>(grid.model());
  return rows.cell(rows.record(row), column).ink == look::kInkOff;
}

void FeedFixture::clickCell(GridView& grid, int row, int column) {
  QTest::mouseClick(grid.viewport(), Qt::LeftButton, {}, grid.visualRect(grid.model()->index(row, column)).center());
}

bool FeedFixture::says(const QWidget& window, const QString& sentence) {
  return std::ranges::any_of(window.findChildren<QLabel*>(), [&](const QLabel* label) {
    return label->isVisibleTo(&window) && label->text() == sentence;
  });
}

QAbstractButton& FeedFixture::buttonOf(const QWidget& window, const QString& caption) {
  for (QAbstractButton* button : window.findChildren<QAbstractButton*>())
    if (button->text() == caption || button->toolTip() == caption) return *button;
  qFatal("There is no button \"%s\"", qPrintable(caption));
}
