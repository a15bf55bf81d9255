#include "ModelTest.h"

ModelTest::ModelTest() {
  host.eAccounts = {&hkAccount, &globalAccount};
  gate.answers = {
      {"ERRORLIB_LISTALL", "<ANSWERS><ROW ErrorCode='1' Pattern='bGltaXQgKFxkKyk=' DescENG='TGltaXQgezB9'/></ANSWERS>"},
      {"EXCHANGE_LISTALL",
       "<ANSWERS><ROW Exchange='HKG' Zone='ZoneA'/><ROW Exchange='SSE' Zone='ZoneA'/>"
       "<ROW Exchange='USEX' Zone='ZoneB'/></ANSWERS>"},
      {"EXCHANGESTATUS_LISTALL",
       "<ANSWERS><ROW Exchange='HKG' Description='TRADE' Status='0'/>"
       "<ROW Exchange='HKG' Description='TRADE' Status='1'/></ANSWERS>"},
      {"SYSTEM_ACCTTYPE_LIST", "<ANSWERS><ROW AccountType='M' BaseCurrency='HKD'/></ANSWERS>"},
      {"ORDERTYPE_LISTALL", "<ANSWERS><ROW OrdType='LL' Exchange='HKG' IsPriceRequired='Y'/></ANSWERS>"},
      {"ORDERTYPECHANNEL_LISTSEARCH",
       "<ANSWERS><ROW OrdType='LL' Exchange='HKG' Channel='1' Active='Y'/>"
       "<ROW OrdType='XX' Exchange='HKG' Channel='1' Active='Y'/></ANSWERS>"},
      {"TIMEINFORCE_LISTALL", "<ANSWERS><ROW TimeInForce='DAY' Exchange='HKG'/></ANSWERS>"},
      {"TIMEINFORCECHANNEL_LISTSEARCH", "<ANSWERS><ROW TimeInForce='DAY' Exchange='HKG' Channel='1'/></ANSWERS>"},
      {"CURRENCY_LISTALL", "<ANSWERS><ROW Currency='HKD'/><ROW Currency='USD' XRate='7.8'/></ANSWERS>"},
      {"BROKER_LISTALL", "<ANSWERS><ROW BrokerID='B1' Name='One'/></ANSWERS>"},
      {"GREY_MKT_BROKER_LISTALL", "<ANSWERS><ROW GMBrk='P' ListSeq='2'/><ROW GMBrk='Q' ListSeq='1'/></ANSWERS>"},
      {"GREY_MKT_AUTHORIZED_LISTALL", "<ANSWERS><ROW GMBrk='P' Type='0' Code='H1'/></ANSWERS>"},
      {"ZONE_LISTALL", "<ANSWERS><ROW Zone='ZoneA' DepositCutOffTime='1600'/></ANSWERS>"},
      {"ZONECURRENCY_LISTALL",
       "<ANSWERS><ROW Zone='ZoneA' Currency='USD'/><ROW Zone='ZoneA' Currency='HKD' MinValue='1'/>"
       "<ROW Zone='ZoneA' Currency='HKD' MinValue='2'/></ANSWERS>"},
      {"EXCHANGE_PXPRECISION_LISTALL", "<ANSWERS><ROW Exchange='USEX' FromPrice='0' PxPrecision='4'/></ANSWERS>"},
      {"BANK_LISTSEARCH", "<ANSWERS><ROW BankID='004' BankName='Bank'/></ANSWERS>"},
      {"FEES_LISTALL",
       "<ANSWERS>"
       "<ROW FeeID='COM' Value1='0.25' FeeMethod='1' MinValue='100' RoundMethod='F' DecimalPlace='2' ListSeq='1'"
       " Category='1' ApplySide='N'/>"
       "<ROW FeeID='STA' Value1='0.1' FeeMethod='1' RoundMethod='U' DecimalPlace='0' ListSeq='2' Category='7'"
       " ApplySide='N' isStamp='Y'/>"
       "<ROW FeeID='LEV' Value1='0.0027' FeeMethod='1' RoundMethod='F' DecimalPlace='2' ListSeq='3' Category='Z'"
       " Description='Levy of its own' ApplySide='N' isExcludeOddLot='Y'/>"
       "<ROW FeeID='SEL' Value1='5' FeeMethod='9' ListSeq='4' ApplySide='S'/>"
       "<ROW FeeID='OWN' Value1='9' FeeMethod='9' ListSeq='5' ApplySide='N'/></ANSWERS>"},
      {"EXCHANGEACCOUNTTYPE_LISTALL",
       "<ANSWERS><ROW Exchange='HKG' AccountType='M'/><ROW Exchange='USEX' AccountType='MG'/></ANSWERS>"},
      {"ACCOUNTCLASSFEES_LISTALL",
       "<ANSWERS><ROW AccountClassID='STD' Exchange='HKG' Currency='HKD' TradeType='R' FeeID='SEL'/>"
       "<ROW AccountClassID='STD' Exchange='HKG' Currency='HKD' TradeType='R' FeeID='LEV'/>"
       "<ROW AccountClassID='STD' Exchange='HKG' Currency='HKD' TradeType='R' FeeID='STA'/>"
       "<ROW AccountClassID='STD' Exchange='HKG' Currency='HKD' TradeType='R' FeeID='NONE'/>"
       "<ROW AccountClassID='STD' Exchange='HKG' Currency='HKD' TradeType='R' FeeID='COM'/></ANSWERS>"},
      {"DEPOSITMETHOD_LISTALL", "<ANSWERS><ROW DepositMethod='1' Description='Cheque'/></ANSWERS>"},
      {"SYMBOLALIAS_LISTALL",
       "<ANSWERS><ROW Source='S' Exchange='HKG' Symbol='00005' SecurityType='EQTY' AliasSymbol='5'/>"
       "<ROW Source='S' Exchange='HKG' Symbol='00001' SecurityType='EQTY' AliasSymbol='00001'/></ANSWERS>"},
      {"SPREADTABLE_LISTALL",
       "<ANSWERS><ROW Exchange='HKG' SpreadTableCode='1' FromPrice='0.01' ToPrice='0.25' SpreadValue='0.001'/>"
       "<ROW Exchange='HKG' SpreadTableCode='1' FromPrice='0.25' ToPrice='0.5' SpreadValue='0.005'/></ANSWERS>"},
      {"SYMBOL_GREYMARKET_LISTALL", "<ANSWERS><ROW Symbol='02999' Exchange='HKG' IsGreyMkt='Y'/></ANSWERS>"},
      {"SYMBOL_LISTSINGLE",
       "<ANSWER Symbol='00005' Exchange='HKG' SymbolShortName='HSBC' Currency='HKD' LotSize='400' SpreadTableCode='1'"
       " IsStampDutyRequired='Y'/>"},
      {"ACCOUNTTYPE_LIST_TUPLE",
       "<ANSWERS><ROW AccountID='H1' AccountType='M' AccountTypeStatus='1' MarginableAccount='Y'/>"
       "<ROW AccountID='G1' AccountType='MG' AccountTypeStatus='1'/></ANSWERS>"},
      {"SERVICES_LISTBYACCOUNTID", "<ANSWERS><ROW ServiceID='S1' OpenFor='NY'/><ROW ServiceID='S2'/></ANSWERS>"},
      {"SERVICESPOPUP_LISTALL", "<ANSWERS><ROW ServiceID='S1' RejectCode='50999'/></ANSWERS>"},
      {"ACCOUNT_LISTSINGLE", "<ANSWER AccountID='H1' AccountName='Ann' HandlingAE='AE1' BusinessNature='NNNNP'/>"},
      {"ACCOUNTCONTACT_LISTBYACCOUNTTYPE",
       "<ANSWERS><ROW AccountID='H1' AccountType='M' SeqNo='1' ContactType='E' Details='ann@example.com'/></ANSWERS>"},
      {"ACCOUNTQUOTE_LISTSINGLE", "<ANSWER AccountID='U1' QuoteProvider='AAStocks'/>"},
      {"ACCOUNTBANK_LISTBYACCOUNTID",
       "<ANSWERS><ROW AccountID='H1' AccountType='M' BankID='004' BankAccountID='7' Currency='HKD'/></ANSWERS>"},
      {"ACCOUNTSERVICE_LISTBYACCOUNTID",
       "<ANSWERS><ROW AccountID='H1' AccountType='M' ServiceID='S2' Status='1' StatusFlag='Y'/>"
       "<ROW AccountID='H1' AccountType='M' ServiceID='S9' Status='1'/></ANSWERS>"},
      {"ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID",
       "<ANSWERS><ROW AccountID='H1' Exchange='HKG' Symbol='00005' SeqNo='1' Price='60' Status='0'/></ANSWERS>"},
      {"CLIENT_GREY_MKT_LISTBYCLIENTCODE", "<ANSWERS><ROW ClientCode='C1' GMBrk='P' Blocked='Y'/></ANSWERS>"},
      {"CLIENTRTQ_LISTSINGLE", "<ANSWER ClientCode='C1' QuoteCount='3'/>"},
      {"CLIENTRTQ_GET_RENEWAL", "<ANSWER USQuoteDelay='Y' USQuoteRenewal='N'/>"},
      {"USERRESTRICTEDEXCHANGE_LISTBYACCOUNT", "<ANSWERS><ROW UserID='U1' Exchange='SZSE'/></ANSWERS>"},
      {"ORDERS_LISTBYACCOUNTID",
       "<ANSWERS><ROW OrderNo='1001' AccountID='H1' AccountType='M' Exchange='HKG' Symbol='00005' Side='B'"
       " Status='301' Price='60' OrderQty='400' LeaveQty='400' VersionNo='5'/>"
       "<ROW OrderNo='2001' AccountID='G1' AccountType='MG' Exchange='USEX' Symbol='AAPL' VersionNo='1'/></ANSWERS>"},
      {"ORDERS_FILL_LISTBYACCOUNTID",
       "<ANSWERS><ROW OrderNo='1001' SeqNo='1' FillQty='100' Price='60'/><ROW OrderNo='9' SeqNo='1'/></ANSWERS>"},
      {"ORDERS_ALGO_LISTBYACCOUNTID", "<ANSWERS><ROW OrderNo='1001' SeqNo='1' Status='0'/></ANSWERS>"},
      {"AIORDERS_LISTBYACCOUNTID", "<ANSWERS><ROW AIRefNo='7' Symbol='00005' Exchange='HKG' Status='1'/></ANSWERS>"},
      {"CASHBALANCE_LISTSEARCH",
       "<ANSWERS><ROW AccountID='H1' AccountType='M' Currency='HKD' Ledger='1000'/>"
       "<ROW AccountID='H1' AccountType='M' Currency='USD'/></ANSWERS>"},
      {"INSTRUMENTBALANCE_LISTSEARCH",
       "<ANSWERS><ROW AccountID='H1' AccountType='M' Symbol='00005' Exchange='HKG' OnHand='800'/>"
       "<ROW AccountID='G1' AccountType='MG' Symbol='AAPL' Exchange='USEX' OnHand='3'/></ANSWERS>"},
      {"CASH_PORTFOLIO", "<ANSWER AccountID='H1' AccountType='M' CashBP='5000'/>"},
      {"GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingName='DefaultAccountClassID' SettingCategory='SYSTEM' SettingValue='STD'/>"
       "<ROW SettingName='HV_Flags' SettingCategory='SYSTEM' SettingValue='NSL'/></ANSWERS>"},
      {"ACCOUNTSETTINGS_LISTSEARCH",
       "<ANSWERS><ROW AccountID='U1' SettingName='HV_POS_MnFrm' SettingValue='1,2,3,4'/>"
       "<ROW AccountID='U1' SettingName='HV_OPT_CONFIRM_FLAG' SettingValue='YN'/></ANSWERS>"},
      {"NEW_VERSION_GET_INFO", "<ANSWER Info='2.0.0.70;1'/>"},
  };
}

CEAccount ModelTest::eAccount(const char* id, const char* type, bool isGlobal) {
  CEAccount account;
  account.AccountID = id;
  account.AccountType = type;
  account.IsGlobal = isGlobal;
  return account;
}

void ModelTest::answer(CApiReplyData reply) {
  reply.rows = decodeReply(reply.API, reply.element);
  router.OnApiReplyMessage(reply);
}

void ModelTest::answerAll() {
  while (gate.hasAnswer()) answer(gate.takeAnswer());
}

void ModelTest::answerUpTo(const QString& api) {
  while (gate.hasAnswer()) {
    CApiReplyData reply = gate.takeAnswer();
    const bool isLast = reply.API == api;
    answer(std::move(reply));
    if (isLast) return;
  }
  FAIL() << "nobody has asked for " << api.toStdString();
}

void ModelTest::push(const QByteArray& element) {
  CApiReplyData data;
  data.element = XmlNode::parse(element);
  data.API = data.element.attr("API");
  data.isPush = true;
  data.rows = decodeReply(data.API, data.element);
  router.OnApiPushMessage(data);
}

void ModelTest::file(const char* api, const QByteArray& element) {
  CApiReplyData reply;
  reply.API = api;
  reply.element = XmlNode::parse(element);
  answer(std::move(reply));
}

void ModelTest::load() {
  model.settings.request();
  model.RequestAll(host.userId);
  answerAll();
}
