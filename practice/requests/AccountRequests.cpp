// Accounts: what they are called and allowed, whom to reach, which services and products they have.
#include <QTimer>
#include <QUuid>

#include <algorithm>

#include "practice/PracticeMarket.h"
#include "practice/reference/DataTable.h"
#include "practice/reference/Products.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"
#include "practice/web/QuotePages.h"

using namespace Qt::StringLiterals;

namespace {

// How long the back office takes to approve what a client applied for.
constexpr int kApprovalMs = 3000;

// The first of the session's accounts with this number. What belongs to the number is the same in all of them.
Account* numbered(Request& request) {
  const QString id = request.text("AccountID");
  for (Account* account : request.session.accounts()) {
    if (account->id == id) return account;
  }
  return nullptr;
}

void describeType(XmlElement& element, const Account& account) {
  element.attr("AccountID", account.id)
      .attr("AccountType", account.type)
      .attr("MarginableAccount", account.isMargin ? "Y" : "N")
      .attr("AcctName", account.name)
      .attr("AcctShortName", account.name)
      .attr("AccountTypeStatus", account.status)
      .attr("EmailStatement", "YY")
      .attr("HardCopyStatement", "NN")
      .attr("Restriction", account.restriction)
      .attr("CreditLimit", QString::number(account.creditLimit))
      .attr("SpecialLimit", "0")
      .attr("SpecialLimitCNY", "0")
      .attr("AccountClassID", account.classId)
      .attr("BCAN", account.bcan)
      .attr("StatusFlag", account.statusFlag);
}

void describeAccount(XmlElement& element, const Account& account) {
  element.attr("AccountID", account.id)
      .attr("AccountNature", account.nature)
      .attr("AccountName", account.name)
      .attr("AccountShortName", account.name)
      .attr("HandlingAE", account.handlingAe)
      .attr("Restriction", account.restriction)
      .attr("Comment", "")
      .attr("ConfirmationChannel", account.confirmationChannel)
      .attr("NotifyType", account.notifyType)
      .attr("Remark", "")
      .attr("Status", "1")
      .attr("LanguagePreferences", account.language)
      .attr("MaxOrderPartition", 1)
      .attr("IsBlockPPS", "N")
      .attr("LastUpdateConfirmationTime", "")
      .attr("BusinessNature", account.businessNature);
}

void pushAccount(Request& request, const Account& account) {
  XmlElement push = TradingServer::push("PUSH_MSR_ACCOUNT");
  describeAccount(push, account);
  request.market.trading.pushToAccount(account.id, push);
  request.market.changed();
}

void pushType(PracticeMarket& market, const Account& account) {
  XmlElement push = TradingServer::push("PUSH_MSR_ACCOUNTTYPE");
  describeType(push, account);
  market.trading.pushToAccount(account.id, push);
  market.changed();
}

QString listTypes(Request& request) {
  QStringList rows;
  for (const Account* account : request.session.accounts()) {
    const char* id = account->isGlobal ? "GAccountID" : "HAccountID";
    const char* type = account->isGlobal ? "GAccountType" : "HAccountType";
    if (request.text(id) != account->id || request.text(type) != account->type) continue;
    XmlElement row("ROW");
    describeType(row, *account);
    rows.append(row.text());
  }
  return request.rows(rows);
}

QString accountFacts(Request& request) {
  const Account* account = numbered(request);
  if (!account) return request.refused("50101");
  XmlElement answer = request.answer();
  describeAccount(answer, *account);
  return answer.text();
}

// Lists the rows of a table with the request's AccountID, and its AccountType if it names one.
QString listOwnRows(Request& request) {
  const QString type = request.text("AccountType");
  QStringList rows;
  for (const DataRow& row : DataTable::get(request.row->table).rows()) {
    if (!numbered(request) || row.text("AccountID") != request.text("AccountID")) continue;
    if (!type.isEmpty() && row.text("AccountType") != type) continue;
    XmlElement element("ROW");
    for (qsizetype i = 0; i < row.columns().size(); ++i) {
      element.attr(row.columns()[i].toLatin1().constData(), row.cells()[i]);
    }
    if (const DataRow* bank = DataTable::get("banks").find("BankID", row.text("BankID"))) {
      element.attr("BankName", bank->text("BankName"))
          .attr("BankName1", bank->text("BankName1"))
          .attr("BankName2", bank->text("BankName2"));
    }
    rows.append(element.text());
  }
  return request.rows(rows);
}

QString noRows(Request& request) { return request.rows({}); }

QString quoteSubscription(Request& request) {
  const Account* account = numbered(request);
  if (!account) return request.refused("50101");
  const QDate today = request.market.calendar.tradeDate();
  const DataRow* other = DataTable::get("quote-providers").find("AccountID", account->id);
  return request.answer()
      .attr("AccountID", account->id)
      .attr("QuoteProvider", other ? other->text("QuoteProvider") : u"AAStocks"_s)
      .attr("QuoteID", account->id)
      .attr("PIN", kQuotePin)
      .attr("StartDate", Calendar::text(today.startOfDay()))
      .attr("EndDate", Calendar::text(today.addYears(1).startOfDay()))
      .attr("QuoteCount", 0)
      .attr("Remark", "")
      .attr("WithinRanage", "Y")
      .text();
}

// Options

QString updateLanguage(Request& request) {
  Account* account = numbered(request);
  if (!account) return request.refused("50101");
  account->language = request.text("LanguagePreferences");
  pushAccount(request, *account);
  return request.answer().text();
}

QString updateConfirmation(Request& request) {
  Account* account = numbered(request);
  if (!account) return request.refused("50101");
  account->confirmationChannel = request.text("ConfirmationChannel");
  account->notifyType = request.text("ConfirmationType");
  pushAccount(request, *account);
  return request.answer().text();
}

QString updateTypeFlag(Request& request) {
  Account* account = request.account();
  const int position = request.text("Pos").toInt();
  if (!account || position < 0 || position >= account->statusFlag.size()) return request.refused("50101");
  account->statusFlag[position] = request.isYes("Value") ? u'Y' : u'N';
  pushType(request.market, *account);
  return request.answer().text();
}

// Checks the answers of the quiz that opens a product, such as "ETF1:Y;ETF2:N;ETF3:Y". All must be right.
QString takeRiskQuiz(Request& request) {
  Account* account = request.account();
  if (!account) return request.refused("50101");
  const QString type = request.text("InstrumentType");
  const QStringList answers = request.text("Answers").split(u';', Qt::SkipEmptyParts);
  for (const DataRow& question : DataTable::get("risk-questions").rows()) {
    if (question.text("InstrumentType") == type &&
        !answers.contains(question.text("QuestionID") + u':' + question.text("Answer"))) {
      return request.answer().attr("ReturnCode", "0").text();
    }
  }
  if (const Product* product = findProduct(type)) {
    account->restriction[product->position] = u'Y';
    request.market.trading.pushToAccount(account->id, TradingServer::push("PUSH_MST_CHG")
                                                          .attr("TBL", "AccountTypeRestriction")
                                                          .attr("K1", account->id)
                                                          .attr("K2", account->type)
                                                          .attr("V1", account->restriction));
    request.market.changed();
  }
  return request.answer().attr("ReturnCode", "1").text();
}

// Services

void describeService(XmlElement& element, const Account& account, const QString& id, const Subscription& service) {
  element.attr("AccountID", account.id)
      .attr("AccountType", account.type)
      .attr("ServiceID", id)
      .attr("Status", service.status)
      .attr("Remark", service.remark)
      .attr("UpdatedBy", "")
      .attr("StatusFlag", service.hasNews ? "Y" : "N")
      .attr("LastUpdateDateTime", service.appliedAt)
      .attr("LastApplyDateTime", service.appliedAt);
}

void pushService(PracticeMarket& market, const Account& account, const QString& id) {
  XmlElement push = TradingServer::push("PUSH_ACCOUNTSERVICE_UPDATE");
  describeService(push, account, id, account.services.at(id));
  market.trading.pushToAccount(account.id, push);
  market.changed();
}

QString listServices(Request& request) {
  QStringList rows;
  for (const DataRow& row : DataTable::get("services").rows()) {
    XmlElement element("ROW");
    for (const QString& column : row.columns()) {
      if (column != u"RejectCodes")
        element.attr(column.toLatin1().constData(), row.text(column.toLatin1().constData()));
    }
    const QDate today = request.market.calendar.tradeDate();
    element.attr("EffectiveFrom", Calendar::text(today.addYears(-1).startOfDay()))
        .attr("EffectiveTo", Calendar::text(today.addYears(1).startOfDay()));
    rows.append(element.text());
  }
  return request.rows(rows);
}

QString listServicePopups(Request& request) {
  QStringList rows;
  for (const DataRow& row : DataTable::get("services").rows()) {
    for (const QString& code : row.text("RejectCodes").split(u',', Qt::SkipEmptyParts)) {
      rows.append(XmlElement("ROW").attr("ServiceID", row.text("ServiceID")).attr("RejectCode", code).text());
    }
  }
  return request.rows(rows);
}

QString listAccountServices(Request& request) {
  const Account* account = request.account();
  if (!account) return request.refused("50101");
  QStringList rows;
  for (const DataRow& row : DataTable::get("services").rows()) {
    const QString id = row.text("ServiceID");
    const auto subscribed = account->services.find(id);
    XmlElement element("ROW");
    describeService(element, *account, id, subscribed == account->services.end() ? Subscription() : subscribed->second);
    rows.append(element.text());
  }
  return request.rows(rows);
}

// Completes an application for a service, or its end.
void settleService(PracticeMarket& market, Account& account, const QString& id) {
  Subscription& service = account.services[id];
  const bool isLeaving = service.status == u"5";
  if (!isLeaving && service.status != u"1") return;
  service.status = isLeaving ? u"0"_s : u"3"_s;
  service.hasNews = true;
  if (!isLeaving && id == market.setting("ServiceIDForDormantAccount")) {
    account.status = u"1"_s;
    pushType(market, account);
  }
  if (!isLeaving && id == market.setting("ServiceIDForBCAN")) {
    account.bcan = account.id + u"001"_s;
    pushType(market, account);
  }
  pushService(market, account, id);
}

// Action "0" applies for a service, "1" withdraws the application, "5" ends the service.
QString applyForService(Request& request) {
  Account* account = request.account();
  const QString id = request.text("ServiceID");
  if (!account || !DataTable::get("services").find("ServiceID", id)) return request.refused("50008");
  const QString action = request.text("Action");
  Subscription& service = account->services[id];
  service.status = action == u"0" ? u"1"_s : action == u"5" ? u"5"_s : u"0"_s;
  service.appliedAt = request.market.calendar.nowText();
  service.hasNews = false;
  pushService(request.market, *account, id);
  PracticeMarket& market = request.market;
  QTimer::singleShot(kApprovalMs, &market.trading, [&market, account, id] { settleService(market, *account, id); });
  return request.answer().text();
}

QString markServiceRead(Request& request) {
  Account* account = request.account();
  if (!account) return request.refused("50101");
  const QString id = request.text("ServiceID");
  account->services[id].hasNews = request.isYes("Value");
  pushService(request.market, *account, id);
  return request.answer().text();
}

QString selfServiceToken(Request& request) {
  const auto& accounts = request.session.accounts();
  if (accounts.empty() || accounts.front()->clientCode != request.text("ClientCode")) return request.refused("50101");
  const QString token = QUuid::createUuid().toString(QUuid::Id128);
  request.market.selfServiceTokens.insert(token, accounts.front()->name);
  return request.answer().attr("Token", token).attr("Caller", request.text("Caller")).text();
}

constexpr RequestRow kAccountRows[] = {
    {"ACCOUNTTYPE_LIST_TUPLE", listTypes},
    {"ACCOUNT_LISTSINGLE", accountFacts},
    {"ACCOUNTCONTACT_LISTBYACCOUNTTYPE", listOwnRows, RequestRow::Logon, "account-contacts"},
    {"ACCOUNTBANK_LISTBYACCOUNTID", listOwnRows, RequestRow::Logon, "account-banks"},
    {"ACCOUNTEXCHANGEFEES_LISTBYACCOUNTID", noRows},
    {"ACCOUNTQUOTE_LISTSINGLE", quoteSubscription},
    {"ACCOUNT_UPDATELANGUAGEPREFERENCE", updateLanguage},
    {"ACCOUNT_UPDATECONFIRMATION", updateConfirmation},
    {"ACCOUNTTYPE_UPDATE_STATUSFLAG", updateTypeFlag},
    {"RISKQUIZ_INSERT", takeRiskQuiz},
    {"SERVICES_LISTBYACCOUNTID", listServices},
    {"SERVICESPOPUP_LISTALL", listServicePopups},
    {"ACCOUNTSERVICE_LISTBYACCOUNTID", listAccountServices},
    {"ACCOUNTSERVICE_UPDATESTATUSFLAG", markServiceRead},
    {"SERVICESTRANSACTION_INSERT", applyForService},
    {"CLIENT_GREY_MKT_LISTBYCLIENTCODE", noRows},
    {"USERRESTRICTEDEXCHANGE_LISTBYACCOUNT", noRows},
    {"NORLASERVICE_GETNORLAEASYTOKEN", selfServiceToken},
};

}  // namespace

std::span<const RequestRow> accountRequests() { return kAccountRows; }
