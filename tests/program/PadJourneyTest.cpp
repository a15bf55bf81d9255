// Orders from the pads of the whole program to the practice market, and what comes back of them.
#include <QCheckBox>
#include <QTest>

#include "controls/grid/orders/CGridOrderBook.h"
#include "controls/list/CMultilineList.h"
#include "core/Format.h"
#include "orders/change/COrderModifyAutoAlgoDlg.h"
#include "orders/confirm/COrderConfirm.h"
#include "platform/Clock.h"
#include "platform/windows/KeyboardPlace.h"
#include "program/Journey.h"
#include "resources/Text.h"
#include "session/guard/CReConnectDlg.h"
#include "session/risk/CRiskQuizDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/CTermsAndCondition.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "support/Hands.h"
#include "support/PadControls.h"
#include "trading/OrderOpeners.h"

using namespace Qt::StringLiterals;

namespace {

class PadJourney : public JourneyFixture {
 protected:
  struct Client {
    const char *logonId = "DEMO", *pin = "888888", *accountId = "880101";
    bool readsTermsFirst = false;  // of a service that the account lacks
  };
  // At a desktop with the order book and this pad.
  void journey(const char* padKey, std::function<void(const PadControls&)> steps, const Client& client) {
    market.run([&](PracticeMarket& m) {
      m.tellsOfHolidays = false;
      m.orders.stepMs = 5;
      m.settings.of(QLatin1String(client.accountId))[u"HV_W_Wnd"_s] = u"%1,HV_W_OrdBkHK;Y"_s.arg(padKey);
    });
    registerFor(QLatin1String(client.logonId));
    Program whole;
    program = &whole;
    whole.run([&] {
      whole.logOn(QLatin1String(client.pin));
      whole.acceptRisks();
      if (client.readsTermsFirst) {
        auto* terms = whole.await<CTermsAndCondition>();
        Script::act(terms, [=] { terms->reject(); });
      }
      ASSERT_TRUE(Script::waits([&] { return frame().findChild<COrderTicketView*>() && !platform::frontDialog(); }));
      auto& pad = *frame().findChild<COrderTicketView*>();
      frame().showNormal();
      frame().resize(1280, 900);
      pad.GetParentFrame()->activate();
      whole.alerts.take();
      steps(PadControls(pad));
    });
  }
  void journey(const char* padKey, std::function<void(const PadControls&)> steps) { journey(padKey, steps, {}); }
  CMainFrame& frame() { return program->app().mainFrame(); }
  PadControls openPad(WindowKind kind) {
    return PadControls(dynamic_cast<COrderTicketView&>(*program->app().OpenWindow(kind)->GetActiveView()));
  }
  QList<COrderTicketView*> openPads() {
    auto pads = frame().findChildren<COrderTicketView*>();
    pads.removeIf([](const COrderTicketView* pad) { return !pad->isOpen(); });
    return pads;
  }
  void setOption(const char* name, const char* value) {
    program->app().m_mainStorage.accounts.SetSetting(QLatin1String(name), QLatin1String(value));
    program->app().m_mainStorage.options.LoadFromSettings();
  }

  // Hands and eyes
  void toFront(QWidget& window) {
    window.activateWindow();
    ASSERT_TRUE(Script::waits([&] { return window.isActiveWindow(); }));
  }
  void click(QWidget& widget) {
    QWidget& window = *widget.window();
    toFront(window);
    Script::act(&window, [&window, at = widget.mapTo(&window, widget.rect().center())] {
      QTest::mouseClick(window.windowHandle(), Qt::LeftButton, {}, at);
    });
  }
  void press(Qt::Key key) { program->press(key); }
  void type(const char* keys) { program->type(keys); }
  void typeCode(const PadControls& pad, const char* code) {
    type(code);
    type("\n");
    ASSERT_TRUE(Script::waits([&] { return pad.price().value() > 0; }));
  }
  static QAbstractButton& buttonOf(QWidget& dialog, const QString& word) {
    for (QAbstractButton* button : dialog.findChildren<QAbstractButton*>())
      if (button->text() == word) return *button;
    qFatal("The dialog has no \"%s\"", qPrintable(word));
  }
  void agreeToTerms() {
    auto* terms = program->await<CTermsAndCondition>();
    ASSERT_TRUE(terms);
    terms->findChild<QCheckBox*>()->click();
    program->press(*terms, program->text(Text::AgreeButton));
  }

  // The one order that the market has taken, once the book shows it in this state.
  const COrders* inBook(OrderStatus status) {
    const COrders* found = nullptr;
    const auto& book = *frame().findChild<CGridOrderBook*>();
    EXPECT_TRUE(Script::waits([&] {
      found = book.model()->rowCount() == 1 ? book.record(0) : nullptr;
      return found && found->Status == int(status);
    })) << qPrintable(program->alerts.take().join(u'|'));
    EXPECT_EQ(received("ORDERS_CREATE").size(), 1);
    return found;
  }
  static std::string summary(const COrders* order) {
    if (!order) return "none";
    return u"%1 %2 of %3 at %4"_s.arg(order->Side)
        .arg(order->OrderQty)
        .arg(order->Symbol)
        .arg(order->Price)
        .toStdString();
  }

  Program* program = nullptr;
};

TEST_F(PadJourney, ByTheMouseAloneAndTheFillMovesCashAndHoldingsAsConfirmed) {
  journey("HV_W_OrdInputHK", [&](const PadControls& pad) {
    // As a click on a price in another window hands it over.
    orderOpeners().OpenOrderFromQuote({.exchange = u"HKG"_s, .symbol = u"00728"_s});
    ASSERT_TRUE(Script::waits([&] { return pad.price().value() == 41.25; }));
    EXPECT_EQ(pad.figure("Holdings"), "12,500");
    const double cash = pad.figure("Cash Ledger").remove(u',').toDouble();
    click(pad.beside<StepButton>(pad.quantity()));
    click(pad.beside<StepButton>(pad.label("Price")));
    click(pad.beside<StepButton>(pad.label("Price")));
    click(pad.button("Lock Symbol"));
    click(pad.button("Buy"));

    auto* confirmation = program->await<COrderConfirm>();
    ASSERT_TRUE(confirmation);
    const QAbstractItemModel& fees = *confirmation->findChildren<QTableView*>()[1]->model();
    const double net = fees.index(fees.rowCount() - 1, 2).data().toString().remove(u',').toDouble();
    EXPECT_GT(net, 41150);
    EXPECT_TRUE(received("ORDERS_CREATE").isEmpty());
    click(buttonOf(*confirmation, "Confirm"));
    EXPECT_EQ(summary(inBook(OrderStatus::Queued)), "B 1000 of 00728 at 41.15");

    market.run([](PracticeMarket& m) { m.orders.fill(m.orders.all().back(), 1000, toPrice(u"41.15"_s)); });
    inBook(OrderStatus::Filled);
    EXPECT_TRUE(Script::waits([&] { return pad.figure("Holdings") == "13,500"; }));
    EXPECT_TRUE(Script::waits([&] { return pad.figure("Cash Ledger") == FormatNumber(cash - net, 2, true); }))
        << qPrintable(pad.figure("Cash Ledger")) << " after " << net;
  });
}

TEST_F(PadJourney, ByTheKeyboardAloneWithARefusalOnTheWay) {
  journey("HV_W_OrdInputHK3", [&](const PadControls& pad) {
    typeCode(pad, "914");
    type("18.5\n750");
    press(Qt::Key_F6);
    EXPECT_TRUE(Script::waits(
        [&] { return program->alerts.take() == QStringList{program->text(Text::OddLotOrderNotSupport)}; }));
    ASSERT_TRUE(Script::waits([] { return !platform::frontDialog(); }));
    program->press(Qt::Key_A, Qt::ControlModifier);
    type("1500");
    press(Qt::Key_F6);
    ASSERT_TRUE(program->await<COrderConfirm>());
    press(Qt::Key_Return);
    EXPECT_EQ(summary(inBook(OrderStatus::Queued)), "S 1500 of 00914 at 18.5");
    EXPECT_TRUE(Script::waits([&] { return pad.code().text().isEmpty(); }));
  });
}

TEST_F(PadJourney, OneHotkeySellsAWholeHoldingAtTheBestBid) {
  journey("HV_W_OrdInputHK", [&](const PadControls& pad) {
    setOption("HV_OPT_CONFIRM_FLAG", "NNN");
    setOption("HV_KEYSTROKE_SELLHOLD", "F1,SHBESTBIDSEND;");
    typeCode(pad, "3968");
    const double bid =
        market.run([](PracticeMarket& m) { return toDouble(m.instruments.find("HKG", "03968")->quote.bid); });
    press(Qt::Key_F1);
    ASSERT_TRUE(Script::waits([&] { return !received("ORDERS_CREATE").isEmpty(); }));
    EXPECT_TRUE(received("ORDERS_CREATE")[0].contains(uR"(BuySell="S" Qty="5000" Price="%1")"_s.arg(bid, 0, 'f', 4)));
    const auto& book = *frame().findChild<CGridOrderBook*>();
    EXPECT_TRUE(Script::waits([&] { return book.model()->rowCount() == 1 && book.record(0)->CumQty > 0; }));
  });
}

TEST_F(PadJourney, TheLongPadPlacesAnOrderThatWaitsForItsPrice) {
  journey("HV_W_OrdInputHK2", [&](const PadControls& pad) {
    typeCode(pad, "700");
    type("b\n420\n200\n");
    click(pad.button("Trigger Condition"));
    pad.choose("Send if price >=");
    click(pad.field<QWidget>(PadField::TriggerPrice));
    type("419");
    click(pad.button("Buy"));
    ASSERT_TRUE(program->await<COrderConfirm>());
    press(Qt::Key_Return);
    const COrders* order = inBook(OrderStatus::Waiting);
    ASSERT_EQ(summary(order), "B 200 of 00700 at 420");
    EXPECT_EQ(order->TriggerPx, 419);
  });
}

TEST_F(PadJourney, AnOrderMovesToItsSecondPriceWhenTheMarketFalls) {
  journey("HV_W_OrdInputOCO", [&](const PadControls& pad) {
    typeCode(pad, "941");
    type("s\n72.5\n500\n\n\n\n71\n");
    press(Qt::Key_Space);
    ASSERT_TRUE(program->await<COrderConfirm>());
    press(Qt::Key_Return);
    const COrders* order = inBook(OrderStatus::Queued);
    ASSERT_EQ(summary(order), "S 500 of 00941 at 72.5");
    market.run(
        [](PracticeMarket& m) { m.prices.trade(*m.instruments.find("HKG", "00941"), toPrice(u"71"_s), 500, 'A'); });
    EXPECT_TRUE(Script::waits([&] { return order->Price == 71; }));
  });
}

TEST_F(PadJourney, EachSmallPadSendsWhatItsConfirmationShows) {
  journey("HV_W_OrdInputS1", [&](const PadControls& first) {
    first.view.GetParentFrame()->closeFrame();
    using enum WindowKind;
    const struct {
      WindowKind kind;
      const char *code, *typed, *side, *price;
    } pads[] = {{OrderInputS1, "728", "41\n1000", "Buy", "41.000"},
                {OrderInputS2, "728", "40.9\n1000", "Buy", "40.900"},
                {OrderInputS3, "728", "40.8\n1000", "Buy", "40.800"},
                {OrderInputS4, "728", "40.7\n1000", "Buy", "40.700"},
                {OrderInputS5, "728", "40.6\n1000", "Buy", "40.600"},
                {OrderInputS6, "728", "40.5\n1000", "Buy", "40.500"},
                {OrderSimpleInputHKGSell, "728", "42\n1000", "Sell", "42.000"},
                {OrderSimpleInputGlobalBuy, "bryn", "12.01\n1000", "Buy", "12.0100"}};
    for (const auto& c : pads) {
      const Zone zone = *WindowCatalogue::row(c.kind).zone;
      if (zone != frame().GetZone()) frame().SwitchZone();
      const PadControls pad = openPad(c.kind);
      typeCode(pad, c.code);
      type(c.typed);
      click(pad.button(c.side));
      auto* confirmation = program->await<COrderConfirm>();
      ASSERT_TRUE(confirmation) << qPrintable(program->alerts.take().join(u'|'));
      const QStringList shown = confirmedLines(*confirmation);
      press(Qt::Key_Return);
      ASSERT_TRUE(Script::waits([&] { return pad.code().text().isEmpty(); }))
          << qPrintable(program->alerts.take().join(u'|'));

      const XmlNode order = XmlNode::parse(received("ORDERS_CREATE").last());
      EXPECT_EQ(order.attr("AccountType"), zone.tradingAccount()->AccountType);
      EXPECT_EQ(order.attr("BuySell"), QString(c.side).left(1));
      EXPECT_EQ(order.attr("Price").toDouble(), QString(c.price).toDouble());
      EXPECT_EQ(order.attr("Qty"), "1000");
      for (const QString& line : {"Exchange " + order.attr("Exchange"), "Symbol " + order.attr("Symbol"),
                                  u"Order Price "_s + c.price, u"Order Qty 1,000"_s})
        EXPECT_TRUE(shown.contains(line)) << qPrintable(line);
      pad.view.GetParentFrame()->closeFrame();
    }
    EXPECT_EQ(received("ORDERS_CREATE").size(), std::ssize(pads));
  });
}

TEST_F(PadJourney, AGreyStockIsBoughtThroughTheChosenBrokerAndSoldAgain) {
  journey("HV_W_OrdInputS1", [&](const PadControls& first) {
    first.view.GetParentFrame()->closeFrame();
    using enum WindowKind;
    for (const auto& [kind, code] : {std::pair(OrderInputGreyBuy, "9626"), std::pair(OrderInputGreyS1, "9733")}) {
      const PadControls pad = openPad(kind);
      for (const QString& side : {u"Buy"_s, u"Sell"_s}) {
        pad.choose("Dravian");
        typeCode(pad, code);
        const double price = pad.price().value();
        type("\n1000\n\n");
        auto* confirmation = program->await<COrderConfirm>();
        ASSERT_TRUE(confirmation) << qPrintable(program->alerts.take().join(u'|'));
        const QStringList shown = confirmedLines(*confirmation);
        press(Qt::Key_Return);
        ASSERT_TRUE(Script::waits([&] { return pad.code().text().isEmpty(); }))
            << qPrintable(program->alerts.take().join(u'|'));

        market.run([&](PracticeMarket& m) {
          Order& order = m.orders.all().back();
          EXPECT_EQ(order.isBuy, side == u"Buy");
          EXPECT_EQ(order.greyBroker, "V");
          EXPECT_DOUBLE_EQ(toDouble(order.price), price);
          for (const QString& line :
               {"Symbol " + order.instrument->symbol, "Order Price " + FormatNumber(price, 3, true),
                "Order Qty " + FormatNumber(order.quantity, 0, true), u"Grey Mkt Dravian"_s})
            EXPECT_TRUE(shown.contains(line)) << qPrintable(line) << " in " << qPrintable(shown.join(u'|'));
          if (order.isWorking()) m.orders.fill(order, order.quantity - order.filled, order.price);
        });
        press(Qt::Key_F7);  // to the other side
      }
    }
  });
}

TEST_F(PadJourney, AnAutomatedPurchaseIsFollowedByItsSaleAndGoesRoundItsLoop) {
  journey("HV_W_OrdBuyAutoHK", [&](const PadControls& pad) {
    typeCode(pad, "728");
    pad.field<QAbstractButton>(PadField::Loop).click();
    click(pad.price());
    type("41\n500\n6\n8\n");
    press(Qt::Key_F5);
    ASSERT_TRUE(program->await<COrderConfirm>());
    press(Qt::Key_Return);
    const COrders* first = inBook(OrderStatus::Queued);
    ASSERT_EQ(summary(first), "B 500 of 00728 at 41");
    EXPECT_TRUE(first->CanModifyAutoAlgo);

    const auto& book = *frame().findChild<CGridOrderBook*>();
    for (const char* next : {"S 500 of 00728 at 41.4", "B 500 of 00728 at 41.1", "S 500 of 00728 at 41.5"}) {
      market.run([](PracticeMarket& m) { m.orders.fill(m.orders.all().back(), 500, m.orders.all().back().price); });
      EXPECT_TRUE(Script::waits([&] {
        for (int row = 0; row < book.model()->rowCount(); ++row)
          if (summary(book.record(row)) == next && book.record(row)->Status == int(OrderStatus::Queued)) return true;
        return false;
      })) << next;
    }
    const auto ordersAfterLastFill = market.run([](PracticeMarket& m) {
      m.orders.fill(m.orders.all().back(), 500, m.orders.all().back().price);
      return m.orders.all().size();
    });
    EXPECT_EQ(ordersAfterLastFill, 4u) << "two rounds";
    EXPECT_EQ(received("ORDERS_CREATE").size(), 1);
  });
}

TEST_F(PadJourney, AnOrderThatIsRepeatedUntilTheOpeningStandsInTheBookOnce) {
  journey("HV_W_OrdBuyHK", [&](const PadControls& pad) {
    setOption("HV_OPT_CONFIRM_FLAG", "NNN");
    program->app().m_nOrderRetryDelay = 100;
    market.run([](PracticeMarket& m) { m.setSession(PracticeMarket::Session::PreClosed); });
    typeCode(pad, "728");
    type("41\n");
    press(Qt::Key_F5);
    ASSERT_TRUE(Script::waits([&] { return received("ORDERS_CREATE").size() >= 3; }));
    market.run([](PracticeMarket& m) { m.setSession(PracticeMarket::Session::Open); });
    ASSERT_TRUE(Script::waits([&] { return pad.code().text().isEmpty(); }));
    EXPECT_EQ(market.run([](PracticeMarket& m) { return m.orders.all().size(); }), 1u);
    EXPECT_TRUE(program->alerts.take().isEmpty());
  });
}

TEST_F(PadJourney, ClosingThePadEndsTheRepeating) {
  journey("HV_W_OrdBuyHK", [&](const PadControls& pad) {
    setOption("HV_OPT_CONFIRM_FLAG", "NNN");
    program->app().m_nOrderRetryDelay = 20;
    market.run([](PracticeMarket& m) { m.setSession(PracticeMarket::Session::PreClosed); });
    typeCode(pad, "728");
    type("41\n");
    press(Qt::Key_F5);
    ASSERT_TRUE(Script::waits([&] { return received("ORDERS_CREATE").size() >= 3; }));
    program->alerts.confirms = false;  // that it goes on
    pad.view.GetParentFrame()->closeFrame();
    program->alerts.confirms = true;

    // Once a later request has been answered, no try is on its way any more.
    const PadControls next = openPad(WindowKind::OrderSimpleInputHKGBuy);
    next.view.FillOrder({.exchange = u"HKG"_s, .symbol = u"00914"_s});
    ASSERT_TRUE(Script::waits([&] { return next.price().value() > 0; }));
    const auto tries = received("ORDERS_CREATE").size();
    market.run([](PracticeMarket& m) { m.setSession(PracticeMarket::Session::Open); });
    const auto until = platform::steadyNow() + std::chrono::milliseconds(10 * program->app().m_nOrderRetryDelay);
    ASSERT_TRUE(Script::waits([=] { return platform::steadyNow() > until; }));
    EXPECT_EQ(received("ORDERS_CREATE").size(), tries);
    EXPECT_TRUE(market.run([](PracticeMarket& m) { return m.orders.all().empty(); }));
  });
}

TEST_F(PadJourney, ATurnedPadComesBackOnItsNewSideAndTakesTheSales) {
  journey("HV_W_OrdBuyHK", [&](const PadControls& first) {
    first.view.GetParentFrame()->closeFrame();
    using enum WindowKind;
    for (const WindowKind kind : {OrderSimpleInputHKGBuy, OrderSimpleAutoHKGBuy}) {
      const PadControls pad = openPad(kind);
      click(pad.button("B ~ S"));
      ASSERT_TRUE(Script::waits([&] { return pad.view.side() == SellSide; }));
      pad.view.GetParentFrame()->setPlace(pad.view.GetParentFrame()->place().translated(37, 11));
      pad.view.fields().at(PadField::Quantity).keep(true);
      const QString title = pad.view.windowTitle(), key = pad.view.windowKey;
      const QRect place = pad.view.GetParentFrame()->place();
      program->choose(Command::SaveLayout);
      ASSERT_TRUE(Script::waits([&] {
        return market.run([&](PracticeMarket& m) { return m.settings.of(u"880101"_s)[u"HV_W_Wnd"_s].contains(key); });
      }));
      pad.view.GetParentFrame()->closeFrame();
      program->choose(Command::LoadLayout);
      ASSERT_TRUE(Script::waits([&] { return openPads().size() == 1; })) << qPrintable(key);

      auto& back = *openPads().first();
      EXPECT_EQ(back.windowTitle(), title);
      EXPECT_EQ(back.side(), SellSide);
      EXPECT_EQ(back.GetParentFrame()->place(), place);
      EXPECT_TRUE(back.fields().at(PadField::Quantity).label->font().bold());
      EXPECT_EQ(orderOpeners().m_orderWindowsA.target(SellSide), &back);
      EXPECT_EQ(orderOpeners().m_orderWindowsA.target(BuySide), nullptr);
      back.GetParentFrame()->closeFrame();
      ASSERT_TRUE(Script::waits([] { return !platform::frontDialog(); }));
    }
  });
}

TEST_F(PadJourney, AfterACancelledConfirmationEnterAsksAgain) {
  journey("HV_W_OrdInputS1", [&](const PadControls& pad) {
    typeCode(pad, "728");
    type("41\n1000\n\n");
    ASSERT_TRUE(program->await<COrderConfirm>());
    press(Qt::Key_Escape);
    ASSERT_TRUE(Script::waits([&] { return !platform::frontDialog() && pad.button("Buy").isEnabled(); }));
    press(Qt::Key_Return);
    ASSERT_TRUE(program->await<COrderConfirm>());
    press(Qt::Key_Return);
    EXPECT_EQ(summary(inBook(OrderStatus::Queued)), "B 1000 of 00728 at 41");
  });
}

TEST_F(PadJourney, TheSpreadOfAnAutomatedOrderIsChangedFromTheBook) {
  market.run([](PracticeMarket& m) {
    m.settings.of(u"880101"_s)[u"HV_POS_OrdBkHK_0"_s] = u"400,0,800,900;0;S"_s;  // with its buttons
  });
  journey("HV_W_OrdBuyAutoHK", [&](const PadControls& pad) {
    typeCode(pad, "728");
    type("41\n500\n2\n");
    press(Qt::Key_F5);
    ASSERT_TRUE(program->await<COrderConfirm>());
    press(Qt::Key_Return);
    ASSERT_TRUE(inBook(OrderStatus::Queued));

    auto& book = *frame().findChild<CGridOrderBook*>();
    Script::act(&book, [&book] {
      QTest::mouseClick(book.viewport(), Qt::LeftButton, {}, book.visualRect(book.model()->index(0, 2)).center());
    });
    program->press(frame(), program->text(Text::ModifyParmButton) + u"\r\n"_s);
    auto& dialog = *program->await<COrderModifyAutoAlgoDlg>();
    const auto numbers = dialog.findChildren<CFloatEdit*>();
    const auto spread = std::ranges::find_if(numbers, [&](CFloatEdit* edit) {
      return edit->accessibleName() == program->text(Text::SellSpreadFromLastBought);
    });
    ASSERT_NE(spread, numbers.end());
    EXPECT_EQ((*spread)->value(), 2);
    click(**spread);
    type("5");
    program->press(dialog, Text::ConfirmButton);
    ASSERT_TRUE(isAsked("ORDERS_MODIFY_AUTO_ALGO"));

    market.run([](PracticeMarket& m) { m.orders.fill(m.orders.all().back(), 500, m.orders.all().back().price); });
    EXPECT_TRUE(Script::waits([&] {
      return market.run([](PracticeMarket& m) { return m.orders.all().back().price == toPrice(u"41.25"_s); });
    }));
  });
}

TEST_F(PadJourney, ARiskyProductIsBoughtOnlyAfterItsQuestions) {
  journey("HV_W_OrdInputHK3", [&](const PadControls& pad) {
    setOption("HV_OPT_CONFIRM_FLAG", "NNN");
    typeCode(pad, "55432");
    type("0.05\n");
    press(Qt::Key_F5);
    agreeToTerms();
    EXPECT_TRUE(program->alerts.take().value(0).contains("trading CBBC"));
    auto* quiz = program->await<CRiskQuizDlg>();
    auto& questions = *quiz->findChild<CMultilineList*>();
    ASSERT_TRUE(Script::waits([&] { return questions.rowCount() == 3; }));
    for (int row = 0; const int column : {1, 2, 1}) {  // yes, no, yes
      questions.setCurrentCell(row++, column);
      QTest::keyClick(&questions, Qt::Key_Space);
    }
    program->press(*quiz, program->text(Text::ConfirmButton));
    const CAccountType& account = *program->app().m_mainStorage.accounts.GetTradingAccountType(u"ZoneA"_s);
    ASSERT_TRUE(Script::waits([&] { return account.IsCbbcFlagSet() && !platform::frontDialog(); }));
    EXPECT_TRUE(received("ORDERS_CREATE").isEmpty());
    EXPECT_EQ(program->alerts.take(), QStringList{program->text(Text::PlaceAgainAfterQuiz)});
    press(Qt::Key_F5);
    EXPECT_EQ(summary(inBook(OrderStatus::Queued)), "B 10000 of 55432 at 0.05");
  });
}

TEST_F(PadJourney, AFirstOrderAsksForTheConsentThatTheExchangeNeeds) {
  const auto steps = [&](const PadControls& pad) {
    setOption("HV_OPT_CONFIRM_FLAG", "NNN");
    typeCode(pad, "728");
    qApp->removeEventFilter(&program->alerts);  // this user reads the question in person
    press(Qt::Key_F5);
    auto* question = program->await<CMessageDlg>();
    ASSERT_TRUE(question);
    EXPECT_TRUE(program->says(*question, program->text(Text::OrderNotPlaced) + u':'));
    Script::waits([] { return false; }, 800);  // before it can have been read, it hears no click
    click(buttonOf(*question, "Apply Now"));
    agreeToTerms();
    ASSERT_TRUE(Script::waits([&] { return received("SERVICESTRANSACTION_INSERT").size() == 1; }));
    EXPECT_TRUE(
        received("SERVICESTRANSACTION_INSERT")[0].contains(R"(Action="0" Remark="" Approve="Y" LanguageUsed="en-US")"));
    MessageDialog* report = nullptr;
    const QString consent = program->text(Text::PlaceAgainWithConsent);
    ASSERT_TRUE(Script::waits([&] { return report = MessageDialog::saying(consent); }));
    Script::act(report, [=] { report->accept(); });
    const auto* refusal = program->await<CInformationDlg>();
    ASSERT_TRUE(refusal);
    EXPECT_FALSE(refusal->isModal());
    EXPECT_EQ(pad.quantity().value(), 500);
    EXPECT_EQ(received("ORDERS_CREATE").size(), 1);
  };
  journey("HV_W_OrdInputHK3", steps, {"CASH", "666666", "880106", true});
}

TEST_F(PadJourney, AnOrderWhoseAnswerIsLostIsNotSentAgainAndTheBookShowsItsFate) {
  journey("HV_W_OrdInputHK", [&](const PadControls& pad) {
    typeCode(pad, "728");
    type("41\n");
    const QString power = pad.figure("Buying Power");
    press(Qt::Key_F5);
    ASSERT_TRUE(program->await<COrderConfirm>());
    market.run([](PracticeMarket& m) {
      m.traffic.onAdded = [&m](const TrafficLog::Entry& entry) {
        if (entry.name == u"ORDERS_CREATE") m.faults.cutAfterSent = 0;
      };
    });
    press(Qt::Key_Return);
    auto* reconnect = program->await<CReConnectDlg>();
    ASSERT_TRUE(reconnect);
    EXPECT_TRUE(Script::waits([&] { return program->alerts.take().contains(program->text(Text::OrderInDoubt)); }));
    market.run([](PracticeMarket& m) {
      m.traffic.onAdded = {};
      m.faults = {};
    });
    program->press(*reconnect, program->text(Text::ReConnect));
    EXPECT_EQ(summary(inBook(OrderStatus::Queued)), "B 500 of 00728 at 41");
    EXPECT_TRUE(Script::waits([&] { return pad.code().text().isEmpty(); }));
    EXPECT_TRUE(Script::waits([&] { return pad.figure("Buying Power") != power; }));

    // The pad goes on with the next order, fees and all.
    typeCode(pad, "728");
    press(Qt::Key_F5);
    auto* confirmation = program->await<COrderConfirm>();
    ASSERT_TRUE(confirmation);
    EXPECT_GT(confirmation->findChildren<QTableView*>()[1]->model()->rowCount(), 3);
    press(Qt::Key_Escape);
  });
}

}  // namespace
