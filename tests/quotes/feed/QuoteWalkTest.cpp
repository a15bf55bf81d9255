// Somebody looks through stocks faster than the servers answer, which come and go meanwhile. Whatever a window shows or
// hands to a pad belongs to the code that was chosen in it last, and in the end each shows just that.
//
// All chance comes from a seed. HALVEX_SEEDS=1-500 plays these instead of the usual few.
#include <random>

#include "controls/text/CPriceStatic.h"
#include "controls/text/CScrollerCtrl.h"
#include "net/records/MarketRecords.h"
#include "quotes/connect/CMultiQuoteView.h"
#include "quotes/connect/CQuoteSSEView.h"
#include "quotes/feed/FeedFixture.h"
#include "quotes/feed/StockQuote.h"
#include "quotes/hk/CMiniQuoteView.h"
#include "quotes/panels/BookPanels.h"
#include "quotes/panels/CodeEdit.h"
#include "resources/Text.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

using Codes = std::array<int, 4>;
constexpr Codes kHongKong{1, 5, 700, 9988}, kMainland{2, 651, 600018, 600519};
constexpr int kNoSuchCode = 77;

// Each price tells whose it is.
quint32 priceOf(int code) { return quint32(code) * 10 + 10; }
QString priceText(int code) { return quotedPrice(fromThousandths(priceOf(code))); }

// A server whose answers take their time.
struct SlowServer {
  TestFeedServer& server;
  const char source;
  size_t read = 0;
  std::vector<int> owed;
  quint64 sequence = 0;

  void listen() {
    for (; read < server.requests.size(); ++read) {
      const XmlNode& request = server.requests[read];
      if (source == 'A' && request.is("DFLOGON")) server.send(MarketStatusRecord{.market = u"MAIN"_s, .isReady = true});
      const int code = request.attr("Code").toInt();
      if (request.name().startsWith(u"DFREGISTER") && request.attr("Type") == u"E" && code != kNoSuchCode)
        owed.push_back(code);
    }
    if (!server.last) owed.clear();
  }
  void answerNext() {
    const int code = owed.front();
    owed.erase(owed.begin());
    const QString name = QString::number(code);
    server.send(StockRecord{.code = name, .market = code < 600000 ? "ASZR" : "ASHR", .englishName = name}, source);
    server.send(QuoteRecord{.sequence = ++sequence, .code = code, .nominal = priceOf(code), .bid = priceOf(code)},
                source);
  }
};

struct QuoteWalk : FeedFixture {
  struct Window {
    CProcessorView* view;
    const Codes* codes;
    int chosen = 0;
  };

  std::mt19937 dice;
  SlowServer forMainland{feed, 'B'}, forHongKong{distributor, 'A'};
  std::vector<Window> windows;
  CMultiQuoteView* list = nullptr;
  QSet<int> listed;
  QStringList story;

  explicit QuoteWalk(int seed) : dice(unsigned(seed)) {}

  int roll(int sides) { return int(dice() % unsigned(sides)); }
  int anyOf(const Codes& codes) { return roll(8) ? codes[size_t(roll(4))] : kNoSuchCode; }
  bool isTile(const Window& window) const { return window.codes == &kMainland; }
  GridView& grid() const { return *list->findChild<GridView*>(); }
  int codeInRow(int row) const { return grid().model()->index(row, 1).data().toString().toInt(); }

  void openWindows() {
    auto& first = openQuotes<CMiniQuoteView>(WindowKind::MiniQuoteView);
    serve(true);
    auto& second = openQuotes<CMiniQuoteView>(WindowKind::MiniQuoteView);
    list = &openQuotes<CMultiQuoteView>(WindowKind::MultiQuoteView);
    app.m_commands.run(opening(WindowKind::QuoteSSEView));
    windows = {{&first, &kHongKong}, {&second, &kHongKong}, {app.mainFrame().findChild<CQuoteSSEView*>(), &kMainland}};
  }

  void serve(bool withAllAnswers) {
    settle();
    for (SlowServer* server : {&forMainland, &forHongKong}) {
      server->listen();
      while (!server->owed.empty() && (withAllAnswers || roll(2))) server->answerNext();
    }
    settle();
  }

  void typeInto(Window& window) {
    window.chosen = anyOf(*window.codes);
    story << u"type %1"_s.arg(window.chosen);
    enterCode(*window.view, QString::number(window.chosen));
  }
  // Without Enter.
  void typeAndLeave(Window& window) {
    window.chosen = anyOf(*window.codes);
    story << u"leave %1"_s.arg(window.chosen);
    auto* edit = window.view->findChild<CodeEdit*>();
    edit->setFocus();
    edit->selectAll();
    QTest::keyClicks(edit, QString::number(window.chosen));
    grid().setFocus();
  }
  void chooseInPad(const Codes& codes) {
    const int code = codes[size_t(roll(4))];
    story << u"pad %1"_s.arg(code);
    const bool isMainland = &codes == &kMainland;
    app.ShowSymbolInQuotes(QString::number(code).rightJustified(isMainland ? 6 : 5, u'0'));
    if (isMainland) listed << code;
    for (Window& window : windows)
      if (auto* mini = qobject_cast<CMiniQuoteView*>(window.view); mini && mini->isLinked() && !isMainland)
        window.chosen = code;
  }
  void addToList() {
    const int code = anyOf(kMainland);
    story << u"list %1"_s.arg(code);
    enterCode(*list, QString::number(code));
    if (code != kNoSuchCode) listed << code;
  }
  void removeFromList() {
    if (grid().model()->rowCount() == 0) return;
    const auto code = codeInRow(roll(grid().model()->rowCount()));
    story << u"remove %1"_s.arg(code);
    listed.remove(code);
    // Another row that comes right then holds the click back, and the user clicks again.
    for (int times = 0; times < 2; ++times)
      for (int row = 0; row < grid().model()->rowCount(); ++row) {
        if (codeInRow(row) != code) continue;
        clock.advance(1s);  // not the second click of a double one
        clickCell(grid(), row, 0);
        break;
      }
  }
  void link(const Window& window) {
    if (isTile(window)) return;
    story << u"link"_s;
    buttonOf(*window.view, u"Follow the symbol of the order pad"_s).click();
  }
  void cut(TestFeedServer& server) {
    story << u"cut"_s;
    if (server.last) server.last->abort();
  }
  void wait() {
    story << u"wait"_s;
    clock.advance(std::chrono::seconds(1 + roll(12)));
  }
  void takePrice(const Window& window) {
    const double shown = priceIn(window).isEmpty() ? 0 : fromThousandths(priceOf(window.chosen));
    takeFills();
    if (isTile(window)) {
      buttonOf(*window.view, u"Quick Sell"_s).click();
    } else {
      QTest::mouseClick(partsOf<BestPrice>(*window.view).front(), Qt::LeftButton);
      QTest::mouseDClick(partsOf<BestPrice>(*window.view).front(), Qt::LeftButton);
    }
    const QString fill = takeFills().join(u", ");
    story << u"take "_s + fill;
    if (fill.isEmpty()) return;
    EXPECT_EQ(fill.section(u' ', 2, 2).toInt(), window.chosen);
    EXPECT_EQ(fill.section(u' ', 4, 4).toDouble(), shown);
  }

  void act() {
    Window& window = windows[size_t(roll(3))];
    switch (roll(12)) {
      case 0:
        return typeAndLeave(window);
      case 1:
        return chooseInPad(*window.codes);
      case 2:
        return link(window);
      case 3:
        return cut(isTile(window) ? feed : distributor);
      case 4:
        return wait();
      case 5:
        return takePrice(window);
      case 6:
      case 7:
        return addToList();
      case 8:
        return removeFromList();
      default:
        return typeInto(window);
    }
  }

  QString priceIn(const Window& window) const {
    if (!isTile(window)) return partsOf<BestPrice>(*window.view).front()->cell(0, 0).text;
    return partsOf<CPriceStatic>(*window.view).front()->text();
  }
  bool saysUnknown(const Window& window) const {
    const QString sentence = u"No quotes received for this symbol"_s;
    return isTile(window) ? partsOf<CScrollerCtrl>(*window.view).front()->accessibleName() == sentence
                          : says(*window.view, sentence);
  }

  void checkWhatIsShown() {
    for (const Window& window : windows)
      if (const QString price = priceIn(window); !price.isEmpty()) {
        EXPECT_EQ(price.toStdString(), priceText(window.chosen).toStdString());
      }
    for (int row = 0; row < grid().model()->rowCount(); ++row) {
      const QString price = grid().model()->index(row, 3).data().toString();
      EXPECT_TRUE(listed.contains(codeInRow(row))) << codeInRow(row);
      EXPECT_TRUE(price == priceText(codeInRow(row)) || price == u"0.000") << codeInRow(row) << qPrintable(price);
    }
  }
  void rest() {
    clock.advance(5s);
    letTimePass(30);
    serve(true);
  }
  // However late the line has come back.
  void awaitPricesAndRows() {
    for (const Window& window : windows) {
      const auto price = [&] {
        clock.advance(1s);
        serve(true);
        return priceIn(window);
      };
      const bool isKnown = window.chosen != 0 && window.chosen != kNoSuchCode;
      EXPECT_TRUE(comesTo(price, isKnown ? priceText(window.chosen) : QString()));
    }
    const auto hasAllRows = [&] {
      clock.advance(1s);
      serve(true);
      return grid().model()->rowCount() == listed.size();
    };
    EXPECT_TRUE(waitFor(hasAllRows)) << grid().model()->rowCount() << " rows in place of " << listed.size();
  }
  void checkWhatIsUnknown() {
    for (const Window& window : windows) EXPECT_EQ(saysUnknown(window), window.chosen == kNoSuchCode) << window.chosen;
    const QString unknown = partsOf<ErrorLine>(*list).front()->text();
    EXPECT_TRUE(unknown.isEmpty() || unknown == u"No quotes received for this symbol: %1"_s.arg(kNoSuchCode))
        << qPrintable(unknown);
  }

  void TestBody() override {
    openWindows();
    for (int step = 0; step < 60 && !HasFailure(); ++step) {
      act();
      serve(false);
      checkWhatIsShown();
    }
    for (int i = 0; i < 4; ++i) rest();
    awaitPricesAndRows();
    for (int i = 0; i < 2; ++i) rest();
    checkWhatIsUnknown();
  }
};

}  // namespace

TEST(QuoteWindows, ShowWhatWasChosenInThem) {
  const QString seeds = qEnvironmentVariable("HALVEX_SEEDS", u"1-4"_s);
  for (int seed = seeds.section(u'-', 0, 0).toInt(); seed <= seeds.section(u'-', -1).toInt(); ++seed) {
    QuoteWalk walk(seed);
    walk.TestBody();
    if (HasFailure()) FAIL() << "seed " << seed << ": " << qPrintable(walk.story.join(u", "));
  }
}
