#include <QCheckBox>
#include <QTest>

#include "resources/Text.h"
#include "session/SessionFixture.h"
#include "session/logon/CLogonDlg.h"
#include "session/logon/CSSOLogonDlg.h"
#include "session/registration/CSSORegisterDlg.h"

using namespace Qt::StringLiterals;

// The application is never told to go on here: the messages of the dialogs end with it.
class LogonDialogs : public SessionFixture {
 protected:
  static void addUser(const QString& logonId) {
    SsoStore().save({u"C-"_s + logonId, logonId, u"R-"_s + logonId, u"device"_s, u"key"_s});
  }
  static QComboBox& list(const QWidget& dialog, const QString& withEntry) {
    for (QComboBox* list : dialog.findChildren<QComboBox*>())
      if (list->findText(withEntry) >= 0) return *list;
    ADD_FAILURE() << "No list has " << withEntry.toStdString();
    std::abort();
  }

  CLogonInfo& logon = *app.m_pLogonInfo;
};

TEST_F(LogonDialogs, TheFocusIsWhereTheUserHasSomethingToSay) {
  {
    CSSOLogonDlg dialog(logon);
    EXPECT_EQ(dialog.focusWidget(), &button(dialog, text(Text::RegisterButton)));
    EXPECT_FALSE(field(dialog, text(Text::LoginPin)).isEnabled());
    EXPECT_FALSE(button(dialog, text(Text::LogInButton)).isEnabled());
    EXPECT_FALSE(button(dialog, text(Text::RemoveRegister)).isEnabled());
  }
  addUser(u"ANNA"_s);
  {
    CSSOLogonDlg dialog(logon);
    EXPECT_EQ(dialog.focusWidget(), &field(dialog, text(Text::LoginPin)));
  }
  addUser(u"BERT"_s);
  {
    CSSOLogonDlg dialog(logon);
    EXPECT_EQ(dialog.focusWidget(), &list(dialog, u"BERT"_s));
  }
  for (const QString& last : {u"anna"_s, u"bert"_s}) {
    logon.LastLogonID = last;
    CSSOLogonDlg dialog(logon);
    EXPECT_EQ(dialog.focusWidget(), &field(dialog, text(Text::LoginPin)));
    EXPECT_EQ(list(dialog, u"BERT"_s).currentText(), last.toUpper());
  }
}

TEST_F(LogonDialogs, OnePressLogsTheChosenUserOn) {
  for (const QString& user : {u"ANNA"_s, u"BERT"_s}) addUser(user);
  CSSOLogonDlg dialog(logon);
  dialog.show();
  list(dialog, u"BERT"_s).setCurrentText(u"BERT"_s);
  QLineEdit& pin = field(dialog, text(Text::LoginPin));
  pin.setText(u"  "_s);
  QTest::keyClick(&pin, Qt::Key_Return);
  EXPECT_FALSE(says(dialog, text(Text::Connecting)));

  for (const QString& typed : {u" first "_s, u"second"_s}) {
    pin.setText(typed);
    QTest::keyClick(dialog.focusWidget(), Qt::Key_Return);
  }
  EXPECT_TRUE(dialog.isVisible());
  EXPECT_TRUE(says(dialog, text(Text::Connecting)));
  EXPECT_FALSE(button(dialog, text(Text::RegisterButton)).isEnabled());
  EXPECT_TRUE(button(dialog, text(Text::CancelButton)).isEnabled());
  EXPECT_TRUE(logon.IsPin(u"first"_s));
  EXPECT_EQ((QStringList{logon.LogonType, logon.ClientCode, logon.RegistrationID, logon.DeviceID}),
            (QStringList{u"SL"_s, u"C-BERT"_s, u"R-BERT"_s, u"device"_s}));
}

TEST_F(LogonDialogs, AChosenUserIsFollowedByThePin) {
  for (const QString& user : {u"ANNA"_s, u"BERT"_s}) addUser(user);
  for (const Qt::Key next : {Qt::Key_Return, Qt::Key_Tab}) {
    CSSOLogonDlg dialog(logon);
    dialog.show();
    for (const Qt::Key key : {Qt::Key_Down, next}) QTest::keyClick(dialog.focusWidget(), key);
    for (const char digit : {'1', '2', '3'}) QTest::keyClick(dialog.focusWidget(), digit);
    QTest::keyClick(dialog.focusWidget(), Qt::Key_Return);
    EXPECT_TRUE(logon.IsPin(u"123"_s)) << next;
    EXPECT_EQ(logon.LogonType, "SL") << next;
    logon.SetPinDigest({});
    logon.LastLogonID.clear();
  }
}

TEST_F(LogonDialogs, ThePinOfOneUserIsNotThatOfTheNext) {
  for (const QString& user : {u"ANNA"_s, u"BERT"_s}) addUser(user);
  CSSOLogonDlg dialog(logon);
  dialog.show();
  QLineEdit& pin = field(dialog, text(Text::LoginPin));
  QTest::keyClicks(&pin, u"wrong"_s);
  dialog.OnLogonFailed({LogonRefusal::WrongPin, {}});
  QTest::keyClick(&list(dialog, u"BERT"_s), Qt::Key_Down);
  EXPECT_FALSE(says(dialog, text(Text::WrongPin)));
  QTest::mouseClick(&pin, Qt::LeftButton);
  QTest::keyClicks(&pin, u"right"_s);
  QTest::keyClick(&pin, Qt::Key_Return);
  EXPECT_TRUE(logon.IsPin(u"right"_s));
}

TEST_F(LogonDialogs, TabLeadsThroughAllOfItBothWays) {
  addUser(u"ANNA"_s);
  CSSOLogonDlg dialog(logon);
  dialog.show();
  QSet<QWidget*> all;
  for (QWidget* control : dialog.findChildren<QWidget*>())
    if (control->focusPolicy() & Qt::TabFocus && control->isVisible() && control->isEnabled()) all.insert(control);
  for (const Qt::Key key : {Qt::Key_Tab, Qt::Key_Backtab}) {
    QSet<QWidget*> reached;
    for (qsizetype i = 0; i < all.size(); ++i) {
      QTest::keyClick(dialog.focusWidget(), key);
      reached.insert(dialog.focusWidget());
    }
    EXPECT_EQ(reached, all) << key;
  }
}

TEST_F(LogonDialogs, WhatItSaysFollowsTheLanguageAndWrongPinGoesWithTheNextKey) {
  addUser(u"ANNA"_s);
  CSSOLogonDlg dialog(logon);
  dialog.show();
  field(dialog, text(Text::LoginPin)).setText(u"1234"_s);
  dialog.OnLogonFailed({LogonRefusal::WrongPin, {}});
  EXPECT_TRUE(says(dialog, u"Wrong PIN"_s));
  EXPECT_EQ(field(dialog, text(Text::LoginPin)).selectedText(), "1234");
  QTest::keyClick(&field(dialog, text(Text::LoginPin)), Qt::Key_Return);
  EXPECT_FALSE(says(dialog, text(Text::Connecting))) << "it would use up another attempt";
  QTest::keyClick(&list(dialog, u"English"_s), Qt::Key_Down);
  EXPECT_NE(text(Text::WrongPin), "Wrong PIN");
  EXPECT_TRUE(says(dialog, text(Text::WrongPin)));
  EXPECT_EQ(dialog.windowTitle(), text(Text::ProductName));
  EXPECT_EQ(dialog.accessibleName(), text(Text::ProductName));
  EXPECT_EQ(list(dialog, u"English"_s).accessibleName(), text(Text::Language));
  QTest::keyClick(&field(dialog, text(Text::LoginPin)), Qt::Key_5);
  EXPECT_FALSE(says(dialog, text(Text::WrongPin)));
}

TEST_F(LogonDialogs, ARegistrationIsRemovedOnlyWhenConfirmed) {
  for (const QString& user : {u"ANNA"_s, u"BERT"_s}) addUser(user);
  CSSOLogonDlg dialog(logon);
  dialog.show();
  QComboBox& users = list(dialog, u"BERT"_s);
  users.setCurrentText(u"BERT"_s);
  for (const bool confirms : {false, true}) {
    alerts.confirms = confirms;
    button(dialog, text(Text::RemoveRegister)).click();
    EXPECT_TRUE(alerts.take().value(0).contains(u"BERT"));
    EXPECT_EQ(SsoStore().users().size(), confirms ? 1 : 2);
  }
  EXPECT_EQ(users.currentText(), "ANNA");
  button(dialog, text(Text::RemoveRegister)).click();
  EXPECT_FALSE(button(dialog, text(Text::RemoveRegister)).isEnabled());
  EXPECT_FALSE(button(dialog, text(Text::LogInButton)).isEnabled());
}

TEST_F(LogonDialogs, TheClassicOneSendsTheIdInCapitals) {
  CLogonDlg dialog(logon);
  dialog.show();
  QTest::keyClicks(&field(dialog, text(Text::LoginId)), u" anna "_s);
  field(dialog, text(Text::LoginPin)).setText(u"1234"_s);
  button(dialog, text(Text::ConfirmButton)).click();
  EXPECT_EQ((QStringList{logon.LogonType, logon.LogonID}), (QStringList{u"NS"_s, u"ANNA"_s}));
}

TEST_F(LogonDialogs, APinThatWasRefusedForAnotherIdIsSentByEnter) {
  CLogonDlg dialog(logon);
  dialog.show();
  QLineEdit& id = field(dialog, text(Text::LoginId));
  QLineEdit& pin = field(dialog, text(Text::LoginPin));
  QTest::keyClicks(&id, u"ANA"_s);
  QTest::keyClicks(&pin, u"1234"_s);
  dialog.OnLogonFailed({LogonRefusal::WrongPin, {}});
  id.selectAll();
  QTest::keyClicks(&id, u"ANNA"_s);
  EXPECT_FALSE(says(dialog, text(Text::WrongPin)));
  QTest::keyClick(&pin, Qt::Key_Return);
  EXPECT_EQ(logon.LogonID, "ANNA");
}

TEST_F(LogonDialogs, ADamagedDeploymentIsToldInTheUsersLanguageAndOffersNoLogon) {
  addUser(u"ANNA"_s);
  Deployment deployment = Deployment::current();
  deployment.fault = {u"deployment.json"_s, Deployment::Fault::Damaged};
  Deployment::use(deployment);
  CSSOLogonDlg dialog(logon);
  dialog.show();
  EXPECT_TRUE(says(dialog, u"The file deployment.json is damaged. Please install the program again."_s));
  for (const int action : {Text::RegisterButton, Text::LogInButton})
    EXPECT_FALSE(button(dialog, text(action)).isEnabled());
  EXPECT_FALSE(field(dialog, text(Text::LoginPin)).isEnabled());
  QTest::keyClick(&list(dialog, u"English"_s), Qt::Key_Down);
  EXPECT_TRUE(says(dialog, u"檔案 deployment.json 已損壞。請重新安裝程式。"_s));
}

TEST_F(LogonDialogs, DamagedSettingsAreToldWithTheNameOfTheirCopy) {
  QFile settings(qEnvironmentVariable("HALVEX_SETTINGS"));
  ASSERT_TRUE(settings.open(QFile::WriteOnly) && settings.write("{"));
  settings.close();
  EXPECT_TRUE(SsoStore().users().isEmpty());
  CSSOLogonDlg dialog(logon);
  const QString copy = platform::SettingsStore::user().faults().damagedCopy;
  ASSERT_TRUE(QFile::exists(copy));
  const auto labels = dialog.findChildren<QLabel*>();
  EXPECT_TRUE(
      std::ranges::any_of(labels, [&](const QLabel* label) { return label->text().remove(u'\u200b').contains(copy); }));
}

TEST_F(LogonDialogs, RegistrationGoesToTheFirstEmptyFieldAndClears) {
  CSSORegisterDlg dialog(logon);
  dialog.show();
  for (const int label : {Text::LoginId, Text::FirstIdDigits, Text::LoginPin}) {
    button(dialog, text(Text::RegisterButton)).click();
    ASSERT_EQ(dialog.focusWidget(), &field(dialog, text(label)));
    field(dialog, text(label)).setText(u"123"_s);
  }
  QComboBox& country = list(dialog, u"86"_s);
  country.setEditText(u"44"_s);
  button(dialog, text(Text::ClearButton)).click();
  EXPECT_EQ(country.currentText(), "852");
  EXPECT_EQ(field(dialog, text(Text::LoginPin)).text(), "");
}
