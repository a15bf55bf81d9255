#include "account/CashFixture.h"

#include "account/Account.h"
#include "core/AppMessages.h"
#include "platform/windows/KeyboardPlace.h"

CashFixture::CashFixture() {
  registerAccount(app);
  const_cast<std::vector<CEAccount>&>(app.GetEAccountList())
      .push_back(CEAccount::CreateFromXml(XmlNode::parse(QByteArray("<ROW AccountID='H1' AccountType='M'/>"))));
  const std::pair<const char*, const char*> tables[] = {
      {"EXCHANGE_LISTALL", "<ROW Exchange='HKG' Zone='ZoneA'/><ROW Exchange='USEX' Zone='ZoneB'/>"},
      {"EXCHANGEACCOUNTTYPE_LISTALL", "<ROW Exchange='HKG' AccountType='M'/><ROW Exchange='USEX' AccountType='UG'/>"},
      {"SYSTEM_ACCTTYPE_LIST", "<ROW AccountType='M' BaseCurrency='HKD'/><ROW AccountType='UG' BaseCurrency='USD'/>"},
      {"ACCOUNTTYPE_LIST_TUPLE",
       "<ROW AccountID='H1' AccountType='M' AccountTypeStatus='1' MarginableAccount='Y' AcctName='CHAN'"
       " EmailStatement='YN'/><ROW AccountID='G1' AccountType='UG' AccountTypeStatus='1' AcctName='CHAN TM'/>"},
      {"ZONE_LISTALL", "<ROW Zone='ZoneA' DepositCutOffTime='16:00' WithdrawCutOffTime='09:30'/>"},
      {"ZONECURRENCY_LISTALL",
       "<ROW Zone='ZoneA' Currency='CNY' AllowWithdraw='Y'/>"
       "<ROW Zone='ZoneA' Currency='USD' AllowDeposit='Y'/>"
       "<ROW Zone='ZoneA' Currency='HKD' AllowDeposit='Y' AllowWithdraw='Y'/>"},
      {"BANK_LISTSEARCH",
       "<ROW BankID='004' BankName='Harbour'/><ROW BankID='024' BankName='Peak'/>"
       "<ROW BankID='041' BankName='Orient'/><ROW BankID='099' BankName='Other'/>"},
      {"DEPOSITMETHOD_LISTALL",
       "<ROW DepositMethod='4' Description='Fast'/><ROW DepositMethod='1' Description='Branch'/>"
       "<ROW DepositMethod='5' Description='Internal'/><ROW DepositMethod='6' Description='Online'/>"},
      {"CASHBALANCE_LISTSEARCH",
       "<ROW AccountID='H1' AccountType='M' Currency='HKD' Ledger='12345.6'/>"
       "<ROW AccountID='H1' AccountType='M' Currency='USD' Ledger='-20'/>"},
  };
  for (const auto& [name, rows] : tables) file(name, "<ANSWERS>" + QByteArray(rows) + "</ANSWERS>");
  gate.forgetAnswers();
  gate.requests.clear();
  app.mainFrame().activateWindow();
  EXPECT_TRUE(waitFor([this] { return app.mainFrame().isActiveWindow(); }));
}

FormUser CashFixture::openWindow(WindowKind kind) {
  CChildFrame& frame = *app.m_windows.openOrRaise(kind);
  frame.fitContent();
  frame.setPlace({{0, 0}, frame.place().size()});  // within reach of the mouse
  const FormUser form(frame);
  answerAll();
  settle();
  return form;
}

FormUser CashFixture::openVoucherTab(const char* tab, WindowKind kind) {
  const FormUser form = openWindow(kind);
  form.showTab(QLatin1String(tab));
  answerAll();
  settle();
  return form;
}

void CashFixture::setGeneralSetting(const QByteArray& name, const QByteArray& value) {
  file("GENERALSETTINGS_LISTSINGLE",
       "<ANSWER SettingCategory='SYSTEM' SettingName='" + name + "' SettingValue='" + value + "'/>");
}

QStringList CashFixture::takeSent(const char* name) {
  const QString start = QStringLiteral("<%1 ").arg(QLatin1String(name));
  const QStringList sent = gate.requests.filter(start);
  gate.requests.removeIf([&](const QString& request) { return request.startsWith(start); });
  return sent;
}

void CashFixture::inConfirmation(const char* button, std::function<void()> meanwhile) {
  auto* watch = new QTimer(&alerts);
  watch->callOnTimeout([=, this] {
    QWidget* dialog = platform::frontDialog();
    if (!dialog || qobject_cast<MessageDialog*>(dialog)) return;
    watch->stop();
    const FormUser form(*dialog);
    confirmed = form.rows();
    readOut = dialog->focusWidget()->accessibleDescription();
    if (meanwhile) meanwhile();
    if (dialog->isVisible()) form.click(QLatin1String(button));
  });
  watch->start(0);
}

void CashFixture::loseLink() {
  gate.connected = false;
  gate.forgetAnswers();
  platform::post(app.mainFrame().targetId(), WM_APP_API_DISCONNECTED);
  settle();
}
