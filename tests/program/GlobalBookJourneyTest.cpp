// Shares of the United States, from the pad to the book, through the windows of the whole program.
#include "orders/book/OrderColumns.h"
#include "orders/change/COrderModifyGlobalDlg.h"
#include "orders/change/OrderDialog.h"
#include "orders/confirm/COrderConfirm.h"
#include "program/BookJourney.h"
#include "resources/Text.h"
#include "shell/views/CChildFrame.h"
#include "support/PadControls.h"

using namespace Qt::StringLiterals;

namespace {

struct GlobalTrader {
  const char *logonId, *pin, *account;
  friend void PrintTo(const GlobalTrader& trader, std::ostream* out) { *out << trader.logonId; }
};

class GlobalBookJourney : public BookJourney, public testing::WithParamInterface<GlobalTrader> {
 protected:
  GlobalBookJourney() {
    zone = Zone::Global;
    logonId = GetParam().logonId;
    pin = GetParam().pin;
    account = GetParam().account;
    setSetting("HV_W_Wnd", "HV_W_OrdBkGlobal,HV_W_OrdBkHK;Y");
    setSetting("HV_POS_OrdBkGlobal_0", "0,0,400,780;0;S");
  }

  void goToZone(Zone wanted) {
    program->awaitDesktop();
    if (program->app().GetZone() != wanted) press(Qt::Key_G, Qt::ControlModifier);
    ASSERT_TRUE(Script::waits([&] { return book->isVisible() == wanted.isGlobal(); }));
  }
  // The one that the user is in, once it has the price of its symbol.
  PadControls filledPad() {
    COrderTicketView* pad = nullptr;
    const auto isFilled = [&] {
      for (COrderTicketView* one : program->app().mainFrame().findChildren<COrderTicketView*>())
        if (one->isAncestorOf(one->window()->focusWidget())) pad = one;
      return pad && PadControls(*pad).price().value() > 0;
    };
    if (!Script::waits(isFilled)) qFatal("No pad has a price");
    return PadControls(*pad);
  }
  QString confirmOrder() {
    const int before = grid->model()->rowCount();
    press(Qt::Key_F5);
    if (auto* confirmation = program->await<COrderConfirm>()) program->press(*confirmation, Text::ConfirmButton);
    EXPECT_TRUE(Script::waits([&] { return grid->model()->rowCount() > before; }));
    return QString::fromStdString(shown()).section(u' ', 0, 0);
  }
};

TEST_P(GlobalBookJourney, BuysChangesCancelsAndCopiesIntoAStopOrder) {
  run([&] {
    goToZone(Zone::Global);
    press(Qt::Key_2, Qt::ControlModifier);
    type("acrn");
    press(Qt::Key_Return);
    const PadControls pad = filledPad();
    pad.price().SetValue(210);
    pad.quantity().SetValue(30);
    const QString order = confirmOrder();
    ASSERT_TRUE(reads(order, "QUEUED 30 at 210.0000"));

    select({order});
    press(Qt::Key_F4);
    ASSERT_TRUE(program->await<COrderModifyGlobalDlg>());
    type("20");
    press(Qt::Key_Return);
    press(Qt::Key_Return);
    ASSERT_TRUE(reads(order, "QUEUED 20 at 210.0000"));
    clickCell(order, OrderColumn::Cancel);
    ASSERT_TRUE(program->await<COrderModifyGlobalDlg>());
    press(Qt::Key_Return);
    ASSERT_TRUE(reads(order, "CANCELLED 20 at 210.0000"));

    clickCell(order, OrderColumn::Copy);
    const PadControls copy = filledPad();
    EXPECT_EQ(copy.code().text(), "ACRN");
    copy.choose("SLO");
    copy.price().SetValue(221);
    copy.field<CFloatEdit>(PadField::StopPrice).SetValue(220);
    const QString stop = confirmOrder();
    ASSERT_TRUE(reads(stop, "WAIT 20 at 221.0000"));
    market.run([](PracticeMarket& m) { m.prices.move(*m.instruments.find(u"USEX"_s, u"ACRN"_s), toPrice(220.0)); });
    EXPECT_TRUE(reads(stop, "FEX 20 at 221.0000"));
  });
}

INSTANTIATE_TEST_SUITE_P(As, GlobalBookJourney,
                         testing::Values(GlobalTrader{"DEMO", "888888", "880101"},
                                         GlobalTrader{"GLOBAL", "777777", "880107"}),
                         [](const auto& user) { return std::string(user.param.logonId); });

using TwoZonesJourney = BookJourney;

TEST_F(TwoZonesJourney, AKeyActsOnlyInTheZoneOnTheScreen) {
  setSetting("HV_W_Wnd", "HV_W_OrdBkHK,HV_W_OrdBkGlobal;Y");
  setSetting("HV_OPT_CONFIRM_FLAG", "NNN");
  run([&] {
    const QString here = place('B', "00728", 2000, 41);
    const QString there =
        market.run([](PracticeMarket& m) { return m.orders.place(demoUsOrder(m, 'B', "ACRN", 10, 200)).number; });
    const auto* global = orderBooksOf(Zone::Global).GetActiveWindow()->findChild<CGridOrderBook*>();
    ASSERT_TRUE(Script::waits([&] { return global->selectedRecord() && global->selectedRecord()->Status == 301; }));
    select({here});
    for (const Zone next : {Zone::Global, Zone::HongKong}) {
      press(Qt::Key_G, Qt::ControlModifier);
      ASSERT_TRUE(Script::waits(
          [&] { return global->isVisible() == next.isGlobal() && grid->isVisible() == next.isHongKong(); }));
      press(Qt::Key_F10);
      // The book has selected that one by itself: the user may not have seen it.
      if (next.isGlobal()) program->press(*program->await<OrderDialog>(), Text::ConfirmButton);
      ASSERT_TRUE(Script::waits([&] { return received("ORDERS_REQUEST_CANCEL").size() == next.pick(2, 1); }));
      EXPECT_TRUE(received("ORDERS_REQUEST_CANCEL").last().contains(next.pick(here, there)));
    }
  });
}

}  // namespace
