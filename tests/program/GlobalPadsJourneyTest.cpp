// Orders in the United States from the pad to the fill, and what holds for every pad of both zones.
#include <QTest>

#include "orders/confirm/COrderConfirm.h"
#include "orders/pad/SideChoice.h"
#include "platform/windows/KeyboardPlace.h"
#include "program/Journey.h"
#include "resources/Text.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "support/OptionContract.h"
#include "support/PadControls.h"

using namespace Qt::StringLiterals;

namespace {

struct AnswerListener : PadPart {
  using PadPart::PadPart;
  void onReply(const CApiReplyData& reply) override { hasHeard |= reply.API == u"ORDERS_CREATE"; }
  bool hasHeard = false;
};

class GlobalPadsJourney : public JourneyFixture {
 protected:
  void asUser(const QString& logonId, const QString& pin, const std::function<void()>& steps) {
    market.run([](PracticeMarket& m) {
      m.tellsOfHolidays = false;
      m.orders.stepMs = 5;
    });
    registerFor(logonId);
    Program whole;
    program = &whole;
    whole.run([&] {
      whole.logOn(pin);
      whole.acceptRisks();
      whole.awaitDesktop();
      frame().CloseAllChildren();
      steps();
    });
  }
  CMainFrame& frame() const { return program->app().mainFrame(); }
  static void expect(const std::function<bool()>& condition, const char* otherwise) {
    if (!Script::waits(condition)) throw Script::Stop{otherwise};
  }

  // Null for a window that is no pad.
  COrderTicketView* openPad(WindowKind kind) {
    const auto zone = WindowCatalogue::row(kind).zone;
    if (zone && frame().GetZone() != *zone) frame().SwitchZone();
    CChildFrame* window = program->app().m_windows.open(kind);
    return window ? dynamic_cast<COrderTicketView*>(window->GetActiveView()) : nullptr;
  }
  void enter(QLineEdit& field, const QString& text) {
    field.setFocus();
    field.selectAll();
    program->type(qPrintable(text + u'\n'));
  }
  void enterCode(const PadControls& pad, const QString& code) {
    enter(pad.code(), code);
    expect([&] { return pad.view.symbol() && pad.price().value() > 0; }, "No price has come");
  }

  // An order that passes the pad's checks, on another exchange than the usual one where the pad offers that.
  InstrumentKey fillIn(const PadControls& pad, OrderSide side) {
    InstrumentKey instrument = pad.view.zone().pick<InstrumentKey>({u"00728"_s, u"HKG"_s}, {u"ACRN"_s, u"USEX"_s});
    auto* exchanges = qobject_cast<QComboBox*>(pad.view.editorOf(PadField::Exchange));
    if (pad.view.editorOf(PadField::GreyBroker)) {
      instrument.code = exchanges->isEnabled() ? u"09733"_s : u"08811"_s;  // each pad goes by another day
    } else if (exchanges && exchanges->findText(u"SSE"_s) >= 0 && side == BuySide) {
      instrument = {u"600018"_s, u"SSE"_s};
      PadControls::choose(*exchanges, instrument.exchange);
    }
    if (!pad.view.editorOf(PadField::Strike))
      enterCode(pad, instrument.code);
    else if (chooseOptionContract(pad, [](const auto& isThere) { return Script::waits(isThere); }))
      instrument = InstrumentKey::of(*pad.view.symbol());
    pad.view.sides().turnTo(side);
    if (pad.view.editorOf(PadField::Side)) PadControls::choose(pad.field(PadField::Side), side == BuySide ? "B" : "S");
    if (pad.quantity().value() == 0) pad.quantity().SetValue(10);
    if (QWidget* spread = pad.view.editorOf(side == BuySide ? PadField::SellSpread : PadField::BuySpread))
      static_cast<CFloatEdit*>(spread)->SetValue(1);
    pad.setSecondLeg(pad.price().value());
    return instrument;
  }

  struct Placed {
    QStringList confirmed;  // the lines of the confirmation, and the side that it names
    XmlNode sent;
  };
  // `meanwhile` happens under the open confirmation.
  Placed place(
      COrderTicketView& pad, OrderSide side, const std::function<void()>& meanwhile = [] {}) {
    const int before = timesAsked("ORDERS_CREATE");
    auto* button = static_cast<QAbstractButton*>(pad.sides().buttons().value(side, pad.sides().buttons().first()));
    expect([&] { return button->isEnabled() && !platform::frontDialog(); }, "The pad takes no order");
    Script::act(button, [button] { button->click(); });
    auto& confirmation = *program->await<COrderConfirm>();
    Placed placed{confirmedLines(confirmation)};
    for (const char* word : {"Buy", "Sell"})
      if (Program::says(confirmation, QLatin1String(word))) placed.confirmed << QLatin1String(word);
    meanwhile();
    program->press(confirmation, Text::ConfirmButton);
    if (!isAsked("ORDERS_CREATE", before)) throw Script::Stop{"The order has not reached the market"};
    placed.sent = XmlNode::parse(received("ORDERS_CREATE").last());
    return placed;
  }

  void tradeAt(const QString& code, const QString& price) {
    market.run(
        [&](PracticeMarket& m) { m.prices.trade(*m.instruments.find("USEX", code), toPrice(price), 1000, 'A'); });
  }
  bool isInMarket(OrderStatus status) {
    return Script::waits([&] {
      return market.run(
          [=](PracticeMarket& m) { return !m.orders.all().empty() && m.orders.all().back().status == status; });
    });
  }
  double held(const QString& code) const {
    const CAccountType& account = *Zone::Global.tradingAccount();
    const auto* holding = program->app().m_mainStorage.balances.GetInstrumentBalance(account.AccountID,
                                                                                     account.AccountType, "USEX", code);
    return holding ? holding->Ledger : 0;
  }

  Program* program = nullptr;
};

}  // namespace

TEST_F(GlobalPadsJourney, WhateverThePadAccountExchangeAndSideOnTheWireAreThoseConfirmed) {
  asUser(u"DEMO"_s, u"888888"_s, [&] {
    int orders = 0;
    for (const WindowRow& row : WindowCatalogue::rows()) {
      if (!row.isOrderPad()) continue;
      for (const OrderSide side : {BuySide, SellSide}) {
        COrderTicketView* view = openPad(row.kind);
        if (!view) continue;
        const PadControls pad(*view);
        SCOPED_TRACE(qPrintable(u"%1 of %2, side %3"_s.arg(view->windowTitle(), view->zone().name()).arg(side)));
        if (view->sides().turnTo(side)) {
          const InstrumentKey instrument = fillIn(pad, side);
          const auto& answer = view->add<AnswerListener>();
          const auto [confirmed, sent] = place(*view, side, [&] {
            view->sides().turnTo(OrderSide(1 - side));
            view->ClearPad();
            frame().SwitchZone();
          });
          EXPECT_EQ(sent.attr("AccountID") + u'/' + sent.attr("AccountType"),
                    view->zone().pick(u"880101/M"_s, u"880101/MG"_s));
          EXPECT_EQ(sent.attr("Exchange") + sent.attr("Symbol"), instrument.exchange + instrument.code);
          EXPECT_EQ(sent.attr("BuySell"), side == BuySide ? "B" : "S");
          for (const QString& line : {u"Exchange "_s + sent.attr("Exchange"), u"Symbol "_s + sent.attr("Symbol")})
            EXPECT_TRUE(confirmed.contains(line)) << qPrintable(line + u" in "_s + confirmed.join(u'|'));
          EXPECT_EQ(confirmed.last(), side == BuySide ? "Buy" : "Sell");
          expect([&] { return answer.hasHeard; }, "No answer has come");  // its alert would hinder the next pad
          ++orders;
        }
        expect([] { return !platform::frontDialog(); }, "A dialog stays");
        view->GetParentFrame()->closeFrame();
      }
    }
    EXPECT_GE(orders, 40);
  });
}

TEST_F(GlobalPadsJourney, WhateverThePadZerosTypedAfterAPointAddNothingToTheQuantity) {
  asUser(u"DEMO"_s, u"888888"_s, [&] {
    int pads = 0;
    for (const WindowRow& row : WindowCatalogue::rows()) {
      COrderTicketView* view = row.isOrderPad() ? openPad(row.kind) : nullptr;
      if (!view) continue;
      const PadControls pad(*view);
      fillIn(pad, view->side().value_or(BuySide));
      enter(pad.quantity(), u"1000.00"_s);
      EXPECT_EQ(pad.quantity().value(), 1000) << qPrintable(view->windowTitle());
      view->GetParentFrame()->closeFrame();
      ++pads;
    }
    EXPECT_GE(pads, 25);
  });
}

TEST_F(GlobalPadsJourney, AHundredDollarsBuyAFractionAndAllOfItIsSold) {
  asUser(u"GLOBAL"_s, u"777777"_s, [&] {
    const PadControls buy(*openPad(WindowKind::OrderFractionalShareInputGlobalBuy));
    enterCode(buy, u"acrn"_s);
    enter(buy.price(), u"215"_s);
    enter(buy.quantity(), u"100"_s);
    const Placed purchase = place(buy.view, BuySide);
    EXPECT_TRUE(purchase.confirmed.contains(u"Amount 100.00") && purchase.confirmed.contains(u"Consideration 100.00"));
    expect([&] { return held(u"ACRN"_s) > 0; }, "Nothing was bought");
    const double fraction = held(u"ACRN"_s);
    EXPECT_NEAR(fraction, 100 / 214.36, 0.005);

    const PadControls sell(*openPad(WindowKind::OrderFractionalShareInputGlobalSell));
    enterCode(sell, u"acrn"_s);
    enter(sell.price(), u"213"_s);
    program->press(sell.view, Text::MaxSell);
    expect([&] { return sell.quantity().value() > 0; }, "No quantity was filled in");
    EXPECT_TRUE(place(sell.view, SellSide).confirmed.contains(u"Order Qty "_s + FormatNumberTrimmed(fraction)));
    EXPECT_TRUE(Script::waits([&] { return held(u"ACRN"_s) == 0; }));
  });
}

TEST_F(GlobalPadsJourney, TheSecondLegSellsWhenTheMarketFalls) {
  asUser(u"GLOBAL"_s, u"777777"_s, [&] {
    const PadControls pad(*openPad(WindowKind::OrderInputOCOGlobal));
    enterCode(pad, u"oakt"_s);
    program->press(Qt::Key_S);
    enter(pad.price(), u"260"_s);
    enter(pad.quantity(), u"50"_s);
    enter(pad.field<CFloatEdit>(PadField::TriggerPrice), u"245"_s);
    enter(pad.field<CFloatEdit>(PadField::OcoPrice), u"240"_s);
    const QString confirmed = place(pad.view, SellSide).confirmed.join(u' ');
    EXPECT_TRUE(confirmed.contains(u"Modify order price to 240.0000 if price <= 245.0000")) << qPrintable(confirmed);
    ASSERT_TRUE(isInMarket(OrderStatus::Queued));
    EXPECT_EQ(held(u"OAKT"_s), 200);
    tradeAt(u"OAKT"_s, u"244.9"_s);
    EXPECT_TRUE(Script::waits([&] { return held(u"OAKT"_s) == 150; }));
  });
}

TEST_F(GlobalPadsJourney, AnAutomatedPurchaseIsFollowedByItsSale) {
  asUser(u"GLOBAL"_s, u"777777"_s, [&] {
    const PadControls pad(*openPad(WindowKind::OrderSimpleAutoGlobalBuy));
    enterCode(pad, u"bryn"_s);
    enter(pad.price(), u"12.4"_s);
    enter(pad.quantity(), u"10"_s);
    enter(pad.field<CFloatEdit>(PadField::SellSpread), u"20"_s);
    EXPECT_EQ(place(pad.view, BuySide).sent.attr("TimeInForce"), "DAY");
    ASSERT_TRUE(isInMarket(OrderStatus::Queued));
    market.run([](PracticeMarket& m) { m.orders.fill(m.orders.all().back(), 10, toPrice(u"12.4"_s)); });
    EXPECT_TRUE(Script::waits([&] {
      return market.run([](PracticeMarket& m) {
        return !m.orders.all().back().isBuy && m.orders.all().back().price == toPrice(u"12.6"_s);
      });
    }));
  });
}

TEST_F(GlobalPadsJourney, AKeyActsOnlyInTheZoneOnTheScreen) {
  asUser(u"DEMO"_s, u"888888"_s, [&] {
    const PadControls home(*openPad(WindowKind::OrderInputHKG));
    enterCode(home, u"728"_s);
    const PadControls abroad(*openPad(WindowKind::OrderInputGlobal));
    enterCode(abroad, u"acrn"_s);
    for (const auto& [shown, hidden] : {std::pair{&abroad, &home}, {&home, &abroad}, {&abroad, &home}}) {
      expect([shown = shown, hidden = hidden] { return shown->view.isVisible() && !hidden->view.isVisible(); },
             "The pads have not followed the zone");
      program->press(Qt::Key_F5);
      auto& confirmation = *program->await<COrderConfirm>();
      EXPECT_TRUE(confirmedLines(confirmation).contains(u"Symbol "_s + shown->code().text()));
      program->press(confirmation, Text::CancelButton);
      expect([] { return !platform::frontDialog(); }, "The confirmation stays");
      frame().SwitchZone();
    }
  });
}

TEST_F(GlobalPadsJourney, ARefusalFromTheOtherZoneLeavesTheKeyboardWhereItIs) {
  asUser(u"DEMO"_s, u"888888"_s, [&] {
    const PadControls abroad(*openPad(WindowKind::OrderInputGlobal));
    fillIn(abroad, BuySide);
    market.run([](PracticeMarket& m) {
      m.faults.answers.push_back(
          {.request = u"ORDERS_CREATE"_s, .delayMs = 1500, .instead = u"<ERROR ErrNo='59999' />"_s});
    });
    place(abroad.view, BuySide);
    program->alerts.answers = false;
    program->app().m_windows.open(WindowKind::OrderBookHKG);
    const PadControls home(*openPad(WindowKind::OrderInputHKG));
    enterCode(home, u"728"_s);
    home.quantity().setFocus();
    auto* refusal = program->await<CInformationDlg>();
    ASSERT_TRUE(refusal);
    EXPECT_FALSE(refusal->isModal());
    EXPECT_TRUE(home.view.GetParentFrame()->isActive());
    EXPECT_EQ(frame().focusWidget(), &home.quantity());
  });
}

TEST_F(GlobalPadsJourney, APadThatIsClearedAfterTheZoneHasChangedStaysOutOfSight) {
  asUser(u"DEMO"_s, u"888888"_s, [&] {
    const PadControls home(*openPad(WindowKind::OrderInputHKG));
    const PadControls abroad(*openPad(WindowKind::OrderInputGlobal));
    fillIn(abroad, BuySide);
    market.run([](PracticeMarket& m) { m.faults.answers.push_back({.request = u"ORDERS_CREATE"_s, .delayMs = 1000}); });
    place(abroad.view, BuySide);
    program->press(Qt::Key_Home);  // the main window has the keyboard again
    auto* button = frame().findChild<QAbstractButton*>(u"zoneSwitch"_s);
    Script::act(button, [=, this] {
      QTest::mouseClick(frame().windowHandle(), Qt::LeftButton, {}, button->mapTo(&frame(), button->rect().center()));
    });
    expect([&] { return abroad.code().text().isEmpty(); }, "The order was not accepted");
    EXPECT_FALSE(abroad.view.isVisible());
    EXPECT_TRUE(home.view.GetParentFrame()->isActive());
  });
}
