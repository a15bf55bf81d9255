#include <QComboBox>
#include <QToolTip>

#include "controls/edit/CSymbolEdit.h"
#include "controls/tab/CEnTabCtrl.h"
#include "orders/BookFixture.h"
#include "orders/UsMarket.h"
#include "orders/book/OrderColumns.h"
#include "resources/Text.h"
#include "shell/requests/WatchedRequests.h"
#include "shell/views/CChildFrame.h"
#include "support/AlertWatch.h"
#include "support/PadControls.h"
#include "trading/OrderOpeners.h"

using namespace std::chrono_literals;

namespace {

class GlobalBookTest : public BookFixture {
 protected:
  enum { WholeTab, QueueTab, ExecutedTab, HiddenTab, AlertTab };

  GlobalBookTest() {
    for (const auto& [request, answer] : kUsMarket) file(request, answer);
    app.mainFrame().SetZoneAccess(false, true, false);
    setOption("HV_KEYSTROKE_GLOBAL_ORDERBOOK",
              "F1,MODIFYINCSPD;F3,MODIFYINCLOT;F4,MODIFYDECLOT;F5,CHANGETAB;F6,HIDDEN;");
    setOption("HV_KEYSTROKE_ORDERBOOK", "F7,CANCEL;");
  }
  void addUsOrder(int number, char side, int status, const QByteArray& more = {}) {
    QByteArray all = more;
    for (const QByteArray usual : {"Exchange='USEX'", "Symbol='AAPL'", "OrdType='PL'", "Price='214.36'"})
      if (!more.contains(usual.left(usual.indexOf('=') + 1))) all += ' ' + usual;
    addOrder(number, side, status, all);
  }
  std::string cell(int number, int column) {
    return book->GetCellText(order(number), book->FindColumn(column)).toStdString();
  }

  AlertWatch alerts;
};

TEST_F(GlobalBookTest, ListsItsOwnZoneWithFourDecimalsAndTheColumnsOfTheUsersLevel) {
  addOrder(1, 'B', 301);
  addUsOrder(2, 'B', 501, "Price='0.1234' TriggerPx='1200.5' CashOrderQty='100' Symbol='RVLT'");
  openBook(Zone::Global);
  EXPECT_EQ(shown(), "2");
  EXPECT_EQ(cell(2, OrderColumn::Price), "0.1234");
  EXPECT_EQ(cell(2, OrderColumn::TriggerPrice), "1,200.5000");
  EXPECT_EQ(cell(2, OrderColumn::CashAmount), "100.00");
  EXPECT_EQ(grid->model()->headerData(book->FindColumn(OrderColumn::TriggerPrice) - 1, Qt::Horizontal), "Stop Price");
  EXPECT_EQ(book->columns.size(), 23u);
  clickButton("Refresh");
  EXPECT_EQ(
      takeRequest("ORDERS_LISTBYACCOUNTID"),
      R"(<ORDERS_LISTBYACCOUNTID AccountID="G1" AccountType="MG" Exchange="" Symbol="" ListMode="0" Zone="ZoneB" />)");

  app.m_nUserLevel = 1;
  file("GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingName='HV_DisableFractionalShareAccPrefix' SettingCategory='SYSTEM' SettingValue='X,, G'/>"
       "</ANSWERS>");
  openBook(Zone::Global);
  EXPECT_EQ(book->columns.size(), 25u);
  EXPECT_FALSE(book->FindColumn(OrderColumn::CashAmount));
}

TEST_F(GlobalBookTest, ANameIsPaintedWhenItsSymbolArrives) {
  addUsOrder(1, 'B', 301, "Symbol='F'");
  openBook(Zone::Global);
  EXPECT_TRUE(isPaintedAfter(
      [&] { file("SYMBOL_LISTSINGLE", "<ANSWER Symbol='F' Exchange='USEX' SymbolShortName='FORD'/>"); }));
}

TEST_F(GlobalBookTest, TheFilterTakesLettersAndOffersOnlyExchangesThatTrade) {
  setOption("HV_KEYSTROKE_GLOBAL_ORDERBOOK", "A,CANCEL;");
  addUsOrder(1, 'B', 301);
  addUsOrder(2, 'B', 301, "Symbol='BLDR.B'");
  openBook(Zone::Global);
  const auto boxes = book->findChildren<QComboBox*>();
  EXPECT_EQ(boxes[3]->count(), 2) << "none, and USEX";
  boxes[0]->setCurrentText("Symbol");
  book->findChild<CSymbolEdit*>()->setFocus();
  type("aapl");
  press(Qt::Key_Return);
  EXPECT_EQ(shown(), "1");
  EXPECT_TRUE(gate.requests.isEmpty());
}

TEST_F(GlobalBookTest, ACopyOfAFractionStandsWholeInAPadThatTakesIt) {
  addUsOrder(1, 'S', 301, "OrderQty='4.66113'");
  addUsOrder(2, 'B', 301, "OrderQty='0.46729' CashOrderQty='100.5'");
  openBook(Zone::Global);
  for (const auto& [number, kind, quantity] : {std::tuple(1, WindowKind::OrderFractionalShareInputGlobalSell, 4.66113),
                                               {2, WindowKind::OrderFractionalShareInputGlobalBuy, 100.5}}) {
    clickCell(number, OrderColumn::Copy);
    ASSERT_TRUE(app.m_windows.find(kind)) << number;
    const PadControls pad(*dynamic_cast<COrderTicketView*>(app.m_windows.find(kind)->GetActiveView()));
    EXPECT_EQ(pad.code().text(), "AAPL");
    EXPECT_EQ(pad.quantity().value(), quantity);
    EXPECT_EQ(pad.price().value(), 214.36);
  }
}

TEST_F(GlobalBookTest, ACopyKeepsItsSessionAndItsStopPrice) {
  orderOpeners().onSessionStart();
  addUsOrder(1, 'B', 301, "StatusFlag='" + QByteArray(25, 'N') + "2'");
  addUsOrder(2, 'B', 301);
  openBook(Zone::Global);
  for (const auto& [number, session] : {std::pair(1, "All Session"), std::pair(2, "Normal")}) {
    clickCell(number, OrderColumn::Copy);
    settleAll();
    const auto* pad = dynamic_cast<COrderTicketView*>(app.mainFrame().desktop().activeFrame()->view());
    ASSERT_TRUE(pad);
    EXPECT_EQ(PadControls(const_cast<COrderTicketView&>(*pad)).field(PadField::Session).currentText(), session);
  }
}

TEST_F(GlobalBookTest, AHoldingWithAFractionIsSoldWhole) {
  for (const double quantity : {12.5, 0.46729}) {
    orderOpeners().OpenOrderFromHolding({.exchange = "USEX",
                                         .symbol = "AAPL",
                                         .orderType = "PL",
                                         .zone = Zone::Global,
                                         .quantity = quantity,
                                         .side = SellSide});
    CChildFrame* pad = app.m_windows.find(WindowKind::OrderFractionalShareInputGlobalSell);
    ASSERT_TRUE(pad);
    EXPECT_EQ(PadControls(*dynamic_cast<COrderTicketView*>(pad->GetActiveView())).quantity().value(), quantity);
  }
}

TEST_F(GlobalBookTest, KeysStepPriceAndQuantityOfWhatMayBeChanged) {
  platform::TestClock clock;
  gate.answers["ORDERS_REQUEST_MODIFY"] = "<ANSWER/>";
  addUsOrder(1, 'B', 601, "OrderQty='1000' CumQty='300'");
  addUsOrder(2, 'B', 601, "OrderQty='1000' CumQty='950'");
  addUsOrder(3, 'B', 801);
  addUsOrder(4, 'S', 301, "OrderQty='12.5'");
  openBook(Zone::Global);
  const struct {
    const char* what;
    std::chrono::milliseconds after;
    int order;
    Qt::Key key;
    const char* terms;
  } cases[] = {
      {"a tick", 0ms, 1, Qt::Key_F1, R"(Qty="1000" Price="214.3700")"},
      {"too soon after it", 900ms, 1, Qt::Key_F1, nullptr},
      {"a lot does not wait", 0ms, 1, Qt::Key_F4, R"(Qty="900" Price="214.3600")"},
      {"nor make a tick wait", 101ms, 1, Qt::Key_F1, R"(Qty="1000" Price="214.3700")"},
      {"never below what is filled", 2s, 2, Qt::Key_F4, R"(Qty="1000" Price="214.3600")"},
      {"never more", 2s, 1, Qt::Key_F3, nullptr},
      {"filled", 2s, 3, Qt::Key_F1, nullptr},
      {"filled", 2s, 3, Qt::Key_F4, nullptr},
      {"a key of the other zone", 2s, 1, Qt::Key_F7, nullptr},
      {"a fraction stays", 2s, 4, Qt::Key_F1, R"(Qty="12.5" Price="214.3700")"},
  };
  for (const auto& c : cases) {
    clock.advance(c.after);
    select({c.order});
    gate.requests.clear();
    press(c.key);
    const QString wanted = QString(R"(<ORDERS_REQUEST_MODIFY OrderNo="%1" %2 Channel="1" PreRiskCheck="0" )"
                                   R"(RiskReason="" Skill="N" Priority="5" />)")
                               .arg(c.order)
                               .arg(c.terms);
    EXPECT_EQ(gate.requests, c.terms ? QStringList(wanted) : QStringList()) << c.what;
    settleAll();
    // The exchange makes none of them.
    pushOrder("PUSH_ORD_WRN_ABT", c.order, "Status='" + QByteArray::number(order(c.order).Status) + "'");
  }
  EXPECT_EQ(alerts.take(), QStringList());
}

TEST_F(GlobalBookTest, AKeyThatComesTooSoonAfterAStepSaysSo) {
  gate.answers["ORDERS_REQUEST_MODIFY"] = "<ANSWER/>";
  addUsOrder(1, 'B', 601);
  openBook(Zone::Global);
  select({1});
  press(Qt::Key_F1);
  settleAll();
  EXPECT_EQ(QToolTip::text(), u"");
  press(Qt::Key_F1);
  EXPECT_TRUE(QToolTip::text().contains(app.GetText(Text::OrderIsChanging)));
}

TEST_F(GlobalBookTest, TheOrderThatTheUserHasJustSentIsSelected) {
  setOption("HV_OPT_ORD_BOOK_NEW_ORDER_HIGHLIGHT", "Y");
  addUsOrder(1, 'B', 301);
  openBook(Zone::Global);
  select({1});
  QLineEdit elsewhere(&app.mainFrame());
  elsewhere.show();
  elsewhere.setFocus();
  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  pad.send("<APIREQ API='ORDERS_CREATE'/>");
  placeOrder(2, 'B', 301, "Exchange='USEX' Symbol='AAPL' OrdType='PL'");
  EXPECT_TRUE(waitFor([this] { return grid->selectedRecord() == &order(2); }));
}

TEST_F(GlobalBookTest, TellsOfMissingDollarsAndOfRefusals) {
  gate.answers["ORDERS_HELD_TO_NEW_SINGLE"] = "<ANSWER SettleNeg='Y'/>";
  gate.answers["ORDERS_REQUEST_CANCEL"] = "<ERRORS><ROW ErrNo='1' ErrDesc='Too late'/></ERRORS>";
  addUsOrder(1, 'B', 101, "StatusFlag='NNNNNNNNNNNNNNH'");
  openBook(Zone::Global);
  clickButton("Release");
  settleAll();
  EXPECT_TRUE(alerts.take().join(u'|').endsWith(app.GetText(Text::SettlementCurrencyShort)));
  clickButton("Release");
  app.m_windows.open(WindowKind::OrderInputGlobal)->activate();
  settleAll();
  EXPECT_TRUE(alerts.take().value(0).startsWith(u"Buy AAPL ")) << "beside the next order";
  for (int i = 0; i < 2; ++i) {  // at once again: nothing holds a repeat back here
    clickButton("Cancel");
    EXPECT_EQ(lastRequest("ORDERS_REQUEST_CANCEL"),
              R"(<ORDERS_REQUEST_CANCEL OrderNo="1" Channel="1" Skill="N" Priority="5" />)");
    settleAll();
    EXPECT_TRUE(alerts.take().join(u' ').contains(u"Too late"));
  }
}

TEST_F(GlobalBookTest, HidingNotesARefusalOnlyOnTheAlertTab) {
  addUsOrder(1, 'B', 201);
  openBook(Zone::Global);
  pushOrder("PUSH_ORD_REJ", 1, "Status='401'");
  const auto* tabs = book->findChild<CEnTabCtrl*>();
  ASSERT_TRUE(waitFor([&] { return tabs->tabText(AlertTab) == u"Alert (1)"; }));
  EXPECT_EQ(tabs->tabTextColor(AlertTab), look::kError);
  press(Qt::Key_F6);
  EXPECT_EQ(takeRequest("ORDERS_HIDDENS"), R"(<ORDERS_HIDDENS Type="3" Hidden="Y" OrderNoList="1," />)");
  EXPECT_FALSE(order(1).AttentionNoted);
  clickTab(HiddenTab);
  EXPECT_EQ(shown(), "");
  press(Qt::Key_F5);
  EXPECT_EQ(shown(), "1") << "the rows follow the key's tab";
  press(Qt::Key_F6);
  EXPECT_TRUE(order(1).AttentionNoted);
}

}  // namespace
