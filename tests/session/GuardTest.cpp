#include <QAccessible>
#include <QTest>

#include "resources/Text.h"
#include "session/SessionFixture.h"
#include "session/guard/CLockDlg.h"
#include "session/guard/CLogout.h"
#include "session/guard/CReConnectDlg.h"
#include "session/risk/CRiskQuizDlg.h"
#include "shell/frame/ScreenLock.h"
#include "support/Dialogs.h"
#include "support/Hands.h"
#include "support/Listener.h"

using namespace Qt::StringLiterals;

class Guards : public SessionFixture {};

TEST_F(Guards, TheRiskQuizWaitsBehindALockedScreenForTheClient) {
  bool isBack = false;
  app.mainFrame().screenLock().lock();
  QTimer::singleShot(50, [&] {
    isBack = true;
    app.mainFrame().screenLock().unlock();
  });
  inNextDialog([&](QWidget& quiz) {
    EXPECT_TRUE(isBack);
    static_cast<QDialog&>(quiz).reject();
  });
  hands::byItself([] { CRiskQuizDlg(u"CBBC"_s, Text::ConfirmSuccess).exec(); });
  EXPECT_TRUE(isBack);
}

TEST_F(Guards, LockOpensToThePinAndClosesTheProgramAfterTenWrongOnes) {
  CLockDlg lock(*app.m_pLogonInfo);
  lock.show();
  QLineEdit& pin = field(lock, text(Text::UnlockPassword));
  const auto enter = [&](const QString& typed) {
    pin.setText(typed);
    QTest::keyClick(&pin, Qt::Key_Return);
  };
  QTest::keyClick(&pin, Qt::Key_Escape);
  lock.close();
  EXPECT_TRUE(lock.isVisible());
  for (int i = 0; i < 9; ++i) enter(u"old1234%1"_s.arg(i));
  QTest::keyClick(&pin, Qt::Key_Return);  // the same one again is no attempt
  EXPECT_TRUE(alerts.take().isEmpty());
  EXPECT_TRUE(lock.isVisible());
  enter(u" Old12345 "_s);
  EXPECT_FALSE(lock.isVisible());
  EXPECT_FALSE(app.m_bForcedOff);

  CLockDlg again(*app.m_pLogonInfo);
  again.show();
  for (int i = 0; i < 10; ++i) {
    field(again, text(Text::UnlockPassword)).setText(u"x"_s);
    button(again, text(Text::Unlock)).click();
  }
  EXPECT_EQ(alerts.take(), QStringList{text(Text::TooManyUnlockFailures)});
  EXPECT_TRUE(app.m_bForcedOff);
  settle();
  EXPECT_FALSE(app.mainFrame().isVisible());
}

TEST_F(Guards, TheRightPinIsRightWhereverTheMouseWasInTheWrongOne) {
  using Gesture = std::function<void(QLineEdit&, const QPoint&)>;
  const Gesture gestures[] = {
      [](QLineEdit& pin, const QPoint& at) { QTest::mouseClick(&pin, Qt::LeftButton, {}, at); },
      [](QLineEdit& pin, const QPoint& at) { QTest::mouseDClick(&pin, Qt::LeftButton, {}, at); },
      [](QLineEdit& pin, const QPoint& at) {
        QTest::mousePress(&pin, Qt::LeftButton, {}, at);
        const QPointF moved = at + QPoint(9, 0);
        QMouseEvent move(QEvent::MouseMove, moved, pin.mapToGlobal(moved), Qt::NoButton, Qt::LeftButton, {});
        QApplication::sendEvent(&pin, &move);
        QTest::mouseRelease(&pin, Qt::LeftButton, {}, moved.toPoint());
      }};
  for (const Gesture& useMouse : gestures) {
    CLockDlg lock(*app.m_pLogonInfo);
    lock.show();
    QLineEdit& pin = field(lock, text(Text::UnlockPassword));
    QTest::keyClicks(&pin, "wrong123");
    QTest::keyClick(&pin, Qt::Key_Return);
    useMouse(pin, QPoint(30, pin.height() / 2));
    QTest::keyClicks(&pin, "Old12345");
    QTest::keyClick(&pin, Qt::Key_Return);
    EXPECT_FALSE(lock.isVisible()) << &useMouse - gestures;
  }
}

TEST_F(Guards, AKeyThatIsHeldWritesOneCharacterOfThePin) {
  CLockDlg lock(*app.m_pLogonInfo);
  lock.show();
  QLineEdit& pin = field(lock, text(Text::UnlockPassword));
  for (const bool isRepeat : {false, true, true}) {
    QKeyEvent key(QEvent::KeyPress, Qt::Key_7, {}, u"7"_s, isRepeat);
    pin.setFocus();
    QApplication::sendEvent(pin.window()->windowHandle(), &key);
  }
  EXPECT_EQ(pin.text(), u"7");
}

TEST_F(Guards, AScreenReaderHearsAStarForEachCharacterOfThePin) {
  CLockDlg lock(*app.m_pLogonInfo);
  lock.show();
  QLineEdit& pin = field(lock, text(Text::UnlockPassword));
  QAccessibleInterface* heard = QAccessible::queryAccessibleInterface(&pin);
  // Qt sends each character to readers of a field with a text.
  EXPECT_FALSE(heard->textInterface());
  EXPECT_TRUE(heard->state().passwordEdit);
  ASSERT_EQ(heard->childCount(), 1);
  QAccessibleTextInterface* stars = heard->child(0)->textInterface();
  const auto spoken = [&] { return stars->text(0, stars->characterCount()).toStdString(); };
  QTest::keyClicks(&pin, "1357");
  EXPECT_EQ(pin.findChild<QLineEdit*>()->text(), u"****");
  EXPECT_EQ(stars->characterCount(), 4);
  EXPECT_EQ(spoken().find_first_of("1357"), std::string::npos);
  QTest::keyClick(&pin, Qt::Key_Backspace);
  EXPECT_EQ(stars->characterCount(), 3);
  pin.clear();
  EXPECT_EQ(stars->characterCount(), 0);
}

TEST_F(Guards, AScreenReaderHearsEachTimeThatThePinIsWrong) {
  const Listener reader;
  CLockDlg lock(*app.m_pLogonInfo);
  lock.show();
  QLineEdit& pin = field(lock, text(Text::UnlockPassword));
  QTest::keyClicks(&pin, "wrong123");
  EXPECT_EQ(reader.heard, QStringList());
  for (int i = 0; i < 2; ++i) QTest::keyClick(&pin, Qt::Key_Return);
  EXPECT_EQ(reader.heard, QStringList(2, text(Text::WrongPin)));
}

TEST_F(Guards, TenWrongPinsCloseTheProgramWhateverElseComesUp) {
  app.mainFrame().screenLock().lock();
  CLockDlg lock(*app.m_pLogonInfo);
  lock.show();
  alerts.answers = false;
  inNextDialog([](QWidget& alert) {
    inNextDialog([](QWidget& quiz) { static_cast<QDialog&>(quiz).reject(); });
    hands::byItself([] { CRiskQuizDlg(u"CBBC"_s, Text::ConfirmSuccess).exec(); });
    static_cast<QDialog&>(alert).accept();
  });
  bool isStuck = false;
  QTimer::singleShot(3000, &lock, [&] {
    isStuck = true;
    app.mainFrame().screenLock().unlock();
  });
  for (int i = 0; i < 10; ++i) button(lock, text(Text::Unlock)).click();
  EXPECT_FALSE(isStuck) << "it waits for a user who can't come back";
  EXPECT_FALSE(lock.isVisible());
}

TEST_F(Guards, ReconnectOffersTheConfiguredServersAndBeginsAtTheOneThatFailed) {
  CLogonInfo& logon = *app.m_pLogonInfo;
  const QStringList hosts{u"one.example"_s, u"two.example"_s, u""_s, u"four.example"_s, u"five.example"_s};
  for (int slot = 1; slot <= hosts.size(); ++slot) logon.SetServer(slot, hosts[slot - 1], 443);
  for (const auto& [last, proposed] : {std::pair(u"two.example:443"_s, u"two.example:443"_s),
                                       {u"five.example:443"_s, u"five.example:443"_s},
                                       {u"former.example:443"_s, u"one.example:443"_s}}) {
    logon.LastLogonServer = last;
    CReConnectDlg dialog(logon, true, LinkFailure::Lost);
    dialog.show();
    EXPECT_TRUE(dialog.windowTitle().endsWith(text(Text::ConnectionBrokenTitle)));
    const auto isUsable = [](const QPushButton* button) { return button->isEnabled(); };
    EXPECT_EQ(std::ranges::count_if(dialog.findChildren<QPushButton*>(), isUsable), 5) << "with the one to shut down";
    QTest::keyClick(&dialog, Qt::Key_Escape);
    EXPECT_TRUE(dialog.isVisible());
    QTest::keyClick(dialog.focusWidget(), Qt::Key_Return);
    EXPECT_EQ(dialog.selectedServer(), proposed);
    EXPECT_EQ(dialog.result(), QDialog::Accepted);
  }
}

TEST_F(Guards, ReturnMeansTheButtonThatHasTheFocus) {
  using Logout = SessionControl::Logout;
  for (const auto& [caption, choice] : {std::pair{Text::SaveLayoutButton, Logout::SaveLayout},
                                        {Text::DoNotSaveLayoutButton, Logout::KeepLayout},
                                        {Text::CancelButton, Logout::Cancel}}) {
    CLogout dialog;
    dialog.show();
    QTest::keyClick(&button(dialog, text(caption)), Qt::Key_Return);
    EXPECT_FALSE(dialog.isVisible());
    EXPECT_EQ(dialog.choice(), choice);
  }
}
