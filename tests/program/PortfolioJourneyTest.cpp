// The windows on the account, in the whole program at a practice market.
#include <QMenu>
#include <QTest>

#include "account/profit/CPLOffsetDlg.h"
#include "controls/grid/GridView.h"
#include "orders/confirm/COrderConfirm.h"
#include "platform/windows/KeyboardPlace.h"
#include "practice/clients/Valuation.h"
#include "program/Journey.h"
#include "resources/Text.h"
#include "session/guard/CReConnectDlg.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "support/FileChooser.h"
#include "support/ListControls.h"
#include "support/MarketOrders.h"
#include "support/PadControls.h"
#include "trading/OrderOpeners.h"

using namespace Qt::StringLiterals;

namespace {

class PortfolioJourney : public JourneyFixture {
 protected:
  // At a desktop with these windows.
  void journey(const char* windows, const std::function<void()>& steps) {
    market.run([&](PracticeMarket& m) {
      m.tellsOfHolidays = false;
      m.orders.stepMs = 5;
      m.settings.of(kDemoAccount)[u"HV_W_Wnd"_s] = QLatin1String(windows) + u";Y"_s;
    });
    registerFor(u"DEMO"_s);
    Program whole;
    program = &whole;
    whole.run([&] {
      whole.logOn(u"888888"_s);
      whole.acceptRisks();
      mainWindow().showNormal();
      mainWindow().resize(1400, 900);
      steps();
    });
  }
  CMainFrame& mainWindow() { return program->app().mainFrame(); }
  template <class Condition>
  static void until(Condition condition, const char* what) {
    if (!Script::waits(condition)) throw Script::Stop{std::string("This has not happened: ") + what};
  }

  // In front, at the upper left.
  ListControls bringUp(WindowKind kind) {
    CChildFrame& frame = *program->app().OpenWindow(kind);
    frame.fitContent();
    frame.setPlace({{0, 0}, frame.place().size()});
    mainWindow().activateWindow();
    until([&] { return mainWindow().isActiveWindow(); }, "the main window is active");
    const auto shown = platform::steadyNow();
    until([&] { return platform::steadyNow() - shown > platform::kTimeToReach; }, "the user sees what they click on");
    return ListControls(*frame.GetActiveView());
  }
  void clickAt(QPoint at) {
    Script::act(&mainWindow(), [this, at] { QTest::mouseClick(mainWindow().windowHandle(), Qt::LeftButton, {}, at); });
  }
  void doubleClickAt(QPoint at) {
    Script::act(&mainWindow(), [this, at] { QTest::mouseDClick(mainWindow().windowHandle(), Qt::LeftButton, {}, at); });
  }
  void click(const QWidget& widget) { clickAt(widget.mapTo(&mainWindow(), widget.rect().center())); }
  void refresh(const ListControls& window) {
    click(window.button("Refresh"));
    until([&] { return window.rowCount() > 0 && window.button("Refresh").isEnabled(); }, "rows have come");
  }

  // The pad that has come to the front with this quantity.
  PadControls padWith(double quantity) {
    COrderTicketView* pad = nullptr;
    const auto isThere = [&] {
      pad = dynamic_cast<COrderTicketView*>(mainWindow().desktop().activeFrame()->view());
      return pad && PadControls(*pad).quantity().value() == quantity;
    };
    until(isThere, "a pad has the quantity");
    return PadControls(*pad);
  }
  // Returns what the market has taken from the account's cash for it, or given.
  double sendAndFill(const PadControls& pad, const char* side) {
    const auto orders = [](PracticeMarket& m) { return m.orders.all().size(); };
    const size_t before = market.run(orders);
    until([&] { return pad.price().value() > 0; }, "the pad has a price");
    click(pad.button(side));
    program->press(*program->await<COrderConfirm>(), Text::ConfirmButton);
    const auto fill = [before](PracticeMarket& m) {
      if (m.orders.all().size() == before) return false;
      Order& order = m.orders.all().back();
      if (order.isInMarket()) m.orders.fill(order, order.left(), order.price);
      return order.status == OrderStatus::Filled;
    };
    until([&] { return market.run(fill); }, "the order is filled");
    return market.run([](PracticeMarket& m) {
      const Order& order = m.orders.all().back();
      return (order.isBuy ? -order.consideration : order.consideration) - order.fees;
    });
  }

  Program* program = nullptr;
};

TEST_F(PortfolioJourney, AFillMovesEveryWindowAlikeAndTheHoldingIsSoldFromItsRow) {
  journey("HV_W_OrdInputHK,HV_W_InstBal,HV_W_CshSmry", [&] {
    const ListControls summary(*program->app().m_cashSummaries.frames().at(0));
    const ListControls holdings = bringUp(WindowKind::InstrumentBalanceView);
    const int asked = timesAsked("INSTRUMENTBALANCE_LISTSEARCH");
    double cash = shownNumber(holdings.figure("Ledger").text());
    const auto allSay = [&](const char* shares) {
      const QString ledger = FormatNumber(cash, 2, true);
      return Script::waits([&] {
        return holdings.cell("00700", "Ledger") == shares && holdings.figure("Ledger").text() == ledger &&
               summary.rows().at(1) == "Ledger|" + ledger &&
               summary.rows().at(5) ==
                   "Market Value|" + FormatNumber(market.run([](PracticeMarket& m) {
                     return Valuation(*m.accounts.find(kDemoAccount, u"M"_s), m.instruments).marketValue;
                   }),
                                                  2, true);
      });
    };

    orderOpeners().OpenOrderFromQuote({.exchange = u"HKG"_s, .symbol = u"00700"_s, .quantity = 300, .price = 418});
    const PadControls pad = padWith(300);
    pad.button("Lock Symbol").click();
    const double paid = sendAndFill(pad, "Buy");
    EXPECT_LT(paid, -125400);
    cash += paid;
    EXPECT_TRUE(allSay("300"));
    EXPECT_TRUE(Script::waits([&] {
      return pad.figure("Holdings") == "300" && pad.figure("Cash Ledger") == FormatNumber(cash, 2, true);
    })) << qPrintable(pad.figure("Holdings") + u' ' + pad.figure("Cash Ledger"));
    pad.button("Lock Symbol").click();

    bringUp(WindowKind::InstrumentBalanceView);
    const auto shownAt = platform::steadyNow();
    until([&] { return platform::steadyNow() - shownAt > platform::kTimeToReach; }, "the user has seen the new row");
    clickAt(holdings.placeOf("00700", ".."));
    cash += sendAndFill(padWith(300), "Sell");
    EXPECT_TRUE(allSay("")) << "sold out on the day it was bought, it leaves the list";
    EXPECT_EQ(timesAsked("INSTRUMENTBALANCE_LISTSEARCH"), asked);
  });
}

TEST_F(PortfolioJourney, AnOddLotIsKeptIfTheUserAgrees) {
  journey("HV_W_InstBal", [&] {
    const ListControls holdings = bringUp(WindowKind::InstrumentBalanceView);
    until([&] { return !holdings.cell("02800", "Symbol Name").isEmpty(); }, "the instrument is known");
    program->alerts.take();
    program->alerts.confirms = false;
    doubleClickAt(holdings.placeOf("02800", "Ledger"));
    EXPECT_EQ(program->hears().join(u'|').remove(u'\r'),
              "Fill quantity 1,000\nLeft odd lot 350\nConfirm to fill this order ?");
    until([] { return !platform::frontDialog(); }, "the question has ended");
    EXPECT_EQ(mainWindow().desktop().frames().size(), 1u);

    program->alerts.confirms = true;
    bringUp(WindowKind::InstrumentBalanceView);
    doubleClickAt(holdings.placeOf("02800", "Ledger"));
    sendAndFill(padWith(1000), "Sell");
    EXPECT_TRUE(Script::waits([&] { return holdings.cell("02800", "Ledger") == "350"; }));
  });
}

TEST_F(PortfolioJourney, AGlobalHoldingIsSoldInTheGlobalAccount) {
  journey("HV_W_Clock", [&] {
    mainWindow().SwitchZone();
    const ListControls holdings = bringUp(WindowKind::InstrumentBalanceGlobalView);
    until([&] { return holdings.cell("ACRN", "Symbol Name") == "ACORN DEVICES"; }, "the instrument is known");
    clickAt(holdings.placeOf("ACRN", ".."));
    EXPECT_GT(sendAndFill(padWith(120), "Sell"), 25000);
    EXPECT_TRUE(Script::waits([&] { return holdings.column("Symbol") == QStringList({"GRNG", "NRTH", "PBBL"}); }));
  });
}

TEST_F(PortfolioJourney, TheMenuOfAHoldingLeadsToAPriceAlert) {
  journey("HV_W_InstBal", [&] {
    const ListControls holdings = bringUp(WindowKind::InstrumentBalanceView);
    Script::act(&mainWindow(), [&] {
      QTest::mouseClick(mainWindow().windowHandle(), Qt::RightButton, {}, holdings.placeOf("00941", "Ledger"));
    });
    until([] { return QApplication::activePopupWidget(); }, "the menu is open");
    auto& menu = dynamic_cast<QMenu&>(*QApplication::activePopupWidget());
    ASSERT_EQ(menu.actions().at(0)->text(), "Price Alert");
    Script::act(&menu,
                [&] { QTest::mouseClick(&menu, Qt::LeftButton, {}, menu.actionGeometry(menu.actions()[0]).center()); });
    const auto isPreset = [&] {
      const CChildFrame* form = program->app().m_windows.find(WindowKind::TriggerPriceInput);
      QStringList fields;
      for (const QLineEdit* edit : form ? form->findChildren<QLineEdit*>() : QList<QLineEdit*>())
        fields << edit->text();
      return fields.contains("00941") && fields.contains("71.700");
    };
    EXPECT_TRUE(Script::waits(isPreset));
  });
}

TEST_F(PortfolioJourney, WhatHappenedWhileTheLinkWasDownIsShownAfterwards) {
  journey("HV_W_InstBal", [&] {
    const ListControls holdings = bringUp(WindowKind::InstrumentBalanceView);
    cutLinks();
    auto& reconnect = *program->await<CReConnectDlg>();
    market.run([](PracticeMarket& m) {
      m.orders.fill(m.orders.place(demoOrder(m, 'B', "00700", 100, 400)), 100, toPrice(400.));
    });
    program->press(reconnect, Text::ReConnect);
    EXPECT_TRUE(Script::waits([&] { return holdings.rowCount() == 13 && holdings.cell("00700", "Ledger") == "100"; }));
  });
}

TEST_F(PortfolioJourney, BothHistoriesHaveTodaysFillAndGoIntoFiles) {
  journey("HV_W_Clock", [&] {
    const QByteArray number = market.run([](PracticeMarket& m) {
      Order& order = m.orders.place(demoOrder(m, 'B', "00728", 2000, 40));
      m.orders.fill(order, 2000, toPrice(40.));
      return order.number.toLatin1();
    });
    const FileChooser chooser;
    const std::pair<WindowKind, QByteArray> histories[] = {
        {WindowKind::OrdersHistoryView, number + ",2,Fill,40.000,2000,"},
        {WindowKind::TxnHistoryView, ",Buy 00728 2000 @ 40,"}};
    for (const auto& [kind, fill] : histories) {
      const ListControls history = bringUp(kind);
      refresh(history);
      program->alerts.take();
      click(history.button("Export"));
      EXPECT_EQ(program->hears(), QStringList{"Export success"});
      until([] { return !platform::frontDialog(); }, "the message has ended");
      EXPECT_GT(history.rowCount(), 2) << "DEMO has a past";
      EXPECT_EQ(chooser.content().count("\r\n"), history.rowCount() + 1);
      EXPECT_TRUE(chooser.content().contains(fill)) << chooser.content().constData();
    }
  });
}

TEST_F(PortfolioJourney, AnOffsetChangesTheProfitOfTheHoldingUntilItIsDeleted) {
  journey("HV_W_InstBal", [&] {
    const ListControls holdings = bringUp(WindowKind::InstrumentBalanceView);
    const auto profitIs = [&](const ListControls& detail, const char* profit) {
      return Script::waits(
          [&] { return detail.cell("End Date", "Total PL") == profit && holdings.cell("00941", "P/L") == profit; });
    };
    clickAt(holdings.placeOf("00941", "Symbol"));
    click(holdings.button("P&L Enquiry"));
    until([&] { return program->app().m_windows.find(WindowKind::PLDetailView); }, "the detail has opened");
    const ListControls detail = bringUp(WindowKind::PLDetailView);
    refresh(detail);
    EXPECT_TRUE(profitIs(detail, "+22,800.00"));

    click(detail.button("Insert Offset"));
    auto& dialog = *program->await<CPLOffsetDlg>();
    dialog.findChild<CFloatEdit*>()->SetValue(72);
    program->press(dialog, Text::ConfirmButton);
    EXPECT_TRUE(profitIs(detail, "-2,850.00"));

    bringUp(WindowKind::PLDetailView);
    clickAt(detail.placeOf("Offset", "Type"));
    click(detail.button("Delete Offset"));
    EXPECT_TRUE(profitIs(detail, "+22,800.00"));
    EXPECT_EQ(detail.rowOf("Offset"), -1);
  });
}

}  // namespace
