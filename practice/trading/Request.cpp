#include "practice/trading/Request.h"

#include <QHash>

#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"

using namespace Qt::StringLiterals;

Account* Request::account() const { return session.account(text("AccountID"), text("AccountType")); }

QString Request::rows(const QStringList& rows) const {
  return u"<ANSWERS API=\""_s + name() + u"\">"_s + rows.join(QString()) + u"</ANSWERS>"_s;
}

QString Request::refused(const char* errNo, const QString& description) const {
  return u"<ERRORS API=\""_s + name() + u"\">"_s +
         XmlElement("ROW").attr("ErrNo", errNo).attr("ErrDesc", description).text() + u"</ERRORS>"_s;
}

const RequestRow* findRequest(const QString& name) {
  static const QHash<QString, const RequestRow*> all = [] {
    QHash<QString, const RequestRow*> found;
    for (const std::span<const RequestRow> table : requestTables()) {
      for (const RequestRow& row : table) found.insert(QLatin1StringView(row.name), &row);
    }
    return found;
  }();
  return all.value(name);
}
