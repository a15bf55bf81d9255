// What calls for the user by itself: price alerts, notices, advertisements and hot picks. And the US quote service.
#include <QCheckBox>
#include <QTest>
#include <QTextBrowser>

#include "controls/edit/CSymbolEdit.h"
#include "controls/grid/GridView.h"
#include "program/Journey.h"
#include "quotes/subscription/CUSQuoteTnC.h"
#include "resources/Text.h"
#include "session/guard/CReConnectDlg.h"
#include "session/notices/CExchangeCalendarStatusDlg.h"
#include "shell/views/CChildFrame.h"
#include "shell/windows/PriceAlertWindow.h"

using namespace Qt::StringLiterals;

namespace {

class MarketNewsJourney : public JourneyFixture {
 protected:
  MarketNewsJourney() {
    market.run([](PracticeMarket& m) { m.settings.of(u"880101"_s)[u"HV_W_Wnd"_s] = u"HV_W_OrdInputHK;Y"_s; });
    registerFor(u"DEMO"_s);
  }
  static CChildFrame& window(WindowKind kind) {
    if (!Script::waits([&] { return theApp().m_windows.find(kind); })) throw Script::Stop{"The window has not opened"};
    return *theApp().m_windows.find(kind);
  }
  static bool signBlinks(StatusBar::Notice sign, bool blinks = true) {
    return Script::waits([&] { return theApp().mainFrame().statusPanes().isWaiting(sign) == blinks; });
  }
  static void clickSign(StatusBar::Notice sign) {
    StatusBar& bar = theApp().mainFrame().statusPanes();
    Script::act(&bar, [&bar, sign] { emit bar.noticeClicked(sign); });
  }
};

TEST_F(MarketNewsJourney, AnAlertIsSetFiresFlashesAndIsAcknowledged) {
  Program program;
  program.run([&] {
    program.logOn("888888");
    program.acceptRisks();
    Script::act(qApp, [] { openPriceAlert({"2", "HKG"}, 70); });
    CChildFrame& form = window(WindowKind::TriggerPriceInput);
    ASSERT_TRUE(Script::waits([] { return InstrumentKey{"00002", "HKG"}.loaded(); }));
    program.press(form, Text::SaveButton);
    ASSERT_TRUE(Program::reads(form, "Waiting"));

    market.run([](PracticeMarket& m) { m.prices.move(*m.instruments.find(u"HKG"_s, u"00002"_s), toPrice(70.05)); });
    ASSERT_TRUE(signBlinks(StatusBar::Alerts));
    EXPECT_TRUE(Program::reads(form, "Triggered"));
    clickSign(StatusBar::Alerts);
    window(WindowKind::TriggerPriceView).setPlace({0, 0, 1200, 300});
    GridView& report = *window(WindowKind::TriggerPriceView).findChild<GridView*>();
    ASSERT_EQ(report.model()->rowCount(), 1);
    Script::act(&report, [&] {
      QTest::mouseClick(report.viewport(), Qt::LeftButton, {}, report.visualRect(report.model()->index(0, 9)).center());
    });
    EXPECT_TRUE(signBlinks(StatusBar::Alerts, false));
    EXPECT_TRUE(Script::waits([&] { return report.isEmpty(); }));
    EXPECT_TRUE(Program::reads(form, "Acknowledged"));
  });
}

TEST_F(MarketNewsJourney, TheReportPopsUpWhenAskedToAndMissesNothingWhileTheLinkIsDown) {
  const auto movePrice = [&](double price) {
    market.run([=](PracticeMarket& m) { m.prices.move(*m.instruments.find(u"HKG"_s, u"00002"_s), toPrice(price)); });
  };
  const auto reports = [](int alerts) {
    return Script::waits([=] {
      const CChildFrame* report = theApp().m_windows.find(WindowKind::TriggerPriceView);
      return report && report->findChild<GridView*>()->model()->rowCount() == alerts;
    });
  };
  Program program;
  program.run([&] {
    program.logOn("888888");
    program.acceptRisks();
    for (const double price : {70, 71}) {
      Script::act(qApp, [=] { openPriceAlert({"2", "HKG"}, price); });
      ASSERT_TRUE(Script::waits([] { return InstrumentKey{"00002", "HKG"}.loaded(); }));
      program.press(window(WindowKind::TriggerPriceInput), Text::SaveButton);
      ASSERT_TRUE(Program::reads(window(WindowKind::TriggerPriceInput), "Waiting"));
    }
    Script::act(qApp, [] { theApp().OpenWindow(WindowKind::TriggerPriceView); });
    program.press(window(WindowKind::TriggerPriceView), Text::AutoPopup);
    window(WindowKind::TriggerPriceView).postClose();
    ASSERT_TRUE(Script::waits([] { return !theApp().m_windows.find(WindowKind::TriggerPriceView); }));
    movePrice(70.05);
    ASSERT_TRUE(reports(1));

    cutLinks();
    auto& lost = *program.await<CReConnectDlg>();
    movePrice(71.05);
    program.press(lost, Text::ReConnect);
    program.awaitDesktop();
    EXPECT_TRUE(reports(2));
    EXPECT_TRUE(signBlinks(StatusBar::Alerts));
    EXPECT_TRUE(Program::reads(window(WindowKind::TriggerPriceInput), "Triggered"));
  });
}

TEST_F(MarketNewsJourney, UsQuotesAreActivatedAfterTheReminderAndBothDeclarations) {
  market.run([](PracticeMarket& m) { m.accounts.find(u"880101"_s, u"MG"_s)->quotes = {}; });
  Program program;
  program.run([&] {
    program.logOn("888888");
    program.acceptRisks();
    Script::act(qApp, [] { theApp().mainFrame().SwitchZone(); });
    Script::act(qApp, [] { theApp().OpenWindow(WindowKind::USQuoteSubscriptionView); });
    CChildFrame& service = window(WindowKind::USQuoteSubscriptionView);
    ASSERT_TRUE(Program::reads(service, "Inactive"));
    ASSERT_TRUE(Script::waits([] { return theApp().USQuoteDelay; }));
    program.press(service, program.text(Text::ActivateFreeUsQuotesButton).replace("%d", "1"));
    EXPECT_TRUE(program.hears().value(0).contains(u"cut-off day"));
    auto& terms = *program.await<CUSQuoteTnC>();
    for (QCheckBox* box : terms.findChildren<QCheckBox*>()) Script::act(box, [box] { box->click(); });
    EXPECT_EQ(timesAsked("CLIENTRTQ_USE_FREE"), 0);
    program.press(terms, Text::ConfirmButton);
    EXPECT_TRUE(Program::reads(service, "Active"));
    EXPECT_TRUE(Script::waits([] { return !theApp().USQuoteDelay; }));
  });
}

TEST_F(MarketNewsJourney, NewsComeUpByThemselvesAndAreReportedAsRead) {
  market.run([](PracticeMarket& m) { m.hasUnseenNews = true; });
  Program program;
  program.run([&] {
    program.logOn("888888");
    program.acceptRisks();
    ASSERT_TRUE(signBlinks(StatusBar::HotPicks));
    for (const WindowKind kind : {WindowKind::NoticeListView, WindowKind::AdsListView})
      EXPECT_FALSE(window(kind).isActive() || window(kind).isAncestorOf(theApp().mainFrame().focusWidget()))
          << "the keyboard is the pad's";
    clickSign(StatusBar::HotPicks);
    const auto* shown = window(WindowKind::HotPickListView).findChild<QTextBrowser*>();
    EXPECT_TRUE(shown && !shown->accessibleName().isEmpty()) << "a screen reader says what is being read";
    for (const WindowKind kind : {WindowKind::NoticeListView, WindowKind::AdsListView, WindowKind::HotPickListView}) {
      program.press(window(kind), "All Read");
      program.press(window(kind), "Confirm");
    }
    EXPECT_TRUE(isAsked("NOTICEVIEWED_INSERT", 1) && isAsked("ADVERTISEMENTVIEWED_INSERT") &&
                isAsked("HOTPICKSVIEWED_INSERT", 1));
    EXPECT_TRUE(signBlinks(StatusBar::HotPicks, false));
  });
}

TEST_F(MarketNewsJourney, NewsThatWereClosedDoNotComeAgainWithTheNextConnection) {
  market.run([](PracticeMarket& m) { m.hasUnseenNews = true; });
  Program program;
  program.run([&] {
    program.logOn("888888");
    program.acceptRisks();
    window(WindowKind::NoticeListView).postClose();
    window(WindowKind::AdsListView).postClose();
    const int asked = timesAsked("ADVERTISEMENTDETAIL_LISTBYUNVIEWED");
    cutLinks();
    program.press(*program.await<CReConnectDlg>(), Text::ReConnect);
    ASSERT_TRUE(isAsked("ADVERTISEMENTDETAIL_LISTBYUNVIEWED", asked));
    EXPECT_FALSE(Script::waits([] { return theApp().m_windows.find(WindowKind::AdsListView); }, 1000));
    EXPECT_FALSE(theApp().m_windows.find(WindowKind::NoticeListView));
  });
}

TEST_F(MarketNewsJourney, HolidaysAreToldBesideTheOrderThatIsBeingTyped) {
  market.run([](PracticeMarket& m) {
    m.faults.answers.push_back({.request = u"EXCHANGE_CALENDARSTATUS_LIST"_s,
                                .instead =
                                    u"<ANSWERS API='%1'>"
                                    u"<ROW Exchange='HKG' Date='2027/01/01 00:00:00' NeedNotifiy='Y' /></ANSWERS>"_s});
  });
  Program program;
  program.run([&] {
    program.logOn("888888");
    program.acceptRisks();
    auto* holidays = program.await<CExchangeCalendarStatusDlg>();
    program.awaitDesktop();
    program.type("700\n");
    const auto& code = *theApp().mainFrame().findChild<CSymbolEdit*>();
    EXPECT_TRUE(Script::waits([&] { return code.text() == u"00700"; })) << code.text().toStdString();
    EXPECT_TRUE(holidays->isVisible());
    EXPECT_TRUE(holidays->parentWidget()->accessibleDescription().contains(u"HKG")) << "a reader says so";
    const QString before = holidays->windowTitle();
    program.choose(Command::SimplifiedChinese);
    EXPECT_TRUE(Script::waits([&] { return holidays->windowTitle() == program.text(Text::MarketEventsTitle); }));
    EXPECT_NE(holidays->windowTitle(), before);
    program.press(*holidays, Text::OkButton);
    EXPECT_TRUE(isAsked("ACCOUNTSETTINGS_CALENDAR_SKIPNOTIFY"));
  });
}

}  // namespace
