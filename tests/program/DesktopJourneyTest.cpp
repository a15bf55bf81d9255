// The main window through a session: its language, its layout, the questions at its start, and the way out.
#include <QComboBox>
#include <QKeyEvent>
#include <QMenuBar>
#include <QPushButton>
#include <QTabBar>
#include <QTableView>
#include <QWindow>

#include "program/Journey.h"
#include "resources/Text.h"
#include "session/guard/CLogout.h"
#include "shell/dialogs/CTermsAndCondition.h"
#include "shell/frame/MenuTree.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"

using namespace Qt::StringLiterals;

namespace {

// All that a window says by itself.
QStringList wordsOf(const QWidget& window) {
  QStringList words{window.windowTitle()};
  for (const QWidget* widget : window.findChildren<QWidget*>()) {
    if (widget->window() != window.window()) continue;
    words << widget->toolTip() << widget->windowTitle();
    if (const auto* label = qobject_cast<const QLabel*>(widget)) words << label->text();
    if (const auto* button = qobject_cast<const QAbstractButton*>(widget)) words << button->text();
    if (const auto* menu = qobject_cast<const QMenuBar*>(widget))
      for (const QAction* entry : menu->actions()) words << entry->text();
    if (const auto* list = qobject_cast<const QComboBox*>(widget))
      for (int i = 0; i < list->count(); ++i) words << list->itemText(i);
    if (const auto* tabs = qobject_cast<const QTabBar*>(widget))
      for (int i = 0; i < tabs->count(); ++i) words << tabs->tabText(i);
    if (const auto* table = qobject_cast<const QTableView*>(widget); table && table->model())
      for (int i = 0; i < table->model()->columnCount(); ++i)
        words << table->model()->headerData(i, Qt::Horizontal).toString();
  }
  return words;
}

// Those that the program has in English only if it has forgotten to translate them.
QSet<QString> englishTexts(const CHalvexClientApp& app) {
  QSet<QString> english;
  for (unsigned id = 1000; id < 410000; ++id)
    if (const QString& text = app.m_textTable.GetText(id, 0); text.size() > 3 && text != app.GetText(int(id)))
      english << text.trimmed();
  return english;
}

QStringList untranslated(const QSet<QString>& english, const QStringList& words) {
  QStringList left;
  for (const QString& word : words)
    if (english.contains(word.trimmed())) left << word;
  return left;
}

class DesktopJourney : public JourneyFixture {
 protected:
  DesktopJourney() {
    market.run([](PracticeMarket& m) { m.tellsOfHolidays = false; });
  }

  // One run of the program, from the open desktop on.
  void session(const std::function<void(Program&)>& steps, const QString& user = u"DEMO"_s,
               const QString& pin = u"888888"_s) {
    if (!std::exchange(isRegistered_, true)) registerFor(user);
    Program program;
    program.run([&] {
      program.logOn(pin);
      program.acceptRisks();
      steps(program);
    });
  }
  static void leave(Program& program) {
    program.choose(Command::Exit);
    program.press(*program.await<CLogout>(), Text::SaveLayoutButton);
  }

  static QStringList desktopOf(Program& program) {
    QStringList windows;
    for (const platform::MdiFrame* frame : program.app().mainFrame().desktop().frames())
      windows << u"%1 at %2,%3"_s.arg(frame->title()).arg(frame->place().x()).arg(frame->place().y());
    return windows;
  }
  static QStringList rearrange(Program& program, int left) {
    program.app().OpenWindow(WindowKind::OrderBookHKG)->setPlace({left, 40, 700, 300});
    program.app().OpenWindow(WindowKind::ClockView)->setPlace({left, 400, 210, 90});
    return desktopOf(program);
  }
  QString onServer(const QString& name) {
    return market.run([&](PracticeMarket& m) { return m.settings.of(u"880101"_s)[name]; });
  }
  void stopListening() {
    market.run([](PracticeMarket& m) { m.faults.isDeaf = true; });
  }

 private:
  bool isRegistered_ = false;
};

}  // namespace

TEST_F(DesktopJourney, ANewLanguageReachesEveryOpenWindow) {
  const COrders order{};  // details open only with something to show
  const AIOrderRecord aiOrder{};
  session([&](Program& program) {
    CHalvexClientApp& app = program.app();
    app.OpenOrderDetail(0, order);
    app.OpenOrderDetailGlobal(0, order);
    app.OpenAIOrderDetail(aiOrder, 0);
    for (const WindowRow& row : WindowCatalogue::rows())
      EXPECT_TRUE(app.OpenWindow(row.kind)) << "Kind " << int(row.kind) << " does not open";
    const auto hasChinese = [&] { return wordsOf(app.mainFrame()).filter(QRegularExpression(u"\\p{Han}"_s)); };
    const QStringList english = wordsOf(app.mainFrame());

    for (const auto& [command, language] :
         {std::pair{Command::TraditionalChinese, 1}, {Command::English, 0}, {Command::SimplifiedChinese, 2}}) {
      program.choose(command);
      ASSERT_TRUE(Script::waits([&, language = language] { return app.GetLanguage() == language; }));
      const QSet<QString> forgotten = englishTexts(app);  // once: while it is searched, no window gets its turn
      const auto left = [&] { return untranslated(forgotten, wordsOf(app.mainFrame())); };
      const auto wrong = [&, language = language] { return language ? left() : hasChinese(); };
      EXPECT_TRUE(Script::waits([&] { return wrong().isEmpty(); })) << wrong().join(u" | ").toStdString();
      EXPECT_TRUE(app.mainFrame().windowTitle().startsWith(program.text(Text::ProductName)));
    }
    EXPECT_GT(untranslated(englishTexts(app), english).size(), 100) << "the search finds next to nothing";
  });
  EXPECT_EQ(CLogonInfo().Language, 2);
}

TEST_F(DesktopJourney, EveryCommandOfTheMenusAndTheStatusBarHasAWindowOrAHandler) {
  Program program;
  std::vector<Command> commands{Command::BasicPriceNotice, Command::NorthboundNotice};
  for (const MenuRow& row : mainMenu())
    if (row.kind == MenuRow::Entry) commands.push_back(row.command);
  for (const Command command : commands)
    EXPECT_TRUE(opensWindow(command) || program.app().m_commands.isAttached(command))
        << textOf(CommandTable::row(command).textId).toStdString();
}

TEST_F(DesktopJourney, TheFirstDesktopShowsTheWholePadAndAcknowledge) {
  // The report that an alert opens by itself is that of the desktop.
  market.run([](PracticeMarket& m) {
    m.settings.of(u"880101"_s)[u"HV_OPT_STATUSFLAG"_s] = u"NY"_s;
    m.alerts.load({Fields{{"AccountID", "880101"},
                          {"AccountType", "M"},
                          {"Exchange", "HKG"},
                          {"Symbol", "00002"},
                          {"SeqNo", "1"},
                          {"Status", "1"}}});
  });
  session([&](Program& program) {
    EXPECT_TRUE(wordsOf(program.app().mainFrame().desktop()).contains(u"<<<"));

    constexpr int kAcknowledge = 9;
    const auto* alerts = program.app().m_windows.find(WindowKind::TriggerPriceView)->findChild<QTableView*>();
    EXPECT_LE(alerts->columnViewportPosition(kAcknowledge) + alerts->columnWidth(kAcknowledge),
              alerts->viewport()->width());
  });
}

TEST_F(DesktopJourney, TheDesktopOfTheEveningIsThatOfTheNextMorning) {
  QStringList evening;
  session([&](Program& program) {
    evening = rearrange(program, 30);
    leave(program);
    program.awaitEnd();
    EXPECT_EQ(program.alerts.take(), QStringList());
  });
  EXPECT_EQ(onServer(u"HV_W_Wnd"_s).count(u"HV_W_OrdBkHK"), 2);
  session([&](Program& program) { EXPECT_EQ(desktopOf(program), evening); });
}

TEST_F(DesktopJourney, LayoutsAreSavedAndLoadedFromTheMenu) {
  session([&](Program& program) {
    const auto shows = [&](const QStringList& windows) {
      return Script::waits([&] { return desktopOf(program) == windows; });
    };
    const auto enterAtTheEnd = [&] {
      program.choose(Command::Exit);
      auto* question = program.await<CLogout>();
      QPushButton* button = nullptr;
      Script::waits([&] { return button = qobject_cast<QPushButton*>(question->focusWidget()); });
      const QString answer = button ? button->text() : QString();
      program.press(*question, Text::CancelButton);
      return answer;
    };
    const QStringList first = desktopOf(program), own = rearrange(program, 30);
    program.choose(Command::SaveLayout);
    EXPECT_TRUE(Script::waits([&] { return onServer(u"HV_POS_Clock"_s).startsWith(u"400,30,"); }));
    program.app().mainFrame().desktop().cascade();
    program.app().OpenWindow(WindowKind::OrderInputQuickHKG);
    program.choose(Command::LoadLayout);
    EXPECT_TRUE(shows(own));
    // The default one is only looked at, until it is saved.
    program.choose(Command::LoadDefaultLayout);
    EXPECT_TRUE(shows(first));
    EXPECT_EQ(enterAtTheEnd(), "Do not save layout");
    program.choose(Command::LoadLayout);
    EXPECT_TRUE(shows(own));
    EXPECT_EQ(enterAtTheEnd(), "Save layout");
    EXPECT_TRUE(onServer(u"HV_POS_Clock"_s).startsWith(u"400,30,"));
    program.choose(Command::LoadDefaultLayout);
    EXPECT_TRUE(shows(first));
    program.choose(Command::SaveLayout);
    EXPECT_TRUE(Script::waits([&] { return onServer(u"HV_POS_Clock"_s).isEmpty(); }));

    program.alerts.take();
    refuseNext("ACCOUNTSETTINGS_UPDATE", u"Out of order"_s);
    program.choose(Command::SaveLayout);
    QStringList said;
    EXPECT_TRUE(
        Script::waits([&] { return (said += program.alerts.take()).contains(program.text(Text::LayoutNotSaved)); }));
  });
}

TEST_F(DesktopJourney, AServerThatIsSilentAtTheEndGetsTheLayoutTheNextMorning) {
  QStringList evening;
  session([&](Program& program) {
    evening = rearrange(program, 30);
    stopListening();
    leave(program);
    EXPECT_EQ(program.hears(), QStringList{program.text(Text::LayoutKeptLocally)});
    program.awaitEnd();
  });
  EXPECT_EQ(onServer(u"HV_POS_Clock"_s), "");
  // What the user has saved on another computer meanwhile is newer.
  market.run([](PracticeMarket& m) {
    m.faults = {};
    m.settings.of(u"880101"_s)[u"HV_POS_OrdBkHK_1"_s] = u"40,55,340,755;0"_s;
  });
  session([&](Program& program) {
    EXPECT_EQ(desktopOf(program), evening.replaceInStrings(u"Book at 30,"_s, u"Book at 55,"_s));
    EXPECT_TRUE(Script::waits([&] { return onServer(u"HV_POS_Clock"_s).startsWith(u"400,30,"); }));
  });
}

TEST_F(DesktopJourney, WhoWillNotWaitForTheServerClosesOnceMore) {
  session([&](Program& program) {
    rearrange(program, 30);
    stopListening();
    leave(program);
    ASSERT_TRUE(Script::waits([&] { return program.app().m_bClosing; }));
    program.app().mainFrame().close();
    program.awaitEnd();
    EXPECT_EQ(program.alerts.take(), QStringList());
  });
  market.run([](PracticeMarket& m) { m.faults = {}; });
  session([&](Program& program) { EXPECT_TRUE(program.app().m_windows.find(WindowKind::ClockView)); });
}

TEST_F(DesktopJourney, ADormantAccountIsOfferedItsServiceAndThenTheClientNumber) {
  QWidget logon;
  logon.winId();
  QKeyEvent typed(QEvent::KeyPress, Qt::Key_1, {});
  QCoreApplication::sendEvent(logon.windowHandle(), &typed);  // until then, no dialog waits for busy hands
  session(
      [&](Program& program) {
        program.alerts.confirms = false;
        EXPECT_EQ(program.hears(), QStringList{u"Your account has been dormant. Reactivate it to trade again."_s});
        auto& terms = *program.await<CTermsAndCondition>();
        program.press(Qt::Key_Return);
        EXPECT_TRUE(terms.isVisible()) << "that Enter was meant for something else";
        program.press(terms, Text::AgreeButton);
        EXPECT_TRUE(isAsked("SERVICESTRANSACTION_INSERT"));
      },
      u"SLEEPER"_s, u"121212"_s);
}
