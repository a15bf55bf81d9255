// Coming days on which an exchange is closed or closes at noon, and who wants to hear no more of them today.
#include <algorithm>

#include "practice/PracticeMarket.h"
#include "practice/reference/DataTable.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kDaysAhead = 7;

// A setting of the account, under a name that clients don't request.
const QString kSkippedOn = u"SEEN_Calendar"_s;

QString listDays(Request& request) {
  PracticeMarket& market = request.market;
  const QDate today = market.calendar.tradeDate();
  const auto& accounts = request.session.accounts();
  const bool isTold = market.tellsOfHolidays && std::none_of(accounts.begin(), accounts.end(), [&](Account* account) {
                        return market.settings.of(account->id)[kSkippedOn] == Calendar::text(today);
                      });
  QStringList rows;
  for (const DataRow& exchange : DataTable::get("exchanges").rows()) {
    if (!exchange.is("IsActive", "Y"_L1)) continue;
    const QString name = exchange.text("Exchange");
    // Not today, since this market trades on holidays, too.
    for (QDate date = today.addDays(1); date <= today.addDays(kDaysAhead); date = date.addDays(1)) {
      const Calendar::Day day = Calendar::day(name, date);
      // Weekends are not listed.
      if (day == Calendar::Day::Usual || date.dayOfWeek() > 5) continue;
      rows.append(XmlElement("ROW")
                      .attr("Exchange", name)
                      .attr("Date", Calendar::text(date.startOfDay()))
                      .attr("IsTradeDate", day == Calendar::Day::Closed ? "N" : "Y")
                      .attr("IsHalfDay", day == Calendar::Day::Half ? "Y" : "N")
                      .attr("NeedNotifiy", isTold ? "Y" : "N")
                      .text());
    }
  }
  return request.rows(rows);
}

QString skipToday(Request& request) {
  const QString account = request.text("AccountID");
  if (!request.session.owns(account)) return request.refused("50101");
  request.market.settings.of(account)[kSkippedOn] = Calendar::text(request.market.calendar.tradeDate());
  request.market.changed();
  return request.answer().text();
}

constexpr RequestRow kCalendarRows[] = {
    {"EXCHANGE_CALENDARSTATUS_LIST", listDays},
    {"ACCOUNTSETTINGS_CALENDAR_SKIPNOTIFY", skipToday},
};

}  // namespace

std::span<const RequestRow> calendarRequests() { return kCalendarRows; }
