// What a client sets holds at once, and at the next logon.
#include <QCheckBox>
#include <QTabBar>
#include <QTest>

#include "prefs/Prefs.h"
#include "prefs/hotkeys/HotkeyDialogs.h"
#include "program/Journey.h"
#include "resources/Text.h"
#include "shell/dialogs/CIdleTimeoutDlg.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CProcessorView.h"

using namespace Qt::StringLiterals;

namespace {

class PrefsJourney : public JourneyFixture {
 protected:
  PrefsJourney() {
    registerFor(u"DEMO"_s);
    market.run([](PracticeMarket& m) {
      m.prices.freeze(true);
      m.settings.of(u"880101"_s)[u"HV_W_Wnd"_s] = u"HV_W_OrdInputHK;Y"_s;
    });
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
  static void pressKey(QWidget& window, Qt::Key key, Qt::KeyboardModifiers modifiers = {}) {
    window.activateWindow();
    ASSERT_TRUE(Script::waits([&] { return window.isActiveWindow(); }));
    Script::act(&window, [&window, key, modifiers] { QTest::keyClick(window.windowHandle(), key, modifiers); });
  }
  static QWidget& preferences(Program& program) {
    const auto find = [&] { return program.app().m_windows.find(WindowKind::OptionView); };
    if (!Script::waits(find)) throw Script::Stop{"The preferences have not opened"};
    return *find();
  }
};

}  // namespace

TEST_F(PrefsJourney, APadShowsANewKeyAndObeysIt) {
  const auto padObeys = [](Program& program) {
    CMainFrame& frame = program.app().mainFrame();
    EXPECT_TRUE(Script::waits([&] { return buttonStarting(frame, u"Buy"_s)->text().contains(u"Ctrl+F9"); }));
    pressKey(frame, Qt::Key_F5);
    pressKey(frame, Qt::Key_F9, Qt::ControlModifier);
    EXPECT_EQ(program.hears(), QStringList(program.text(Text::FillInSymbol))) << "once: the old key is free";
  };
  session([&](Program& program) {
    program.choose(kHkHotkeys);
    auto& dialog = *program.await<CKeystrokeView>();
    pressKey(dialog, Qt::Key_Right);
    pressKey(dialog, Qt::Key_Tab);
    pressKey(dialog, Qt::Key_F9, Qt::ControlModifier);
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
    platform::post(program.app().mainFrame().targetId(), CMainFrame::IdleTimeOut);
    program.press(*program.await<CIdleTimeoutDlg>(), Text::IdleTimeSettings);
    QWidget& window = preferences(program);
    for (const int box : boxes) {
      chosen << !buttonStarting(window, program.text(box))->isChecked();
      program.press(window, box);
      if (box == Text::CancelOrderTitle) {
        EXPECT_EQ(program.hears(), QStringList(program.text(Text::ConfirmNoCancelConfirmation).remove(u'\r')));
      }
    }
    ASSERT_TRUE(Script::waits([] { return !QApplication::activeModalWidget(); }));
    program.press(window, Text::Apply);
    EXPECT_TRUE(isAsked("ACCOUNTTYPE_UPDATE_STATUSFLAG"));
  });
  session([&](Program& program) {
    program.choose(kPreferences);
    QList<bool> shown;
    for (const int box : boxes) shown << buttonStarting(preferences(program), program.text(box))->isChecked();
    EXPECT_EQ(shown, chosen);
  });
}
