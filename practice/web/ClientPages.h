// The pages that depend on the client: the one on which a voucher is paid, and the self-service site.
#pragma once

#include <QMap>
#include <QString>

class PracticeMarket;
class QUrlQuery;

struct ClientPage {
  QString name;                   // of a row of `data/pages.tsv`
  QMap<QString, QString> blanks;  // "{amount}" in its text, and what stands there
};

// All other pages are returned by their own name, without blanks.
ClientPage clientPage(PracticeMarket& market, const QString& name, const QUrlQuery& query);
