#include "orders/OrdersFixture.h"

#include "model/routing/ReplyDecoder.h"
#include "trading/OrderOpeners.h"

OrdersFixture::OrdersFixture() {
  app.m_features.keep<OrderOpeners>(app);
  registerOrders(app);
  const auto load = [this](const char* api, const QByteArray& element) { file(api, element); };
  load("EXCHANGE_LISTALL",
       "<ANSWERS><ROW Exchange='HKG' Zone='ZoneA' IsActive='Y' AllowTrade='Y'/>"
       "<ROW Exchange='SSE' Zone='ZoneA' IsActive='Y' AllowTrade='Y'/></ANSWERS>");
  load("EXCHANGEACCOUNTTYPE_LISTALL", "<ANSWERS><ROW Exchange='HKG' AccountType='M'/></ANSWERS>");
  load("ORDERTYPE_LISTALL",
       "<ANSWERS><ROW OrdType='AO' Exchange='HKG'/><ROW OrdType='LL' Exchange='HKG' IsPriceRequired='Y'/>"
       "<ROW OrdType='MO' Exchange='HKG'/><ROW OrdType='EL' Exchange='SSE' IsPriceRequired='Y'/></ANSWERS>");
  load("ORDERTYPECHANNEL_LISTSEARCH",
       "<ANSWERS><ROW OrdType='AO' Exchange='HKG' Channel='1' Active='Y'/>"
       "<ROW OrdType='LL' Exchange='HKG' Channel='1' Active='Y'/>"
       "<ROW OrdType='MO' Exchange='HKG' Channel='1' Active='Y'/>"
       "<ROW OrdType='EL' Exchange='SSE' Channel='1' Active='Y'/></ANSWERS>");
  load("SPREADTABLE_LISTALL",
       "<ANSWERS><ROW Exchange='HKG' SpreadTableCode='1' FromPrice='0.01' ToPrice='10' SpreadValue='0.01'/>"
       "<ROW Exchange='HKG' SpreadTableCode='1' FromPrice='10' ToPrice='20' SpreadValue='0.02'/>"
       "<ROW Exchange='HKG' SpreadTableCode='1' FromPrice='20' ToPrice='100' SpreadValue='0.05'/></ANSWERS>");
  load("ACCOUNTTYPE_LIST_TUPLE", "<ANSWERS><ROW AccountID='H1' AccountType='M' AccountTypeStatus='1'/></ANSWERS>");
  load("FEES_LISTALL",
       "<ANSWERS><ROW FeeID='COM' Value1='0.25' FeeMethod='1' MinValue='100' RoundMethod='F' DecimalPlace='2' "
       "ListSeq='1'"
       " Category='1' ApplySide='N'/><ROW FeeID='STA' Value1='0.1' FeeMethod='1' RoundMethod='U' DecimalPlace='0'"
       " ListSeq='2' Category='7' ApplySide='N' isStamp='Y'/></ANSWERS>");
  load("ACCOUNTCLASSFEES_LISTALL",
       "<ANSWERS><ROW AccountClassID='STD' Exchange='HKG' Currency='HKD' TradeType='R' FeeID='STA'/>"
       "<ROW AccountClassID='STD' Exchange='HKG' Currency='HKD' TradeType='R' FeeID='COM'/></ANSWERS>");
  load("GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingName='DefaultAccountClassID' SettingCategory='SYSTEM' SettingValue='STD'/></ANSWERS>");
  gate.answers["SYMBOL_LISTSINGLE"] =
      "<ANSWER Symbol='00728' Exchange='HKG' SymbolShortName='PEARL RIVER POWER' Name1='珠江電力' Currency='HKD' "
      "LotSize='500' "
      "SpreadTableCode='1' InstrumentType='STOCK'/>";
  gate.answers["BALANCESFORNEWORDERS"] =
      "<ANSWER Symbol='00728' Exchange='HKG' Dly='D' DlyNom='41.25' DlyBid='41.20' DlyAsk='41.25' ClosingPrice='41' "
      "BP='1284500' AIOBP='1284500' Holding='1500'/>";
  gate.answers["SYMBOL_GET_MARKETPRICE"] =
      "<ANSWER Symbol='00728' Exchange='HKG' Nominal='41.25' Bid='41.20' Ask='41.30' ClosingPrice='41'/>";
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='88214'/>";
  gate.requests.clear();
  app.mainFrame().activateWindow();
  EXPECT_TRUE(waitFor([this] { return app.mainFrame().isActiveWindow(); }));
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
}

void OrdersFixture::setOption(const char* name, const char* value) {
  app.m_mainStorage.accounts.SetSetting(QLatin1String(name), QLatin1String(value));
  app.m_mainStorage.options.LoadFromSettings();
}

void OrdersFixture::bindKey(const char* key, const char* action) {
  setOption("HV_KEYSTROKE_ORDERENTRY", (QByteArray(key) + "," + action + ";").constData());
}

void OrdersFixture::settleAll() {
  do {
    settle();
    answerAll();
    settle();
  } while (gate.hasAnswer());
}

void OrdersFixture::loadServiceFor(const char* rejectCode, const QByteArray& offer) {
  file("SERVICES_LISTBYACCOUNTID", "<ANSWERS><ROW ServiceID='S1' OpenFor='YY' PopupMsg1='" + offer + "'/></ANSWERS>");
  file("SERVICESPOPUP_LISTALL", QByteArray("<ANSWERS><ROW ServiceID='S1' RejectCode='") + rejectCode + "'/></ANSWERS>");
}

QStringList OrdersFixture::sent() {
  const QStringList names = gate.namesSent().mid(seen_);
  seen_ = gate.requests.size();
  return names;
}

QString OrdersFixture::lastRequest(const char* name) const {
  for (auto i = gate.requests.crbegin(); i != gate.requests.crend(); ++i)
    if (i->startsWith(QLatin1Char('<') + QLatin1String(name) + u' ')) return *i;
  return {};
}

void OrdersFixture::press(int key, Qt::KeyboardModifiers modifiers) {
  QThread::msleep(20);  // no hand presses a key again any sooner
  QTest::keyClick(app.mainFrame().windowHandle(), Qt::Key(key), modifiers);
}

void OrdersFixture::type(const QString& text) {
  app.mainFrame().activateWindow();
  settle();
  for (const QChar c : text) QTest::keyClick(app.mainFrame().windowHandle(), c.toLatin1());
}
