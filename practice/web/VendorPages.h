// The market-data vendor's lists of indices and of the most active stocks: XML in Big5.
#pragma once

#include <QByteArray>
#include <QUrlQuery>

class PracticeMarket;

// `path` is what follows "/vendor/". Null when there is no such list.
QByteArray vendorPage(PracticeMarket& market, const QString& path, const QUrlQuery& query);
