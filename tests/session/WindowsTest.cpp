#include <QCheckBox>

#include "controls/button/TextLink.h"
#include "model/routing/ReplyDecoder.h"
#include "model/schema/RecordRows.h"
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
    if (gate.hasAnswer()) data.requestText = gate.takeAnswer().requestText;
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
  reply<CLogonHistory>(*view, "ESERVICE_ACTIVITIES",
                       "<ANSWERS><ROW Action=\"SUCCESS\" /><ROW Action=\"FAILURE\" /><ROW Action=\"OTHER\" /></ANSWERS>");
  const QAbstractItemModel& list = *view->findChild<QAbstractItemView*>()->model();
  QStringList shown;
  for (int row = 0; row < list.rowCount(); ++row) shown << list.index(row, 1).data().toString();
  EXPECT_EQ(shown, (QStringList{u"OTHER"_s, text(103575), text(103574)}));
}

TEST_F(SessionWindows, QuizSendsEveryAnswerInItsOrder) {
  CRiskQuizDlg quiz(u"CBBC"_s);
  quiz.show();
  EXPECT_EQ(lastRequest(), "<RISKQUESTIONNAIRE_LISTACTIVE InstrumentType=\"CBBC\" />");
  reply<CRiskQuestionnaire>(quiz, "RISKQUESTIONNAIRE_LISTACTIVE",
                            "<ANSWERS><ROW QuestionID=\"Q1\" Question=\"a\" /><ROW QuestionID=\"Q2\" Question=\"b\" />"
                            "<ROW QuestionID=\"Q3\" Question=\"c\" /></ANSWERS>");
  const auto boxes = quiz.findChildren<QCheckBox*>();  // yes, no, yes, no …
  ASSERT_EQ(boxes.size(), 6);
  QAbstractButton& confirm = button(quiz, text(300006));
  for (const int box : {4, 0, 1, 0, 0}) boxes[box]->click();  // the last one takes the answer back
  boxes[3]->click();
  confirm.click();
  EXPECT_EQ(alerts.take(), QStringList{text(200233)});
  boxes[0]->click();
  confirm.click();
  EXPECT_EQ(XmlNode::parse(lastRequest()).attr("Answers"), "Q1:Y;Q2:N;Q3:Y");

  gate.answers["RISKQUIZ_INSERT"] = "<ANSWER ReturnCode=\"0\" />";
  answerAll();
  EXPECT_EQ(alerts.take(), QStringList{text(200232)});
  EXPECT_TRUE(quiz.isVisible());
  confirm.click();
  gate.answers["RISKQUIZ_INSERT"] = "<ANSWER ReturnCode=\"1\" />";
  answerAll();
  EXPECT_EQ(quiz.result(), QDialog::Accepted);
}

TEST_F(SessionWindows, CalendarIsSkippedForTheDayOnlyWhenAsked) {
  fileAccount("N");
  for (const bool once : {true, false}) {
    gate.requests.clear();
    CExchangeCalendarStatusDlg dialog({});
    dialog.show();
    dialog.findChild<QCheckBox*>()->setChecked(once);
    button(dialog, text(300043)).click();
    EXPECT_EQ(gate.namesSent(), once ? QStringList{u"ACCOUNTSETTINGS_CALENDAR_SKIPNOTIFY"_s} : QStringList());
  }
}

TEST_F(SessionWindows, ProductsFollowTheAccountsRestrictions) {
  QWidget& window = *app.m_windows.open(WindowKind::RiskDisclosureView);
  const auto links = [&] {
    QStringList captions;
    for (const TextLink* link : window.findChildren<TextLink*>()) captions << link->text();
    return captions;
  };
  const QString open = text(105847), closed = text(105848);
  EXPECT_EQ(links(), QStringList(7, closed));  // no account yet
  fileAccount("NNNNNYNNNNNNNNNNNNNNY");
  push("PUSH_MST_CHG", "<PUSH TBL=\"AccountTypeRestriction\" />");
  EXPECT_EQ(links(), (QStringList{open, closed, closed, closed, closed, closed, open}));
}
