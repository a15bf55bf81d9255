// The grey-market mart: whose prices it shows, and what its order box hands to the counter.
#include <QComboBox>
#include <QTextEdit>
#include <QTimer>

#include "controls/edit/CFloatEdit.h"
#include "net/records/MarketRecords.h"
#include "platform/windows/KeyboardPlace.h"
#include "quotes/disclaimers/Disclaimers.h"
#include "quotes/feed/FeedFixture.h"
#include "quotes/greymarket/CCorvanMartQuoteView.h"
#include "quotes/greymarket/MartOrderBox.h"
#include "quotes/panels/BookPanels.h"
#include "quotes/panels/SummaryTable.h"
#include "quotes/panels/TradeTable.h"
#include "resources/Text.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

struct Mart : FeedFixture {
  CCorvanMartQuoteView* view = nullptr;
  QuoteRecord quote{.code = 8123, .nominal = 10'000, .bid = 10'040, .ask = 10'060, .turnover = 1'234'567};

  Mart() {
    loadLists();
    view = &openQuotes<CCorvanMartQuoteView>(WindowKind::CorvanMartQuoteView);
    EXPECT_TRUE(hears(feed, "DFREGISTER", u"8123 E CORVAN"_s));
  }
  void loadLists() {
    file("EXCHANGESTATUS_LISTALL", "<ANSWERS><ROW Exchange='HKG' Description='TRADE' Plus1='20261229'/></ANSWERS>");
    addStock("08123", "20261229");
    addStock("08124", "20261229");
    addStock("09000", "20261230");
    file("GREY_MKT_BROKER_LISTALL",
         "<ANSWERS><ROW GMBrk='C' Name='Corvan' MDFSource='CORVAN' Enable='Y' AutoMatch='Y' ListSeq='2'"
         " Disclaimer='QXQgeW91cnxvd24gcmlzaw=='/>"
         "<ROW GMBrk='D' Name='Drav' MDFSource='DRAV' Enable='Y' AutoMatch='Y' ListSeq='3'/>"
         "<ROW GMBrk='M' Name='By hand' Enable='Y' AutoMatch='N'/><ROW GMBrk='O' Name='Off' Enable='N' AutoMatch='Y'/>"
         "<ROW GMBrk='X' Name='House' Enable='Y' AutoMatch='Y' InternalUse='Y'/></ANSWERS>");
  }
  void addStock(const QByteArray& code, const QByteArray& listing) {
    knowSymbol("Symbol='" + code + "' Exchange='HKG' SymbolShortName='SAMPAN' LotSize='1000' SpreadTableCode='1' " +
               "IsGreyMkt='Y' ListingDate='" + listing + "'");
  }
  void sendAll(char source) {
    feed.send(
        StockRecord{.code = "8123", .shortName = "OF THE FEED", .lotSize = 500, .spreadTable = 1, .previousClose = 8},
        source);
    feed.send(quote, source);
    ASSERT_TRUE(comesTo([&] { return figureOf(*view, u"Nominal"_s); }, quotedPrice(quote.nominal / 1000.0)));
  }
  QComboBox& stocks() const { return *partsOf<QComboBox>(*view)[0]; }
  QComboBox& brokers() const { return *partsOf<QComboBox>(*view)[1]; }
  static QString entriesOf(const QComboBox& list) {
    QStringList entries;
    for (int i = 0; i < list.count(); ++i) entries << list.itemText(i);
    return entries.join(u' ');
  }
  MartOrderBox& box() const { return *view->findChild<MartOrderBox*>(); }
  QPointF boxed() const { return {box().price(), box().quantity()}; }
  static void clickRow(QuoteTable& table, int row) {
    QTest::mouseClick(&table, Qt::LeftButton, {}, table.cellRect(row, 1).center());
  }
  void press(Qt::Key key, Qt::KeyboardModifiers modifiers = {}) {
    QTest::keyClick(app.mainFrame().windowHandle(), key, modifiers);
  }
};

}  // namespace

TEST_F(Mart, OffersTomorrowsStocksAndShowsTheChosenBrokersPrices) {
  EXPECT_EQ(entriesOf(stocks()) + u'/' + entriesOf(brokers()), u"08123 08124/Corvan Drav");
  for (quint16 i = 0; i < 45; ++i) quote.bidQueue.push_back({quint16(1001 + i), 'B'});
  quote.askQueue = {{1800, 'B'}};
  for (quint16 i = 1; i <= 7; ++i) quote.trades.push_back({i, 12'000, 10'000});
  sendAll('F');
  EXPECT_EQ(figureOf(*view, u"Change %"_s) + u' ' + figureOf(*view, u"Turnover"_s), u"+25.000% 1,234,567");
  EXPECT_TRUE(says(*view, u"OF THE FEED"_s));
  const auto queues = partsOf<QueueTable>(*view);
  EXPECT_EQ(rowOf(*queues[0], 11) + u' ' + rowOf(*queues[0], 12), u"1012|1026|1040 1013|1027|");
  EXPECT_EQ(rowOf(*queues[1], 0), u"NORLA||");
  EXPECT_EQ(rowOf(*partsOf<TradeTable>(*view)[0], 3), u"00:04|12,000|10.000");

  box().SetPrice(10);
  QTest::keyClick(&brokers(), Qt::Key_Down);
  EXPECT_EQ(figureOf(*view, u"Nominal"_s), u"");
  EXPECT_EQ(box().price(), 0);
  EXPECT_TRUE(hears(feed, "DFUNREGISTER", u"8123 E CORVAN"_s));
  ASSERT_TRUE(hears(feed, "DFREGISTER", u"8123 E CORVAN, 8123 E DRAV"_s));
  quote.nominal = 11'000;
  sendAll('Q');
  EXPECT_TRUE(says(*view, u"SAMPAN"_s));
  EXPECT_EQ(figureOf(*view, u"Lot Size"_s), u"1,000");
}

TEST_F(Mart, ACodeCanBeTypedWithoutItsZero) {
  for (const char* typed : {"8124", "08123"}) {
    QTest::keyClicks(&stocks(), QLatin1String(typed));
    EXPECT_EQ(stocks().currentText().toInt(), atoi(typed));
    QTest::qWait(QApplication::keyboardInputInterval() + 50);  // the next digit begins another code
  }
  EXPECT_TRUE(hears(feed, "DFREGISTER", u"8123 E CORVAN, 8124 E CORVAN, 8123 E CORVAN"_s));
}

TEST_F(Mart, SaysSoWhenNoStockTradesToday) {
  app.m_mainStorage.AllLoaded = true;
  EXPECT_FALSE(says(*view, app.GetText(Text::NoGreyStocksToday)));
  file("EXCHANGESTATUS_LISTALL",
       "<ANSWERS><ROW Exchange='HKG' Description='TRADE' Date='20261230' Plus1='20261231'/></ANSWERS>");
  EXPECT_TRUE(waitFor([&] { return says(*view, app.GetText(Text::NoGreyStocksToday)); }));
  EXPECT_EQ(stocks().count(), 0);
}

TEST_F(Mart, AsksAgainWhenTheMarketBeginsAndStillLeavesNothingSubscribed) {
  cutAndMend(feed, *view);
  feed.send(MarketStatusRecord{.market = u"MAIN"_s, .isReady = true}, 'F');
  ASSERT_TRUE(hears(feed, "DFREGISTER", u"8123 E CORVAN, 8123 E CORVAN"_s));
  sendAll('F');
  EXPECT_TRUE(feed.seen("DFUNREGISTER").isEmpty());
  view->GetParentFrame()->closeFrame();
  EXPECT_TRUE(hears(feed, "DFUNREGISTER", u"8123 E CORVAN"_s));
}

TEST_F(Mart, NewStocksAndBrokersLeaveAHalfTypedOrderWhatItWas) {
  QTest::keyClick(&stocks(), Qt::Key_Down);
  QTest::keyClick(&brokers(), Qt::Key_Down);
  box().SetPrice(10);
  box().setQuantity(2000);
  addStock("01000", "20261229");
  file("GREY_MKT_BROKER_LISTALL",
       "<ANSWERS><ROW GMBrk='A' Name='First' Enable='Y' AutoMatch='Y' ListSeq='1'/></ANSWERS>");
  push("PUSH_MST_CHG", "<ANSWER TBL='Symbol' K1='HKG' K2='01000'/>");
  clock.advance(200ms);
  EXPECT_EQ(stocks().count() + brokers().count(), 6);
  buttonOf(*view, u"Sell"_s).click();
  EXPECT_EQ(counter.orders, QStringList(u"S 2000@10 08124 by D"_s));
}

TEST_F(Mart, StockAndBrokerStayChosenThroughAReload) {
  QTest::keyClick(&stocks(), Qt::Key_Down);
  QTest::keyClick(&brokers(), Qt::Key_Down);
  app.m_mainStorage.Clear();
  app.mainFrame().RefreshLanguage();
  ASSERT_TRUE(waitFor([&] { return stocks().count() == 0; }));
  loadLists();
  app.mainFrame().RefreshLanguage();
  EXPECT_TRUE(comesTo([&] { return QString(stocks().currentText() + brokers().currentText()); }, u"08124Drav"_s));
}

TEST_F(Mart, ABrokerWhoIsBlockedGoesAndLeavesNoOrderForTheNext) {
  file("GREY_MKT_BROKER_LISTALL",
       "<ANSWERS><ROW GMBrk='D' Name='Drav' MDFSource='CORVAN' Enable='Y' AutoMatch='Y' ListSeq='3'/></ANSWERS>");
  box().SetPrice(10);
  push("PUSH_CLNT_GREY_MKT_INSERT", "<ANSWER GMBrk='C' Blocked='Y'/>");
  clock.advance(200ms);
  EXPECT_EQ(entriesOf(brokers()), u"Drav");
  EXPECT_EQ(box().price(), 0);
}

TEST_F(Mart, ClicksAndKeysFillTheBox) {
  sendAll('F');
  SummaryTable& summary = *partsOf<SummaryTable>(*view)[0];
  clickRow(summary, 9);
  clickRow(summary, 5);
  clickRow(summary, 3);
  EXPECT_EQ(boxed(), QPointF(8, 500));
  QTest::mouseClick(partsOf<BestPrice>(*view)[1], Qt::LeftButton);
  EXPECT_EQ(box().price(), 10.06);
  clickRow(*partsOf<DepthTable>(*view)[0], 3);
  EXPECT_EQ(box().price(), 9.99);

  press(Qt::Key_Up), press(Qt::Key_Up), press(Qt::Key_Return), press(Qt::Key_5);
  press(Qt::Key_Period, Qt::KeypadModifier);
  press(Qt::Key_Down), press(Qt::Key_Slash), press(Qt::Key_Up);
  EXPECT_EQ(boxed(), QPointF(10.04, 4000));
}

// As in a pad with two order buttons. The keyboard stays there after an order: the Enters of the next one repeated it.
TEST_F(Mart, EnterPlacesNoOrder) {
  sendAll('F');
  box().SetPrice(10);
  press(Qt::Key_Return);
  press(Qt::Key_5), press(Qt::Key_0), press(Qt::Key_0), press(Qt::Key_0);
  press(Qt::Key_Return);
  EXPECT_TRUE(buttonOf(*view, u"Buy"_s).hasFocus());
  press(Qt::Key_Return);
  EXPECT_TRUE(counter.orders.isEmpty());
}

TEST_F(Mart, TheLinkShowsTheChosenBrokersDisclaimer) {
  QString shown;
  QTimer::singleShot(0, view, [&] {
    auto* dialog = dynamic_cast<CCorvanMartDisclaimerDlg*>(platform::frontDialog());
    ASSERT_TRUE(dialog);
    if (const auto* text = dialog->findChild<QTextEdit*>()) shown = text->toPlainText();
    dialog->reject();
  });
  buttonOf(*view, u"Disclaimer"_s).click();
  EXPECT_EQ(shown, u"At your\nown risk");
}

TEST_F(Mart, AnAcceptedOrderClearsWhatIsNeitherLockedNorKept) {
  const auto fillAndAccept = [&] {
    box().SetPrice(box().price() + 1);
    box().setQuantity(1000);
    counter.counter->onAccepted();
    return boxed();
  };
  const auto doubleClickQuantity = [this] {
    const QPoint at = box().findChildren<QLabel*>().last()->mapToGlobal(QPoint(3, 3));
    for (const QEvent::Type press : {QEvent::MouseButtonPress, QEvent::MouseButtonDblClick}) hands::click(at, press);
  };
  doubleClickQuantity();
  EXPECT_EQ(fillAndAccept(), QPointF(0, 0)) << "only users of the highest level can keep a field";
  box().SetPrice(10);
  buttonOf(*view, app.GetText(Text::LockPriceTip)).click();
  EXPECT_EQ(fillAndAccept(), QPointF(10, 0));
  app.m_nUserLevel = 2;
  doubleClickQuantity();
  EXPECT_EQ(fillAndAccept(), QPointF(10, 1000));
}
