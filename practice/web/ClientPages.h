// The pages that know who reads them: the one on which a voucher is paid, and the self-service site.
#pragma once

#include <QMap>
#include <QString>

class PracticeMarket;
class QUrlQuery;

struct ClientPage {
  QString name;                   // of a row of `data/pages.tsv`
  QMap<QString, QString> blanks;  // "{amount}" in its text, and what stands there
};

// Any other page is itself, without blanks.
ClientPage clientPage(PracticeMarket& market, const QString& name, const QUrlQuery& query);
