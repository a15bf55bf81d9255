// Which window takes what another one hands over.
#include "core/AppMessages.h"
#include "shell/app/SessionStart.h"
#include "shell/windows/DetailWindows.h"
#include "support/ShellFixture.h"

using namespace Qt::StringLiterals;

namespace {

using K = WindowKind;

struct Window : CProcessorView, OrderTarget, OrderDetailWindow, PLDetailWindow {
  std::vector<OrderFillRequest> orders;
  int prices = 0;
  QString shows;
  std::vector<qintptr> codes;

  CProcessorView& GetView() override { return *this; }
  void FillOrder(const OrderFillRequest& order) override { orders.push_back(order); }
  void RequestQuotePrice(const PriceAction&) override { ++prices; }
  void ActivateOrderPad() override { GetParentFrame()->activate(); }
  void ShowOrder(const COrders& order, int) override { shows = order.OrderNo; }
  void SetQuery(const QString&, const QString& symbol, const QDate&, const QDate&) override { shows = symbol; }
  qintptr onMessage(platform::Message& message) override {
    if (message.id == WM_APP_MINIQUOTE_SHOW_CODE || message.id == WM_APP_QUOTE_ADD_CODE)
      codes.push_back(message.wParam);
    return CProcessorView::onMessage(message);
  }
};

struct Openers : ShellFixture {
  CMdiBackground& desktop = app.mainFrame().desktop();

  Openers() {
    SetUpWindowPools(app, true);
    settle();
    for (const WindowRow& row : WindowCatalogue::rows()) app.m_windows.provide<Window>(row.kind);
  }

  static Window& in(const platform::MdiFrame* frame) { return dynamic_cast<Window&>(*frame->view()); }
  // The kind of the window in front; Count when there is none.
  K front() const {
    return desktop.activeFrame() ? static_cast<CChildFrame*>(desktop.activeFrame())->row().kind : K::Count;
  }
  void begin(bool isLocked, bool hasPad) {
    desktop.closeAll();
    app.mainFrame().SetLayoutUnlocked(true);
    if (hasPad) app.OpenWindow(K::OrderInputHKG);
    app.mainFrame().SetLayoutUnlocked(!isLocked);
  }
};

}  // namespace

TEST_F(Openers, AnOrderGoesToTheTargetPadOrToANewOne) {
  enum Flag { Locked = 1, HasPad = 2, Grey = 4, Holding = 8, NewPadForHoldings = 16, Global = 32 };
  const struct {
    OrderSide side;
    int flags;
    K taker;
  } cases[] = {
      {BuySide, 0, K::OrderSimpleInputHKGBuy},
      {BuySide, Locked, K::Count},
      {BuySide, Locked | HasPad, K::OrderInputHKG},
      {BuySide, Grey, K::OrderInputGreyBuy},
      {BuySide, Grey | HasPad, K::OrderInputHKG},
      {BuySide, Global | Grey | HasPad, K::OrderSimpleInputGlobalBuy},
      {SellSide, Locked, K::OrderSimpleInputHKGSell},
      {SellSide, Grey, K::OrderSimpleInputHKGSell},
      {SellSide, Holding | HasPad, K::OrderInputHKG},
      {SellSide, NewPadForHoldings | HasPad, K::OrderInputHKG},
      {SellSide, Holding | NewPadForHoldings | HasPad, K::OrderSimpleInputHKGSell},
      {SellSide, Holding | NewPadForHoldings | Grey, K::OrderInputGreySell},
      {SellSide, Holding | NewPadForHoldings | HasPad | Locked, K::Count},
  };
  for (const auto& c : cases) {
    begin(c.flags & Locked, c.flags & HasPad);
    app.m_mainStorage.accounts.SetSetting("HV_OPT_OPENSELLINPUT_SELLHOLD", c.flags & NewPadForHoldings ? "Y" : "N");
    app.m_mainStorage.options.LoadFromSettings();
    app.FillOrderWindow({.zone = c.flags & Global ? Zone::Global : Zone::HongKong,
                         .isGrey = bool(c.flags & Grey),
                         .side = c.side,
                         .isFromHolding = bool(c.flags & Holding)});
    const bool isTaken = desktop.activeFrame() && in(desktop.activeFrame()).orders.size() == 1;
    EXPECT_EQ(isTaken ? front() : K::Count, c.taker) << "case " << &c - cases;
  }
}

TEST_F(Openers, AtTheHighestLevelThePadOfTheOtherSideTakesAPrice) {
  for (const auto& [level, taker] : {std::pair{2, K::OrderSimpleInputHKGSell}, {1, K::OrderSimpleInputHKGBuy}}) {
    begin(false, false);
    app.m_nUserLevel = level;
    app.OpenWindow(K::OrderSimpleInputHKGSell);
    app.OpenWindow(K::ClockView);
    app.ApplyPriceAction({.side = BuySide}, Zone::Global);
    EXPECT_EQ(front(), K::ClockView);
    app.ApplyPriceAction({.side = BuySide}, Zone::HongKong);
    EXPECT_EQ(front(), taker);
    EXPECT_EQ(in(desktop.activeFrame()).prices, 1);
  }
}

TEST_F(Openers, ANewcomerHasFivePadsOfAKind) {
  const CChildFrame* first = app.OpenWindow(K::OrderSimpleInputHKGBuy);
  for (int more = 0; more < 4; ++more) EXPECT_TRUE(app.OpenWindow(K::OrderSimpleInputHKGBuy));
  EXPECT_FALSE(app.OpenWindow(K::OrderSimpleInputHKGBuy));
  EXPECT_EQ(desktop.activeFrame(), first);
}

TEST_F(Openers, OpenDetailsTurnToTheNextThing) {
  COrders first, second;
  second.OrderNo = "2";
  app.OpenOrderDetail(0, first);
  app.OpenPLDetailForSymbol("00005", "HKG");
  app.OpenOrderDetail(0, second);
  app.OpenPLDetailForSymbol("00700", "HKG");
  EXPECT_EQ(desktop.frames().size(), 2u);
  EXPECT_EQ(front(), K::OrderDetailView) << "profit and loss stays where it lies";
  EXPECT_EQ(in(desktop.activeFrame()).shows, "2");
  EXPECT_EQ(in(app.m_windows.find(K::PLDetailView)).shows, "00700");
  desktop.closeAll();
}

TEST_F(Openers, ACodeGoesToTheQuotesOfItsMarket) {
  const Window& mini = in(app.OpenWindow(K::MiniQuoteView));
  const Window& multi = in(app.OpenWindow(K::MultiQuoteView));
  app.ShowSymbolInQuotes("00700");
  app.ShowSymbolInQuotes("600519");
  settle();
  EXPECT_EQ(mini.codes, std::vector<qintptr>{700});
  EXPECT_EQ(multi.codes, std::vector<qintptr>{600519});
}

TEST_F(Openers, NoticesComeByThemselvesOnlyInTheUsersLanguage) {
  const auto arrive = [&](const char* language) {
    gate.answers["NOTICEDETAIL_LISTBYUNVIEWED"] =
        "<ANSWERS><ROW NoticeID='1' LanguageCode='" + QByteArray(language) + "'/></ANSWERS>";
    app.mainFrame().SendRequest("<NOTICEDETAIL_LISTBYUNVIEWED />");
    answerAll();
    settle();
  };
  arrive("zh_TW");
  EXPECT_EQ(front(), K::Count);
  arrive("en_US");
  ASSERT_EQ(front(), K::NoticeListView);
  app.mainFrame().RunCommand(opening(WindowKind::NoticeListView));  // all notices
  answerAll();
  settle();
  EXPECT_EQ(in(desktop.activeFrame()).GetDocument().mode, 1);
}
