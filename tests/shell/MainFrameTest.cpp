// The main window, used as its user does: by menu, keys and clicks.
#include <gmock/gmock.h>

#include <QAccessible>
#include <QLabel>
#include <QLineEdit>
#include <QMenu>
#include <QMenuBar>
#include <QTest>

#include "controls/edit/SelectAllEdit.h"
#include "core/CRegistry.h"
#include "core/Format.h"
#include "model/ModelHost.h"
#include "platform/UsersTurn.h"
#include "resources/Text.h"
#include "shell/frame/BarButton.h"
#include "tests/support/AlertWatch.h"
#include "tests/support/Dialogs.h"
#include "tests/support/Elsewhere.h"
#include "tests/support/ShellFixture.h"

using namespace std::chrono_literals;
using testing::ElementsAre;

namespace {

struct TitledView : CProcessorView {
  void OnInitialUpdate() override {
    AttachProcessor(false);
    OnLanguageChanged();
  }
  void OnLanguageChanged() override { setWindowTitle(textOf(Text::OrderBookTitle)); }
  QSize sizeHint() const override { return {300, 200}; }
};

using K = WindowKind;

const QObject* focusTold = nullptr;  // to screen readers, last

struct MainFrame : ShellFixture {
  CMainFrame& frame = app.mainFrame();

  MainFrame() {
    for (const WindowKind kind :
         {K::InstrumentBalanceView, K::AccountInfoView, K::InstrumentBalanceGlobalView, K::TriggerPriceView})
      app.m_windows.provide<TitledView>(kind);
  }

  QMenuBar& menuBar() const { return *frame.findChild<QMenuBar*>(); }
  // As the user sees it, after the menu has opened.
  QAction* item(Command command) {
    for (QMenu* menu : menuBar().findChildren<QMenu*>()) {
      emit menu->aboutToShow();
      for (QAction* action : menu->actions())
        if (action->data() == int(command)) return action;
    }
    return nullptr;
  }
  void choose(Command command) {
    QAction* action = item(command);
    ASSERT_TRUE(action && action->isEnabled()) << qPrintable(textOf(CommandTable::row(command).textId));
    action->trigger();
    settle();
  }
  // "&" stands before the letter that opens a menu.
  QStringList bar() const {
    QStringList titles;
    for (const QAction* action : menuBar().actions()) titles << action->text() + (action->isEnabled() ? "" : " (grey)");
    return titles;
  }
  template <class Widget>
  Widget& child(const char* name) {
    auto* found = frame.findChild<Widget*>(QLatin1String(name));
    if (!found) qFatal("no %s", name);
    return *found;
  }
  void click(const char* name) {
    QTest::mouseClick(&child<QWidget>(name), Qt::LeftButton);
    settle();
  }
};

}  // namespace

// Stands in the place of Qt's own: off the screen, Qt tells nobody.
void QAccessible::updateAccessibility(QAccessibleEvent* event) {
  if (event->type() == Focus) focusTold = event->object();
}

TEST_F(MainFrame, TheMenuOffersWhatTheUserMayTrade) {
  frame.SetZoneAccess(true, false, false);
  EXPECT_EQ(bar(), (QStringList{"&File", "H&K Exchange", "&Others", "&Window", "&Help"}));
  EXPECT_FALSE(item(opening(K::OrderInputGlobal)));
  EXPECT_FALSE(child<BarButton>("zoneSwitch").isVisible());

  app.m_nUserLevel = 2;
  frame.SetZoneAccess(true, true, false);
  EXPECT_EQ(bar(), (QStringList{"&File", "H&K Exchange", "&Global Exchange (grey)", "&Others", "&Window", "&Help"}));
  EXPECT_TRUE(item(opening(K::OrderInputS6)));                // the ninth pad
  EXPECT_FALSE(item(opening(K::OrderInputOptions)));          // options
  EXPECT_TRUE(item(Command::ToggleLayoutLock)->isEnabled());  // lock the layout
}

TEST_F(MainFrame, WhoeverIsElsewhereReadsWhoseTimeTheLastLogonIsIn) {
  app.m_tLastLogon = ParseDateTime(QStringLiteral("20270314144006"));
  const auto said = [&] {
    frame.RefreshLanguage();
    return child<QAbstractButton>("lastLogon").text();
  };
  EXPECT_EQ(said(), "Last Login Date Time : 2027/03/14 14:40:06");
  const Elsewhere newYork;
  EXPECT_EQ(said(), "Last Login Date Time : 2027/03/14 14:40:06 HKT");
}

TEST_F(MainFrame, ASwitchOfTheZoneShowsItsWindowsAndGreysTheOthersMenu) {
  frame.SetZoneAccess(true, true, true);
  choose(opening(K::InstrumentBalanceView));  // the holdings in Hong Kong
  choose(opening(K::AccountInfoView));        // the account, which belongs to no zone
  const auto* holdings = app.m_windows.find(WindowKind::InstrumentBalanceView);
  const auto* account = app.m_windows.find(WindowKind::AccountInfoView);

  click("zoneSwitch");
  EXPECT_EQ(frame.GetZone(), Zone::Global);
  EXPECT_TRUE(holdings->isHidden());
  EXPECT_FALSE(account->isHidden());
  EXPECT_EQ(child<BarButton>("zoneSwitch").text(), "Switch To HK Exchange");
  EXPECT_THAT(bar(), testing::Contains(QString("H&K Exchange (grey)")));

  click("zoneSwitch");
  EXPECT_FALSE(holdings->isHidden());
}

TEST_F(MainFrame, AScreenReaderTellsGlobalWindowsFromTheirTwins) {
  frame.SetZoneAccess(true, true, true);
  const auto heard = [this](K kind) {
    choose(opening(kind));
    return QAccessible::queryAccessibleInterface(app.m_windows.find(kind))->text(QAccessible::Name);
  };
  EXPECT_EQ(heard(K::InstrumentBalanceView), "Order Book");
  click("zoneSwitch");
  EXPECT_EQ(heard(K::InstrumentBalanceGlobalView), "Order Book, Global Exchange");
}

// What it covers may be an order button.
TEST_F(MainFrame, AnOpenMenuStaysOverAReconnect) {
  frame.SetZoneAccess(true, true, true);
  const QAction* first = menuBar().actions().first();
  frame.SetZoneAccess(true, true, true);
  EXPECT_EQ(menuBar().actions().first(), first);
  frame.SetZoneAccess(true, false, true);
  EXPECT_NE(menuBar().actions().first(), first);
}

// A tap on Alt does nothing, and a menu leaves the keyboard where it was.
TEST_F(MainFrame, ANumberIsTypedOnAfterAltAndAfterAMenu) {
  frame.SetZoneAccess(true, true, true);
  frame.show();
  frame.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&frame));
  choose(opening(K::InstrumentBalanceView));
  SelectAllEdit price(app.m_windows.find(WindowKind::InstrumentBalanceView)->view());
  price.show();
  price.setFocus();

  const auto press = [this](int key, Qt::KeyboardModifiers modifiers = {}) {
    QWidget* menu = QApplication::activePopupWidget();
    QTest::keyClick(menu ? menu->windowHandle() : frame.windowHandle(), Qt::Key(key), modifiers);
  };
  press('1');
  QTest::keyPress(frame.windowHandle(), Qt::Key_Alt, Qt::AltModifier);
  QTest::keyRelease(frame.windowHandle(), Qt::Key_Alt);
  press('.');
  press('5');
  press(Qt::Key_F, Qt::AltModifier);
  ASSERT_TRUE(QApplication::activePopupWidget());
  press(Qt::Key_Right);
  settle();
  EXPECT_EQ(focusTold, QApplication::activePopupWidget()) << "not the price behind";
  press(Qt::Key_Escape);
  EXPECT_FALSE(QApplication::activePopupWidget());
  press('5');
  settle();
  EXPECT_TRUE(price.hasFocus());
  EXPECT_EQ(price.text(), u"1.55");
}

TEST_F(MainFrame, ANewLanguageIsEverywhereAtOnceAndKept) {
  frame.SetZoneAccess(true, true, true);
  choose(opening(K::InstrumentBalanceView));
  frame.RetextStatusBar();
  choose(Command::TraditionalChinese);
  EXPECT_EQ(bar().first(), QString::fromUtf8("檔案(&F)"));
  EXPECT_EQ(child<BarButton>("basicPriceLink").text(), app.m_textTable.GetText(Text::BasicMarketPrice, 1));
  EXPECT_EQ(app.m_windows.find(WindowKind::InstrumentBalanceView)->title(), QString::fromUtf8("指示簿"));
  EXPECT_TRUE(frame.windowTitle().startsWith(QString::fromUtf8("Halvex 專業版 [")));
  EXPECT_TRUE(item(Command::TraditionalChinese)->isChecked());
  EXPECT_EQ(item(Command::English)->text(), "English");
  EXPECT_EQ(item(Command::SimplifiedChinese)->text(), QString::fromUtf8("简体中文"));
  EXPECT_EQ(CLogonInfo().Language, 1);
  EXPECT_EQ(QLocale().monthName(1), QString::fromUtf8("1月"));
}

TEST_F(MainFrame, ALanguageThatThisComputerCannotKeepIsTold) {
  const QString file = qEnvironmentVariable("HALVEX_SETTINGS");
  QFile::remove(file);
  ASSERT_TRUE(QDir().mkpath(file)) << "nothing can be written there";
  frame.SetZoneAccess(true, true, true);
  AlertWatch alerts;
  choose(Command::SimplifiedChinese);
  EXPECT_THAT(alerts.take(), ElementsAre(testing::Truly([&](const QString& said) { return said.contains(file); })));
  EXPECT_EQ(bar().first(), QString::fromUtf8("文件(&F)"));
}

TEST_F(MainFrame, ALockedLayoutGreysTheMenuButNeverTheWayOutOfIt) {
  frame.SetZoneAccess(true, true, true);
  EXPECT_FALSE(item(Command::ToggleLayoutLock)->isEnabled()) << "locking is for users of the highest level";
  frame.ToggleLayoutLock();
  settle();
  for (const Command command : {opening(K::InstrumentBalanceView), opening(K::AccountInfoView), Command::SaveLayout,
                                Command::LoadLayout, Command::LoadDefaultLayout, Command::UserGuide, Command::About})
    EXPECT_FALSE(item(command)->isEnabled()) << qPrintable(item(command)->text());
  for (const Command command : {Command::LockApplication, Command::Exit, Command::TraditionalChinese,
                                Command::ResearchReport, Command::CustomerSuggestions, Command::Cascade})
    EXPECT_TRUE(item(command)->isEnabled()) << qPrintable(item(command)->text());
  choose(Command::ToggleLayoutLock);
  EXPECT_TRUE(frame.IsLayoutUnlocked());
}

TEST_F(MainFrame, AnAlertThatIsFoundAfterAReconnectionLeavesTheKeyboard) {
  frame.SetZoneAccess(true, true, true);
  choose(opening(K::InstrumentBalanceView));
  app.m_mainStorage.options.SetStatusFlag(true);
  frame.SetPriceAlerts(false, true);
  {
    const platform::Turn reconnecting(platform::Turn::User);
    frame.OnPriceAlertTriggeredHK();
  }
  settle();
  EXPECT_TRUE(app.m_windows.find(K::TriggerPriceView));
  EXPECT_TRUE(app.m_windows.find(K::InstrumentBalanceView)->isActive());
}

TEST_F(MainFrame, ItemsShowTheKeysOfTheZoneOnScreen) {
  app.m_mainStorage.accounts.SetSetting("HV_KEYSTROKE_WINDOWS", "F3,INSTRUMENTBALANCE;F4,ACCOUNTINFO;");
  app.m_mainStorage.accounts.SetSetting("HV_KEYSTROKE_GLOBAL_WINDOWS", "F5,ACCOUNTINFO;");
  app.m_mainStorage.options.LoadFromSettings();
  frame.SetZoneAccess(true, true, true);
  EXPECT_EQ(item(opening(K::InstrumentBalanceView))->text(), "Instrument Balance\tF3");
  EXPECT_EQ(item(opening(K::AccountInfoView))->text(), "Account Information\tF4");
  EXPECT_EQ(item(opening(K::PLEnquiryView))->text(), "P&&L Enquiry");
  frame.SwitchZone();
  EXPECT_EQ(item(opening(K::InstrumentBalanceView))->text(), "Instrument Balance");
  EXPECT_EQ(item(opening(K::AccountInfoView))->text(), "Account Information\tF5");
}
