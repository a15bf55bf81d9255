// Streaming quotes of the US markets: who has them, and until when.
#include "practice/PracticeMarket.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"

using namespace Qt::StringLiterals;

namespace {

Account* globalAccount(Request& request) { return request.session.accountOfZone(u"ZoneB"_s); }

QDate lastDayOfMonth(QDate date) { return {date.year(), date.month(), date.daysInMonth()}; }

void describePlan(XmlElement& element, Request& request, const Account& account) {
  const QuotePlan& plan = account.quotes;
  const bool isOfFirstDay = plan.isActive && plan.expiry.isEmpty();  // it runs from month to month
  element.attr("ClientCode", account.clientCode)
      .attr("Type", "0")
      .attr("Status", plan.isActive ? "1" : "0")
      .attr("FreeCount", plan.freeMonths)
      .attr("QuoteCount", plan.earnedMonths)
      .attr("NonPIExpiryDate",
            isOfFirstDay ? Calendar::text(lastDayOfMonth(request.market.calendar.tradeDate())) : plan.expiry)
      .attr("PIExpiryDate", "")
      .attr("LastUpdateTime", request.market.calendar.nowText());
}

QString quotePlan(Request& request) {
  const Account* account = globalAccount(request);
  if (!account) return request.refused("50101");
  XmlElement answer = request.answer();
  describePlan(answer, request, *account);
  return answer.text();
}

QString quoteRenewal(Request& request) {
  const Account* account = globalAccount(request);
  if (!account) return request.refused("50101");
  return request.answer()
      .attr("USQuoteDelay", account->quotes.isActive ? "N" : "Y")
      .attr("USQuoteRenewal", account->quotes.isRenewalDue ? "Y" : "N")
      .text();
}

QString activateQuotes(Request& request) {
  Account* account = globalAccount(request);
  if (!account) return request.refused("50101");
  QuotePlan& plan = account->quotes;
  const QString name = request.name();
  int& months = name == u"CLIENTRTQ_USE_FREE" ? plan.freeMonths : plan.earnedMonths;
  const bool isRenewal = name == u"CLIENTRTQ_RENEW";
  if (!isRenewal && months <= 0) return request.refused("50008");
  const QDate expiry = lastDayOfMonth(request.market.calendar.tradeDate().addMonths(isRenewal ? 11 : months - 1));
  if (!isRenewal) months = 0;
  plan.isActive = true;
  plan.isRenewalDue = false;
  plan.expiry = Calendar::text(expiry);
  XmlElement push = TradingServer::push("PUSH_MSR_CLIENTRTQ");
  describePlan(push, request, *account);
  request.market.trading.pushToAccount(account->id, push);
  request.market.changed();
  return request.answer().text();
}

QString lastQuoteDate(Request& request) {
  return request.answer().attr("LastDate", Calendar::text(lastDayOfMonth(request.market.calendar.tradeDate()))).text();
}

constexpr RequestRow kUsQuoteRows[] = {
    {"CLIENTRTQ_LISTSINGLE", quotePlan},     {"CLIENTRTQ_GET_RENEWAL", quoteRenewal},
    {"CLIENTRTQ_RENEW", activateQuotes},     {"CLIENTRTQ_USE_FREE", activateQuotes},
    {"CLIENTRTQ_USE_QUOTE", activateQuotes}, {"E_US_QUOTE_LAST_DATE", lastQuoteDate},
};

}  // namespace

std::span<const RequestRow> usQuoteRequests() { return kUsQuoteRows; }
