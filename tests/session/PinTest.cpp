#include <QTest>

#include "core/Crypto.h"
#include "model/ModelHost.h"
#include "resources/Text.h"
#include "session/SessionFixture.h"
#include "session/pin/CChangePINReminderView.h"
#include "session/pin/CSSOForceChangePINDlg.h"
#include "session/pin/PinPolicy.h"

using namespace Qt::StringLiterals;

TEST(PinPolicy, ReadsWhatTheServerDemandsAndCountsCharacters) {
  constexpr PinPolicy usual{8, 1, 2, 1, 1};
  const struct {
    const char* policy;
    const char* pin;
    std::array<bool, PinPolicy::RuleCount> kept;
  } cases[] = {
      {"", "Abcdefg1", {true, true, true, true}},
      {"", "abcdefg1", {true, true, false, true}},
      {"10@2@2@1@1", "Abcdefg12", {false, true, true, true}},
      {"8@@2@1@1", "Abcdefg1", {true, false, true, true}},  // an empty field does not count
      {"8@x@0@0@0@9", "abcdefgh", {true, true, true, true}},
      {"", "密碼密碼密碼密碼", {true, false, false, false}},
  };
  for (const auto& c : cases)
    EXPECT_EQ(PinPolicy::parse(QString::fromUtf8(c.policy), usual).check(QString::fromUtf8(c.pin)), c.kept)
        << c.policy << ' ' << c.pin;
}

class PinChange : public SessionFixture {
 protected:
  const RsaKeyPair key = GenerateRsaKeyPair();

  void type(const QWidget& window, const QString& oldPin, const QString& newPin, const QString& again) {
    if (!oldPin.isNull()) field(window, text(Text::OldPassword)).setText(oldPin);
    field(window, text(Text::NewPassword)).setText(newPin);
    field(window, text(Text::ConfirmPassword)).setText(again);
  }
  QByteArray sealedIn(const QString& request, const char* attribute) const {
    return RsaDecryptBase64(Base64Decode(key.privateKey), XmlNode::parse(request).attr(attribute).toLatin1());
  }
  void answer(const char* request, const QByteArray& attributes) {
    gate.answers[request] = "<ANSWER " + attributes + " />";
    answerAll();
  }
};

TEST_F(PinChange, SendsWhatWasTypedWhenChangeWasPressed) {
  QPointer<QWidget> open = app.m_windows.open(WindowKind::SSOChangePINView);
  QWidget& window = *open;
  QAbstractButton& change = button(window, text(Text::ChangeButton));
  EXPECT_FALSE(change.isEnabled());
  type(window, u"Old12345"_s, u"New12345"_s, u"New12345"_s);
  change.click();
  EXPECT_FALSE(change.isEnabled());
  type(window, u"x"_s, u"Another123"_s, u"y"_s);

  gate.answers["SSO_CHANGE_PIN"] = "<ANSWER Result=\"1\" />";
  answer("SSO_REQUEST_CHANGE_PIN", "Result=\"1\" OneTimeKey=\"" + key.publicKey + "\"");
  EXPECT_EQ(sealedIn(lastRequest(), "PIN"), CLogonInfo::DigestOfPin(u"New12345"_s));
  EXPECT_EQ(sealedIn(lastRequest(), "Old_PIN"), CLogonInfo::DigestOfPin(u"Old12345"_s));
  EXPECT_EQ(alerts.take(), QStringList{text(Text::PasswordChanged)});
  EXPECT_TRUE(app.m_pLogonInfo->IsPin(u"New12345"_s));
  EXPECT_TRUE(waitFor([&] { return !open; })) << "there is nothing left to do in it";
}

TEST_F(PinChange, SaysWhatIsWrongAndCanBeTriedAgain) {
  QWidget& window = *app.m_windows.open(WindowKind::SSOChangePINView);
  QAbstractButton& change = button(window, text(Text::ChangeButton));
  const struct {
    const char *oldPin, *newPin, *again;
    int said;
  } refused[] = {{" ", "New12345", "New12345", Text::InputOldPassword},
                 {"Old12345", "New12345", "", Text::InputConfirmPassword},
                 {"New12345", "New12345", "New12345", Text::PasswordUnchanged},
                 {"Old12345", "New12345", "New12346", Text::PasswordsDiffer},
                 {"Old12345", "New 12345", "New 12345", Text::NoSpaces}};
  for (const auto& c : refused) {
    type(window, QLatin1String(c.oldPin), QLatin1String(c.newPin), QLatin1String(c.again));
    change.click();
    EXPECT_EQ(alerts.take(), QStringList{text(c.said)}) << c.newPin;
  }
  EXPECT_TRUE(gate.requests.isEmpty());

  type(window, u"Old12345"_s, u"New12345"_s, u"New12345"_s);
  const auto change_and_hear = [&](const QByteArray& keyAnswer, const QByteArray& result) {
    gate.answers["SSO_CHANGE_PIN"] = "<ANSWER Result=\"" + result + "\" />";
    gate.answers["SSO_REQUEST_CHANGE_PIN"] = keyAnswer;
    change.click();
    answerAll();
    EXPECT_TRUE(change.isEnabled()) << result.toStdString();
    return alerts.take();
  };
  const QByteArray good = "<ANSWER Result=\"1\" OneTimeKey=\"" + key.publicKey + "\" />";
  EXPECT_EQ(change_and_hear(good, "7"), QStringList{text(Text::WrongOldPassword)});
  EXPECT_EQ(change_and_hear(good, "8"), QStringList{text(Text::CannotReusePreviousPassword)});
  EXPECT_EQ(change_and_hear(good, "9"), QStringList{text(Text::PasswordChangeTimedOut)});
  EXPECT_FALSE(app.m_pLogonInfo->IsPin(u"New12345"_s)) << "the server has said that it does not hold";
  // Without a key nothing is sent.
  gate.requests.clear();
  EXPECT_EQ(change_and_hear("<ANSWER Result=\"0\" />", "1"), QStringList{text(Text::PasswordNotChanged)});
  EXPECT_EQ(change_and_hear("<ANSWER Result=\"1\" OneTimeKey=\"damaged\" />", "1"),
            QStringList{text(Text::PasswordNotChanged)});
  EXPECT_EQ(gate.namesSent().count(u"SSO_CHANGE_PIN"_s), 0);
  EXPECT_TRUE(app.m_pLogonInfo->IsPin(u"Old12345"_s));
}

TEST_F(PinChange, ItsEndIsToldThoughTheWindowHasClosed) {
  const std::pair<const char*, int> cases[] = {{"<ANSWER Result='1'/>", Text::PasswordChanged},
                                               {"<ANSWER Result='7'/>", Text::PasswordNotChanged},
                                               {"<ANSWER/>", Text::ChangeInDoubt}};
  for (const auto& [end, said] : cases) {
    CChildFrame& window = *app.m_windows.open(WindowKind::SSOChangePINView);
    type(window, u"Old12345"_s, u"New12345"_s, u"New12345"_s);
    button(window, text(Text::ChangeButton)).click();
    gate.answers["SSO_REQUEST_CHANGE_PIN"] = "<ANSWER Result='1' OneTimeKey='" + key.publicKey + "'/>";
    gate.answers["SSO_CHANGE_PIN"] = end;
    app.m_router.OnApiReplyMessage(gate.takeAnswer());
    const QPointer<QWidget> gone = &window;
    window.closeFrame();
    ASSERT_TRUE(waitFor([&] { return !gone; }));
    answerAll();
    EXPECT_EQ(alerts.take(), QStringList{text(said)}) << end;
  }
}

TEST_F(PinChange, TheNextLogonSettlesWhatHadNoAnswer) {
  platform::TestClock clock;
  for (const bool hasChanged : {true, false}) {
    CChildFrame& window = *app.m_windows.open(WindowKind::SSOChangePINView);
    CLogonInfo& logon = *app.m_pLogonInfo;
    type(window, u"Old12345"_s, u"New12345"_s, u"New12345"_s);
    button(window, text(Text::ChangeButton)).click();
    gate.answers["SSO_REQUEST_CHANGE_PIN"] = "<ANSWER Result='1' OneTimeKey='" + key.publicKey + "'/>";
    app.m_router.OnApiReplyMessage(gate.takeAnswer());
    clock.advance(std::chrono::seconds(11));
    EXPECT_TRUE(waitFor([&] { return says(window, text(Text::PinMayHaveChanged)); }));

    if (hasChanged)
      logon.takeNewPin();
    else
      logon.SetPin(u"Old12345"_s);
    app.m_mainStorage.changes.options = true;
    app.m_mainStorage.tellChanges();
    EXPECT_TRUE(says(window, text(hasChanged ? Text::PasswordChanged : Text::PasswordNotChanged)));
    EXPECT_EQ(field(window, text(Text::NewPassword)).text().isEmpty(), hasChanged);
    gate.takeAnswer();  // it went with the link
    window.closeFrame();
  }
}

TEST_F(PinChange, WhatHadNoAnswerHoldsWhenTheOldOneIsWrongNow) {
  platform::TestClock clock;
  CLogonInfo& logon = *app.m_pLogonInfo;
  gate.answers["SSO_REQUEST_CHANGE_PIN"] = "<ANSWER Result='1' OneTimeKey='" + key.publicKey + "'/>";
  for (const char* next : {"New12345", "Third123"}) {
    logon.SetPin(u"Old12345"_s);
    CChildFrame& window = *app.m_windows.open(WindowKind::SSOChangePINView);
    const auto change = [&](const char* pin) {
      type(window, u"Old12345"_s, QLatin1String(pin), QLatin1String(pin));
      button(window, text(Text::ChangeButton)).click();
      app.m_router.OnApiReplyMessage(gate.takeAnswer());
    };
    change("New12345");
    gate.forgetAnswers();
    clock.advance(std::chrono::seconds(30));
    EXPECT_TRUE(waitFor([&] { return says(window, text(Text::PinMayHaveChanged)); }));
    gate.answers["SSO_CHANGE_PIN"] = "<ANSWER Result='7'/>";
    change(next);
    answerAll();
    const bool isSame = QLatin1String(next) == "New12345"_L1;
    EXPECT_EQ(alerts.take(), QStringList{text(isSame ? Text::PasswordChanged : Text::WrongOldPassword)});
    EXPECT_TRUE(logon.IsPin(u"New12345"_s));
    EXPECT_FALSE(logon.IsPin(u"Old12345"_s));
    if (!isSame) window.closeFrame();  // else it has closed by itself
  }
}

TEST_F(PinChange, IsUsableAgainWhenNoAnswerCanCome) {
  platform::TestClock clock;
  QWidget& window = *app.m_windows.open(WindowKind::SSOChangePINView);
  QAbstractButton& change = button(window, text(Text::ChangeButton));
  type(window, u"Old12345"_s, u"New12345"_s, u"New12345"_s);
  change.click();
  clock.advance(std::chrono::seconds(29));
  EXPECT_FALSE(change.isEnabled());
  clock.advance(std::chrono::seconds(1));
  EXPECT_TRUE(change.isEnabled());
  EXPECT_TRUE(says(window, textOf(linkFailureText(LinkFailure::NoAnswer))));

  change.click();
  gate.connected = false;
  clock.advance(std::chrono::seconds(1));
  EXPECT_TRUE(change.isEnabled());
  EXPECT_TRUE(says(window, textOf(linkFailureText(LinkFailure::Lost))));

  change.click();
  EXPECT_TRUE(change.isEnabled());
  EXPECT_TRUE(says(window, text(Text::LinkLost)));
  EXPECT_EQ(gate.requests.size(), 2);
}

TEST_F(PinChange, ForcedOneNamesWhatTheServerRefuses) {
  CLogonInfo& logon = *app.m_pLogonInfo;
  logon.OneTimeKey = QString::fromLatin1(key.publicKey);
  CSSOForceChangePINDlg dialog(logon, true);
  dialog.SetPasswordPolicy(u"6"_s);
  dialog.show();
  QAbstractButton& confirm = button(dialog, text(Text::ConfirmButton));
  QLineEdit& logonId = field(dialog, text(Text::LoginId));

  EXPECT_TRUE(says(dialog, u"at least 6 characters"_s));
  EXPECT_FALSE(says(dialog, u"at least 0 numbers"_s));
  const QString spoken = field(dialog, text(Text::NewPassword)).accessibleDescription();
  EXPECT_TRUE(spoken.contains(u"at least 6 characters"_s) && !spoken.contains(u'0')) << spoken.toStdString();
  type(dialog, {}, u"abcde"_s, u"abcde"_s);
  EXPECT_FALSE(confirm.isEnabled());
  type(dialog, {}, u"abcdef"_s, u"abcdef"_s);
  QTest::keyClick(&confirm, Qt::Key_Return);
  EXPECT_TRUE(alerts.take().isEmpty());
  confirm.click();
  EXPECT_EQ(alerts.take(), QStringList{text(Text::PasswordTooShort)});  // eight in any case
  type(dialog, {}, u"Old12345"_s, u"Old12345"_s);
  confirm.click();
  EXPECT_EQ(alerts.take(), QStringList{text(Text::PasswordUnchanged)});
  type(dialog, {}, u"abcdefgh"_s, u"abcdefgh"_s);
  for (const auto& [id, said] : {std::pair{"", Text::LoginIdTooShort},
                                 {"AB/CDEF", Text::LoginIdBadCharacter},
                                 {"陳大文陳大文", Text::LoginIdBadCharacter},
                                 {"ABC", Text::LoginIdTooShort}}) {
    logonId.setText(QString::fromUtf8(id));
    confirm.click();
    EXPECT_EQ(alerts.take(), QStringList{text(said)}) << id;
  }
  EXPECT_TRUE(gate.requests.isEmpty());

  logonId.setText(u"NEWNAME "_s);
  for (const auto& [code, said] : {std::pair{"50021", Text::PasswordChangeReused},
                                   {"50936", Text::LoginIdInUse},
                                   {"50575", Text::PasswordChangeTimedOut},
                                   {"1", Text::PasswordChangeFailed}}) {
    confirm.click();
    EXPECT_EQ(XmlNode::parse(lastRequest()).attr("NewLogonID"), "NEWNAME ");
    EXPECT_EQ(sealedIn(lastRequest(), "PIN"), CLogonInfo::DigestOfPin(u"abcdefgh"_s));
    answer("SSO_FIRSTTIME_PIN", QByteArray("Result=\"0\" ErrorCode=\"") + code + "\"");
    EXPECT_EQ(alerts.take(), QStringList{text(said)}) << code;
    EXPECT_TRUE(confirm.isEnabled());
  }
  confirm.click();
  answer("SSO_FIRSTTIME_PIN", "Result=\"1\"");
  EXPECT_EQ(alerts.take(), QStringList{text(Text::PasswordChangedLoginAgain)});
  EXPECT_EQ(dialog.result(), QDialog::Accepted);
  EXPECT_TRUE(app.m_bForcedOff);
  EXPECT_EQ(app.m_pLogonInfo->LastLogonID, u"NEWNAME") << "the next start offers it";
}

TEST_F(PinChange, ForcedOneSaysWhyItComes) {
  for (const bool isFirst : {false, true})
    EXPECT_EQ(says(CSSOForceChangePINDlg(*app.m_pLogonInfo, isFirst), text(Text::WhyPasswordChanges)), !isFirst);
}

TEST_F(PinChange, TheReminderIsPutOffByReturnAndFollowedByEscape) {
  for (const auto& [key, result] :
       {std::pair{Qt::Key_Return, QDialog::Accepted}, {Qt::Key_Escape, QDialog::Rejected}}) {
    CChangePINReminderView reminder(*app.m_pLogonInfo);
    reminder.show();
    EXPECT_EQ(lastRequest(), "<SSO_NEXTNOTIFY_CHANGEPIN LogonID=\"CHANTM\" />");
    reminder.close();
    ASSERT_TRUE(reminder.isVisible());
    QTest::keyClick(reminder.focusWidget(), key);
    EXPECT_FALSE(reminder.isVisible());
    EXPECT_EQ(reminder.result(), result);
  }
}
