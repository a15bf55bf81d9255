// Additional services and account information.
#include "account/CashFixture.h"
#include "account/services/CAdditionalServicesView.h"
#include "support/Dialogs.h"

using namespace Qt::StringLiterals;

namespace {

class ServicesTest : public CashFixture {
 protected:
  using View = CAdditionalServicesView;

  ServicesTest() {
    setGeneralSetting("ServiceIDForDormantAccount", "S4");
    file("SERVICES_LISTBYACCOUNTID",
         "<ANSWERS><ROW ServiceID='S1' Name='Credit' OpenFor='NYN' TermsAndCondition1=' '/>"
         "<ROW ServiceID='S2' Name='Mail' OpenFor='YYY' TermsAndCondition1='Terms'/>"
         "<ROW ServiceID='S3' Name='Cash only' OpenFor='YNY'/><ROW ServiceID='S4' Name='Wake' "
         "OpenFor='YYY'/></ANSWERS>");
    file("ACCOUNTSERVICE_LISTBYACCOUNTID",
         "<ANSWERS><ROW AccountID='H1' AccountType='M' ServiceID='S3' Status='0'/>"
         "<ROW AccountID='G1' AccountType='UG' ServiceID='S3' Status='0'/></ANSWERS>");
  }
  void pushCredit(const QByteArray& status, const QByteArray& flag = "N") {
    push("PUSH_ACCOUNTSERVICE_UPDATE",
         "<ANSWER AccountID='H1' AccountType='M' ServiceID='S1' Status='" + status + "' StatusFlag='" + flag + "'/>");
  }
  QString actionsSent() {
    QString actions;
    for (const QString& request : takeSent("SERVICESTRANSACTION_INSERT"))
      actions += XmlNode::parse(request).attr("Action");
    return actions;
  }
};

TEST_F(ServicesTest, ShowsWhatIsOpenToTheAccountOfTheZoneOnScreen) {
  const FormUser form = openWindow(WindowKind::AdditionalServicesView);
  EXPECT_EQ(form.rows(1).join(u'|'), u"Credit|Mail");
  app.m_mainStorage.accounts.GetAccountType(u"H1"_s, u"M"_s)->AccountTypeStatus = u"4"_s;
  pushCredit("0");
  EXPECT_EQ(form.rows(1).join(u'|'), u"Credit|Mail|Wake");
  app.mainFrame().SwitchZone();
  settle(), settle();
  EXPECT_EQ(form.rows(1).join(u'|'), u"Cash only");
}

TEST_F(ServicesTest, EachStateHasItsButtons) {
  const FormUser form = openWindow(WindowKind::AdditionalServicesView);
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {"0", "Inactive|||Apply|", "0"},         {"1", "Applied|||Cancel|", "1"}, {"2", "Processing||||Read", "1"},
      {"3", "Active|||Unsubscribe|Read", "5"}, {"4", "Rejected||||Read", ""},   {"5", "Unsubscribing||||", ""},
      {"7", "Enable|||Apply|", "0"},           {"8", "Not Applicable||||", ""}, {"10", "||||", ""}};
  for (const auto& [status, shown, action] : cases) {
    clock.advance(std::chrono::seconds(1));
    pushCredit(status, "Y");
    EXPECT_EQ(form.rows().value(0).section(u'|', View::Status).toStdString(), shown);
    form.clickCell(0, View::ActionButton);
    EXPECT_EQ(actionsSent().toStdString(), action) << status;
  }
  pushCredit("3", "Y");
  form.clickCell(0, View::ReadButton);
  pushCredit("3", "N");
  form.clickCell(0, View::ReadButton);
  EXPECT_FALSE(form.rows().value(0).endsWith(u"Read"));
  EXPECT_EQ(takeSent("ACCOUNTSERVICE_UPDATESTATUSFLAG").join(u' ').toStdString(),
            R"(<ACCOUNTSERVICE_UPDATESTATUSFLAG AccountID="H1" AccountType="M" ServiceID="S1" Pos="1" Value="N" />)");
}

TEST_F(ServicesTest, ButtonsAndStatusAreInSightAtEveryWidth) {
  const FormUser form = openWindow(WindowKind::AdditionalServicesView);
  push("PUSH_ACCOUNTSERVICE_UPDATE",
       "<ANSWER AccountID='H1' AccountType='M' ServiceID='S1' Status='3' StatusFlag='Y' Remark='Until May'/>");
  const QTableView& list = form.list();
  for (const int width : {485, 320, 1000, 700}) {
    form.window.resize(width, 300);
    settle();
    QString shown;
    for (int column = 0; column < View::ColumnCount; ++column) {
      const QModelIndex cell = list.model()->index(0, column);
      if (list.isColumnHidden(column)) continue;
      shown += cell.data().toString() + cell.data(Qt::AccessibleDescriptionRole).toString();
      EXPECT_TRUE(list.viewport()->rect().contains(list.visualRect(cell))) << width << ", column " << column;
    }
    for (const QString& text : {u"Credit"_s, u"Active"_s, u"Until May"_s, u"Unsubscribe"_s, u"Read"_s})
      EXPECT_EQ(shown.count(text), 1) << width << ": " << text.toStdString();
  }
}

TEST_F(ServicesTest, AnImpatientSecondClickOnApplyDoesNotCancelTheApplication) {
  const FormUser form = openWindow(WindowKind::AdditionalServicesView);
  QTest::mouseDClick(app.mainFrame().windowHandle(), Qt::LeftButton, {},
                     form.list().viewport()->mapTo(&app.mainFrame(), form.pointIn(0, View::ActionButton)));
  EXPECT_EQ(actionsSent(), u"0");
  for (const char* sent : {"", "1"}) {
    pushCredit("1");
    form.clickCell(0, View::ActionButton);
    EXPECT_EQ(actionsSent().toStdString(), sent);
    clock.advance(std::chrono::seconds(1));
  }
}

TEST_F(ServicesTest, TermsHaveToBeAccepted) {
  const FormUser form = openWindow(WindowKind::AdditionalServicesView);
  for (const bool accepts : {false, true}) {
    inNextDialog([&](QWidget& terms) {
      pushCredit("1");  // the rows are made anew meanwhile
      static_cast<QDialog&>(terms).done(accepts);
    });
    form.clickCell(1, View::ActionButton);
    EXPECT_EQ(takeSent("SERVICESTRANSACTION_INSERT").filter(u"ServiceID=\"S2\""_s).size(), accepts ? 1 : 0);
  }
}

TEST_F(ServicesTest, ARefusalAndASilenceAreToldThoughTheWindowHasClosed) {
  const auto apply = [&] {
    openWindow(WindowKind::AdditionalServicesView).clickCell(0, View::ActionButton);
    app.mainFrame().CloseAllChildren();
  };
  gate.answers["SERVICESTRANSACTION_INSERT"] = R"(<ERROR ErrNo="59999" ErrDesc="Not today"/>)";
  apply();
  answerAll();
  EXPECT_TRUE(told().contains(u"Not today"));
  gate.answers["SERVICESTRANSACTION_INSERT"] = "<ANSWER/>";
  apply();
  answerAll();
  EXPECT_EQ(told(), u"");
  apply();
  gate.forgetAnswers();
  clock.advance(std::chrono::seconds(10));
  settle();
  EXPECT_EQ(told(), app.GetText(Text::ChangeInDoubt));
}

using AccountInfoTest = CashFixture;

TEST_F(AccountInfoTest, EachTabShowsItsZonesAccount) {
  const auto contact = [](int number, const QByteArray& more) {
    return "<ROW AccountID='H1' AccountType='M' SeqNo='" + QByteArray::number(number) + "' " + more + "/>";
  };
  file("ACCOUNTCONTACT_LISTBYACCOUNTTYPE",
       "<ANSWERS>" + contact(1, "ContactType='F' Details='f1' Attention='Ann'") +
           contact(2, "ContactType='F' Details='f2' Attention='Bo' DefaultFlag='Y'") +
           contact(3, "ContactType='P' PhoneType='O' Details='o1'") +
           contact(4, "ContactType='P' PhoneType='O' Details='o2'") + "</ANSWERS>");
  file("ACCOUNTBANK_LISTBYACCOUNTID",
       "<ANSWERS><ROW AccountID='H1' AccountType='M' BankName='Peak' BankAccountID='12345678901234' Currency='HKD'/>"
       "</ANSWERS>");
  const FormUser form = openWindow(WindowKind::AccountInfoView);
  const auto shown = [&] {
    QStringList texts;
    for (const char* label : {"Account ID", "Contact Person", "Fax No.", "Business No."})
      texts << form.field(label).text();
    return (texts + form.rows()).join(u'/').toStdString();
  };
  EXPECT_EQ(shown(), "H1/Bo/f2/o1/Peak|1234567*****34|HKD");
  EXPECT_TRUE(form.field<QAbstractButton>("Email Statement").isChecked());
  EXPECT_FALSE(form.field<QAbstractButton>("Hard Copy Statement").isChecked());
  form.showTab("Global Exchange");
  EXPECT_EQ(shown(), "G1///");
}

TEST_F(AccountInfoTest, TheLinkOpensTheSiteWithItsTokenAndNothingElseIsReadIntoTheAddress) {
  setGeneralSetting("NorlaEasyURL_EN", "https://easy.example/%20?t=%s&amp;d=%s");
  const FormUser form = openWindow(WindowKind::AccountInfoView);
  const std::pair<const char*, const char*> cases[] = {
      {"<ANSWER Token='a&amp;b%s' Caller='EASY'/>", "https://easy.example/%20?t=a%26b%25s&d=32"},
      {"<ANSWER Token='' Caller='EASY'/>", ""},
      {"<ANSWER Token='a' Caller='OTHER'/>", ""},
      {"<ERROR ErrNo='1'/>", ""}};
  for (const auto& [answer, opened] : cases) {
    gate.answers["NORLASERVICE_GETNORLAEASYTOKEN"] = answer;
    form.click("Go to Norla Easy");
    answerAll();
    EXPECT_EQ(browser.take().join(u' ').toStdString(), opened);
    EXPECT_EQ(alerts.take().isEmpty(), !QByteArray(opened).isEmpty()) << answer;
  }
  form.click("Go to Norla Easy");
  gate.forgetAnswers();  // none will come
  clock.advance(std::chrono::seconds(11));
  settle();
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::PageUnreachable)));
}

}  // namespace
