// The web pages to which the client leads: those of `data/pages.tsv`, the quote providers' and the vendor's.
#pragma once

#include <QByteArray>
#include <QUrl>

class PracticeMarket;

// "/page/termsOfUse?lang=tw", "/quote/global" … Null when there is no such page.
// A page whose address names no language is in the browser's, such as "zh-HK".
QByteArray webPage(PracticeMarket& market, const QUrl& address, const QString& browserLanguage);
