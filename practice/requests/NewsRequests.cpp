// Notices, advertisements and hot picks, and who has seen them.
#include "practice/PracticeMarket.h"
#include "practice/reference/DataTable.h"
#include "practice/requests/SeenNews.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"

using namespace Qt::StringLiterals;

namespace {

struct News {
  const char* listUnseen;
  const char* listAll;
  const char* markSeen;
  const char* table;
  const char* id;
};
constexpr News kNews[] = {
    {"NOTICEDETAIL_LISTBYUNVIEWED", "NOTICEDETAIL_LISTBYEFFECTIVE", "NOTICEVIEWED_INSERT", "notices", "NoticeID"},
    {"ADVERTISEMENTDETAIL_LISTBYUNVIEWED", "ADVERTISEMENTDETAIL_LISTBYEFFECTIVE", "ADVERTISEMENTVIEWED_INSERT",
     "advertisements", "AdsID"},
    {"HOTPICKS_LISTBYVIEWED", nullptr, "HOTPICKSVIEWED_INSERT", "hot-picks", "HotPickID"},
};

const News& newsOf(const Request& request) {
  const QString name = request.name();
  for (const News& news : kNews) {
    for (const char* one : {news.listUnseen, news.listAll, news.markSeen}) {
      if (one && name == QLatin1StringView(one)) return news;
    }
  }
  Q_UNREACHABLE();
}

// The setting of the account with the items that were seen, under a name that clients don't request.
QString seenKey(const News& news) { return u"SEEN_"_s + QLatin1StringView(news.id); }

QStringList seenBy(Request& request, const QString& account, const News& news) {
  return request.market.settings.of(account)[seenKey(news)].split(u',', Qt::SkipEmptyParts);
}

XmlElement describe(XmlElement element, const DataRow& row, bool isSeen, const QDateTime& now) {
  for (qsizetype i = 0; i < row.columns().size(); ++i) {
    element.attr(row.columns()[i].toLatin1().constData(), row.cells()[i]);
  }
  return element.attr("DetailB64", QString::fromLatin1(row.text("Detail").toUtf8().toBase64()))
      .attr("IsViewed", isSeen ? "Y" : "N")
      .attr("Date", Calendar::text(now))
      .attr("EffectiveFrom", Calendar::text(now.addDays(-1)))
      .attr("EffectiveTo", Calendar::text(now.addDays(30)));
}

QString listNews(Request& request) {
  if (request.session.accounts().empty()) return request.refused("50101");
  const News& news = newsOf(request);
  const QStringList seen = seenBy(request, request.session.accounts().front()->id, news);
  const bool isUnseenOnly = request.name().endsWith(u"UNVIEWED");
  QStringList rows;
  for (const DataRow& row : DataTable::get(news.table).rows()) {
    const bool isSeen = seen.contains(row.text(news.id));
    if (isUnseenOnly && (isSeen || !request.market.hasUnseenNews)) continue;
    rows.append(describe(XmlElement("ROW"), row, isSeen, request.market.calendar.now()).text());
  }
  return request.rows(rows);
}

QString markSeen(Request& request) {
  const News& news = newsOf(request);
  const QString account = request.text("AccountID");
  if (!request.session.owns(account)) return request.refused("50101");
  const QString id = request.text(news.id);
  QStringList seen = seenBy(request, account, news);
  if (!seen.contains(id)) {
    request.market.settings.of(account)[seenKey(news)] = (seen << id).join(u',');
    request.market.changed();
  }
  const DataRow* row = DataTable::get(news.table).find(news.id, id);
  if (row && news.id == "HotPickID"_L1) {
    request.market.trading.pushToAccount(
        account, describe(TradingServer::push("PUSH_HOTPICK_CHECKED"), *row, true, request.market.calendar.now()));
  }
  return request.answer().text();
}

constexpr RequestRow kNewsRows[] = {
    {"NOTICEDETAIL_LISTBYUNVIEWED", listNews},
    {"NOTICEDETAIL_LISTBYEFFECTIVE", listNews},
    {"NOTICEVIEWED_INSERT", markSeen},
    {"ADVERTISEMENTDETAIL_LISTBYUNVIEWED", listNews},
    {"ADVERTISEMENTDETAIL_LISTBYEFFECTIVE", listNews},
    {"ADVERTISEMENTVIEWED_INSERT", markSeen},
    {"HOTPICKS_LISTBYVIEWED", listNews},
    {"HOTPICKSVIEWED_INSERT", markSeen},
};

}  // namespace

void markOpeningNewsAsSeen(PracticeMarket& market, const QString& accountId) {
  for (const News& news : kNews) {
    if (!news.listAll) continue;  // hot picks only blink, and can't be listed again
    QStringList all;
    for (const DataRow& row : DataTable::get(news.table).rows()) all << row.text(news.id);
    all.removeDuplicates();
    market.settings.of(accountId)[seenKey(news)] = all.join(u',');
  }
  market.changed();
}

std::span<const RequestRow> newsRequests() { return kNewsRows; }
