// What a client sets holds at once, and at the next logon.
#include <QCheckBox>
#include <QTabBar>

#include "controls/grid/GridView.h"
#include "orders/book/FillSummary.h"
#include "platform/windows/KeyboardPlace.h"
#include "prefs/Prefs.h"
#include "prefs/hotkeys/HotkeyDialogs.h"
#include "program/Journey.h"
#include "resources/Text.h"
#include "shell/dialogs/CIdleTimeoutDlg.h"
#include "shell/views/CChildFrame.h"
#include "shell/windows/PriceAlertWindow.h"
#include "support/PadControls.h"

using namespace Qt::StringLiterals;

namespace {

class PrefsJourney : public JourneyFixture {
 protected:
  PrefsJourney() {
    market.run([](PracticeMarket& m) { m.settings.of(u"880101"_s)[u"HV_W_Wnd"_s] = u"HV_W_OrdInputHK;Y"_s; });
    registerFor(u"DEMO"_s);
  }

  static void session(const std::function<void(Program&)>& steps) {
    Program program;
    program.run([&] {
      program.logOn(u"888888"_s);
      program.acceptRisks();
      program.awaitDesktop();
      program.alerts.take();
      steps(program);
    });
  }
  bool isStored(const char* name, const char* part) {
    return Script::waits([&] {
      bool is = false;
      market.run([&](PracticeMarket& m) { is = m.settings.of(u"880101"_s)[name].contains(part); });
      return is;
    });
  }
  static QAbstractButton* buttonStarting(const QWidget& window, const QString& word) {
    for (QAbstractButton* button : window.findChildren<QAbstractButton*>())
      if (button->text().startsWith(word)) return button;
    return nullptr;
  }
  static QWidget& preferences(Program& program) {
    const auto find = [&] { return program.app().m_windows.find(WindowKind::OptionView); };
    if (!Script::waits(find)) throw Script::Stop{"The preferences have not opened"};
    return *find();
  }
  static void apply(Program& program, std::initializer_list<int> boxes) {
    QWidget& window = preferences(program);
    for (const int box : boxes) program.press(window, box);
    program.press(window, Text::Apply);
    ASSERT_TRUE(Script::waits([&] { return !buttonStarting(window, program.text(Text::Apply))->isEnabled(); }));
  }
};

}  // namespace

TEST_F(PrefsJourney, APadShowsANewKeyAndObeysIt) {
  const auto padObeys = [](Program& program) {
    CMainFrame& frame = program.app().mainFrame();
    EXPECT_TRUE(Script::waits([&] { return buttonStarting(frame, u"Buy"_s)->text().contains(u"Ctrl+F9"); }));
    program.press(Qt::Key_F5);
    program.press(Qt::Key_F9, Qt::ControlModifier);
    EXPECT_EQ(program.hears(), QStringList(program.text(Text::FillInSymbol))) << "once: the old key is free";
  };
  session([&](Program& program) {
    program.choose(Command::HkHotkeys);
    auto& dialog = *program.await<CKeystrokeView>();
    program.press(Qt::Key_Right);
    program.press(Qt::Key_Tab);
    program.press(Qt::Key_F9, Qt::ControlModifier);
    program.press(dialog, Text::Apply);
    ASSERT_TRUE(isStored("HV_KEYSTROKE_ORDERENTRY", "Ctrl+F9,ORDERBUY;F6,ORDERSELL;"));
    padObeys(program);
  });
  session(padObeys);
}

TEST_F(PrefsJourney, TheIdleWarningLeadsToPreferencesThatTheServerKeeps) {
  const int boxes[] = {Text::CancelOrderTitle, Text::ConvertToMaxSell, Text::SimplifiedChinese, Text::Never};
  QList<bool> chosen;
  session([&](Program& program) {
    CMainFrame& frame = program.app().mainFrame();
    Script::act(&frame, [&] { frame.showMinimized(); });
    platform::post(frame.targetId(), CMainFrame::IdleTimeOut);
    program.press(*program.await<CIdleTimeoutDlg>(), Text::IdleTimeSettings);
    QWidget& window = preferences(program);
    EXPECT_FALSE(frame.isMinimized());
    for (const int box : boxes) {
      chosen << !buttonStarting(window, program.text(box))->isChecked();
      program.press(window, box);
      if (box == Text::CancelOrderTitle) {
        EXPECT_EQ(program.hears(), QStringList(program.text(Text::ConfirmNoCancelConfirmation).remove(u'\r')));
      }
    }
    ASSERT_TRUE(Script::waits([] { return !platform::frontDialog(); }));
    program.press(window, Text::Apply);
    EXPECT_TRUE(isAsked("ACCOUNTTYPE_UPDATE_STATUSFLAG"));
  });
  session([&](Program& program) {
    program.choose(opening(WindowKind::OptionView));
    QList<bool> shown;
    for (const int box : boxes) shown << buttonStarting(preferences(program), program.text(box))->isChecked();
    EXPECT_EQ(shown, chosen);
  });
}

TEST_F(PrefsJourney, AnOpenPadFollowsItsOptionsAtOnce) {
  session([&](Program& program) {
    CMainFrame& frame = program.app().mainFrame();
    const PadControls pad(*frame.findChild<COrderTicketView*>());
    program.choose(opening(WindowKind::OptionView));
    QWidget& window = preferences(program);
    const auto lists = window.findChildren<QComboBox*>();
    PadControls::choose(*lists[0], u"Quantity"_s);
    PadControls::choose(*lists[1], u"Best Bid"_s);
    PadControls::choose(*lists[2], u"Price"_s);
    apply(program, {Text::KeepQuantityOnNewSymbol, Text::UnlockQty, Text::UnlockQtyIfSellHolding});

    pad.view.GetParentFrame()->activate();
    pad.quantity().SetValue(1500);
    pad.code().setFocus();
    pad.code().setText(u"728"_s);
    program.press(Qt::Key_Return);
    const Price bid = market.run([](PracticeMarket& m) { return m.instruments.find("HKG", "00728")->quote.bid; });
    ASSERT_TRUE(Script::waits([&] { return pad.view.symbol() && pad.price().value() > 0; }));
    EXPECT_EQ(toPrice(pad.price().value()), bid);
    EXPECT_EQ(pad.quantity().value(), 1500);
    pad.view.ActivateOrderPad();
    EXPECT_TRUE(pad.quantity().hasFocus());

    QAbstractButton& lock = pad.button(program.text(Text::LockQuantityTip));
    lock.click();
    pad.quantity().setFocus();
    pad.button(program.text(Text::MaxSell)).click();
    EXPECT_TRUE(!lock.isChecked() && pad.price().hasFocus());

    lock.click();
    pad.view.FillOrder(
        {.exchange = u"HKG"_s, .symbol = u"00728"_s, .quantity = 500, .side = SellSide, .isFromHolding = true});
    EXPECT_EQ(pad.quantity().value(), 500);
  });
}

TEST_F(PrefsJourney, AnOpenAlertFormStopsSteppingByTheWheelAtOnce) {
  session([&](Program& program) {
    CChildFrame& form = *program.app().OpenWindow(WindowKind::TriggerPriceInput);
    openPriceAlert({u"00728"_s, u"HKG"_s}, 41);
    CFloatEdit& price = *form.findChild<CFloatEdit*>();
    const auto priceAfterWheel = [&] {
      form.activate();
      program.app().mainFrame().activateWindow();
      price.setFocus();
      EXPECT_TRUE(Script::waits([&] { return price.hasFocus(); }));
      QWheelEvent turn({}, {}, {}, {0, 120}, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase, false);
      QApplication::sendEvent(&price, &turn);
      return price.value();
    };
    ASSERT_TRUE(Script::waits([&] { return priceAfterWheel() > 41; }));  // once the stock and its steps are known
    program.choose(opening(WindowKind::OptionView));
    apply(program, {Text::NoMouseScroll});
    EXPECT_EQ(priceAfterWheel(), 41.05);
  });
}

TEST_F(PrefsJourney, WhatIsSwitchedOffStaysAway) {
  market.run([](PracticeMarket& m) { m.hasUnseenNews = true; });
  session([&](Program& program) {
    const StatusBar& signs = program.app().mainFrame().statusPanes();
    ASSERT_TRUE(Script::waits([&] { return program.app().m_windows.find(WindowKind::AdsListView); }));
    ASSERT_TRUE(Script::waits([&] { return signs.isWaiting(StatusBar::HotPicks); }));
    const CChildFrame& book = *program.app().m_windows.open(WindowKind::OrderBookHKG);
    const auto hasFillSummary = [](const CChildFrame& frame) {
      return std::ranges::any_of(frame.findChildren<QWidget*>(),
                                 [](QWidget* part) { return dynamic_cast<FillSummary*>(part) && !part->isHidden(); });
    };
    EXPECT_TRUE(hasFillSummary(book));
    program.choose(opening(WindowKind::OptionView));
    apply(program, {Text::NoHotPickReceive, Text::NotShowPromotion, Text::HideNorlaNotice, Text::HideFillSummary});
    EXPECT_TRUE(Script::waits([&] { return !signs.isWaiting(StatusBar::HotPicks); }));
    EXPECT_FALSE(hasFillSummary(book));
    EXPECT_FALSE(hasFillSummary(*program.app().m_windows.open(WindowKind::OrderBookHKG)));
    ASSERT_TRUE(isStored("HV_OPT_NO_ADS_POP", "Y"));
  });
  const int adsAsked = timesAsked("ADVERTISEMENTDETAIL_LISTBYUNVIEWED");
  session([&](Program& program) {
    ASSERT_TRUE(isAsked("ADVERTISEMENTDETAIL_LISTBYUNVIEWED", adsAsked));
    // Answers come in order: once a later one is here, that about promotions has been heard.
    if (CChildFrame* notices = program.app().m_windows.find(WindowKind::NoticeListView)) notices->closeFrame();
    program.choose(opening(WindowKind::NoticeListView));
    const auto& notices = *program.app().m_windows.find(WindowKind::NoticeListView)->findChild<GridView*>();
    ASSERT_TRUE(Script::waits([&] { return !notices.isEmpty(); }));
    EXPECT_FALSE(program.app().m_windows.find(WindowKind::AdsListView));
    EXPECT_TRUE(market.run([](PracticeMarket& m) {
      return std::ranges::any_of(m.traffic.entries(), [](const TrafficLog::Entry& entry) {
        return entry.name == u"NOTICEDETAIL_LISTBYUNVIEWED" && entry.text.contains(u"Important=\"Y\"");
      });
    }));
  });
}
