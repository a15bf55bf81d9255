// The quote providers: one page of live prices (`data/quote-page.html`) behind each one's way of logging on.
#pragma once

#include <QByteArray>
#include <QUrlQuery>

class PracticeMarket;

// The PIN of all subscribers.
inline constexpr char kQuotePin[] = "practice";

// `name` is what follows "/quote/". Null when there is no such page.
QByteArray quotePage(PracticeMarket& market, const QString& name, const QUrlQuery& query,
                     const QString& browserLanguage);
