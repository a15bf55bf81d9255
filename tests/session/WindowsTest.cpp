#include <QCheckBox>
#include <QTableView>
#include <QTest>

#include "controls/button/TextLink.h"
#include "controls/list/CMultilineList.h"
#include "core/SsoStore.h"
#include "model/routing/ReplyDecoder.h"
#include "model/schema/RecordRows.h"
#include "resources/Text.h"
#include "session/SessionFixture.h"
#include "session/notices/CExchangeCalendarStatusDlg.h"
#include "session/notices/CLogonHistoryView.h"
#include "session/risk/CRiskQuizDlg.h"

using namespace Qt::StringLiterals;

class SessionWindows : public SessionFixture {
 protected:
  template <class Record>
  void reply(CApiProcessor& to, const char* api, const QByteArray& element) {
    CApiReplyData data;
    data.API = QString::fromLatin1(api);
    data.element = XmlNode::parse(element);
    data.rows = RecordRows<Record>::read(data.element);
    if (gate.hasAnswer()) {
      const CApiReplyData answer = gate.takeAnswer();
      data.requestText = answer.requestText;
      data.sentAt = answer.sentAt;
    }
    to.receive(data);
  }
  // An account that trades in Hong Kong.
  void fileAccount(const QByteArray& restriction) {
    const std::pair<const char*, QByteArray> lists[] = {
        {"EXCHANGE_LISTALL", "Exchange=\"HKG\" Zone=\"ZoneA\" IsActive=\"Y\""},
        {"EXCHANGEACCOUNTTYPE_LISTALL", "Exchange=\"HKG\" AccountType=\"M\""},
        {"ACCOUNTTYPE_LIST_TUPLE",
         "AccountID=\"880101\" AccountType=\"M\" AccountTypeStatus=\"1\" Restriction=\"" + restriction + "\""}};
    for (const auto& [api, row] : lists) {
      CApiReplyData data;
      data.API = QString::fromLatin1(api);
      data.element = XmlNode::parse("<ANSWERS><ROW " + row + " /></ANSWERS>");
      data.rows = decodeReply(data.API, data.element);
      app.m_router.OnApiReplyMessage(data);
    }
  }
};

TEST_F(SessionWindows, LogonHistoryShowsTheLastVisitFirst) {
  auto* view = open<CLogonHistoryView>(WindowKind::LogonHistoryView);
  EXPECT_EQ(lastRequest(), "<ESERVICE_ACTIVITIES AccountID=\"U1\" NumOfRec=\"30\" Channel=\"1\" />");
  reply<CLogonHistory>(
      *view, "ESERVICE_ACTIVITIES",
      "<ANSWERS><ROW Action=\"SUCCESS\" /><ROW Action=\"FAILURE\" /><ROW Action=\"OTHER\" /></ANSWERS>");
  const QAbstractItemModel& list = *view->findChild<QAbstractItemView*>()->model();
  QStringList shown;
  for (int row = 0; row < list.rowCount(); ++row) shown << list.index(row, 1).data().toString();
  EXPECT_EQ(shown, (QStringList{u"OTHER"_s, text(Text::LoginFailed), text(Text::LoginSucceeded)}));

  QTest::keyClick(view->findChild<QPushButton*>(), Qt::Key_Return);
  reply<CLogonHistory>(*view, "ESERVICE_ACTIVITIES", "<ERROR ErrDesc=\"Out of order\" />");
  EXPECT_EQ(view->findChild<QLabel*>()->text(), u"Out of order") << "an empty list would say that nobody has logged on";
}

TEST_F(SessionWindows, QuizSendsEveryAnswerInItsOrder) {
  CRiskQuizDlg quiz(u"CBBC"_s, Text::ConfirmSuccess);
  quiz.show();
  EXPECT_EQ(lastRequest(), "<RISKQUESTIONNAIRE_LISTACTIVE InstrumentType=\"CBBC\" />");
  reply<CRiskQuestionnaire>(quiz, "RISKQUESTIONNAIRE_LISTACTIVE",
                            "<ANSWERS><ROW QuestionID=\"Q1\" Question=\"a\" /><ROW QuestionID=\"Q2\" Question=\"b\" />"
                            "<ROW QuestionID=\"Q3\" Question=\"c\" /></ANSWERS>");
  auto& list = *quiz.findChild<CMultilineList*>();
  const auto choose = [&](int row, bool yes) {
    list.setCurrentCell(row, yes ? 1 : 2);
    QTest::keyClick(&list, Qt::Key_Space);
  };
  QAbstractButton& confirm = button(quiz, text(Text::ConfirmButton));
  choose(2, true);
  for (const bool yes : {true, false}) choose(1, yes);
  for (const bool yes : {true, true}) choose(0, yes);  // the second takes the answer back
  confirm.click();
  EXPECT_EQ(alerts.take(), QStringList{text(Text::AnswerAllQuestions)});
  choose(0, true);
  confirm.click();
  EXPECT_EQ(XmlNode::parse(lastRequest()).attr("Answers"), "Q1:Y;Q2:N;Q3:Y");

  gate.answers["RISKQUIZ_INSERT"] = "<ANSWER ReturnCode=\"0\" />";
  answerAll();
  EXPECT_EQ(alerts.take(), QStringList{text(Text::WrongAnswer)});
  EXPECT_TRUE(quiz.isVisible());
  confirm.click();
  gate.answers["RISKQUIZ_INSERT"] = "<ANSWER ReturnCode=\"1\" />";
  answerAll();
  EXPECT_EQ(quiz.result(), QDialog::Accepted);
  EXPECT_EQ(alerts.take(), QStringList{text(Text::ConfirmSuccess)});
}

TEST_F(SessionWindows, CalendarIsSkippedForTheDayOnlyWhenAsked) {
  fileAccount("N");
  for (const bool once : {true, false}) {
    gate.requests.clear();
    CExchangeCalendarStatusDlg dialog({});
    dialog.show();
    dialog.findChild<QCheckBox*>()->setChecked(once);
    button(dialog, text(Text::OkButton)).click();
    EXPECT_EQ(gate.namesSent(), once ? QStringList{u"ACCOUNTSETTINGS_CALENDAR_SKIPNOTIFY"_s} : QStringList());
  }
}

TEST_F(SessionWindows, AListInADialogWearsTheColoursOfTheZone) {
  for (const bool isGlobal : {false, true}) {
    app.mainFrame().SetZoneAccess(!isGlobal, isGlobal, false);
    CExchangeCalendarStatusDlg dialog(std::vector<CExchangeCalendarStatus>(2));
    dialog.show();
    const auto* list = dialog.findChild<QTableView*>();
    const QPoint secondRow(1, list->rowViewportPosition(1) + 2);
    const look::ZoneColours& zone = isGlobal ? look::kZoneB : look::kZoneA;
    EXPECT_EQ(list->viewport()->grab().toImage().pixelColor(secondRow), zone.band);
  }
}

TEST_F(SessionWindows, ProductsFollowTheAccountsRestrictions) {
  QWidget& window = *app.m_windows.open(WindowKind::RiskDisclosureView);
  const auto links = [&] {
    QStringList captions;
    for (const TextLink* link : window.findChildren<TextLink*>()) captions << link->text();
    return captions;
  };
  const QString open = text(Text::ReadRiskDisclosure), closed = text(Text::ReadAndConfirmDisclosure);
  EXPECT_EQ(links(), QStringList(7, closed));  // no account yet
  fileAccount("NNNNNYNNNNNNNNNNNNNNY");
  push("PUSH_MST_CHG", "<PUSH TBL=\"AccountTypeRestriction\" />");
  EXPECT_EQ(links(), (QStringList{open, closed, closed, closed, closed, closed, open}));
}

TEST_F(SessionWindows, AFormWaitsForNothingWhileTheAccountsAreSwitched) {
  QWidget& window = *app.m_windows.open(WindowKind::ChangeLogonIDView);
  field(window, text(Text::NewLoginId)).setText(u"TAIMAN"_s);
  app.SwitchEAccounts(u"880101"_s, u"M"_s, u"880101"_s, u"MG"_s);
  gate.requests.clear();
  button(window, text(Text::ChangeButton)).click();
  EXPECT_EQ(alerts.take(), QStringList{text(Text::AccountsInBetween)});
  EXPECT_TRUE(gate.requests.isEmpty());
  EXPECT_TRUE(button(window, text(Text::ChangeButton)).isEnabled());
}

TEST_F(SessionWindows, ANewLogonIdWhoseAnswerWasLostCountsWithTheNextLogon) {
  app.m_pLogonInfo->ClientCode = u"C1"_s;
  QWidget& window = *app.m_windows.open(WindowKind::ChangeLogonIDView);
  field(window, text(Text::NewLoginId)).setText(u"TAIMAN"_s);
  button(window, text(Text::ChangeButton)).click();
  for (const char* holds : {"CHANTM", "TAIMAN"}) {
    app.m_pLogonInfo->LogonID = QString::fromLatin1(holds);
    app.m_mainStorage.changes.options = true;
    app.m_mainStorage.tellChanges();
    EXPECT_EQ(field(window, text(Text::OldLoginId)).text(), holds);
    EXPECT_EQ(says(window, text(Text::LoginIdChanged)), app.m_pLogonInfo->LogonID == u"TAIMAN");
  }
}

TEST_F(SessionWindows, ANewLogonIdCountsWhenTheServerHasTakenIt) {
  app.m_pLogonInfo->ClientCode = u"C1"_s;
  QWidget& window = *app.m_windows.open(WindowKind::ChangeLogonIDView);
  const auto change = [&](const QString& typed, const QByteArray& answer) {
    field(window, text(Text::NewLoginId)).setText(typed);
    button(window, text(Text::ChangeButton)).click();
    field(window, text(Text::NewLoginId)).setText(u"MEANWHILE"_s);
    gate.answers["SSO_CHANGE_LOGONID"] = "<ANSWER " + answer + " />";
    answerAll();
    return alerts.take();
  };
  EXPECT_EQ(change(u" chantm "_s, {}), QStringList());
  EXPECT_EQ(change(u"A<B"_s, {}), QStringList{text(Text::LoginIdBadCharacter)});
  EXPECT_TRUE(gate.requests.isEmpty());
  EXPECT_EQ(change(u"abc"_s, "Result='0' ErrorCode='50963'"), QStringList{text(Text::LoginIdTooShort)});
  EXPECT_EQ(change(u"taiman"_s, "Result='0' ErrorCode='1'"), QStringList{text(Text::LoginIdNotChanged)});
  EXPECT_EQ(app.m_pLogonInfo->LogonID, "CHANTM");
  EXPECT_EQ(change(u"taiman"_s, "Result='1'"), QStringList{text(Text::LoginIdChanged)});
  EXPECT_EQ(XmlNode::parse(lastRequest()).attr("NewLogonID"), "TAIMAN");
  EXPECT_EQ(field(window, text(Text::OldLoginId)).text(), "TAIMAN");
  EXPECT_EQ(SsoStore().read(SsoStore().users().value(0)).logonId, "TAIMAN");
}
