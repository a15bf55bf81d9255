// The web pages to which the client leads: those of `data/pages.tsv`, and a list of live quotes.
#pragma once

#include <QByteArray>
#include <QUrl>

class PracticeMarket;

// "/page/termsOfUse?lang=tw", "/quote/full" … Null when there is no such page.
QByteArray webPage(PracticeMarket& market, const QUrl& address);
