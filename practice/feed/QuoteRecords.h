// What the feeds send of an instrument, made from its present state.
#pragma once

#include <QByteArray>
#include <QStringList>

#include "practice/reference/Instruments.h"

// The sources that have this instrument: "OMDC" for listed shares of Hong Kong, "NLS" for those of the US …
QStringList feedSources(const Instrument& instrument);
// Its code on the feed: without leading zeros.
QString feedCode(const Instrument& instrument);
// Null when this source has no such code.
const Instrument* findByFeedCode(Instruments& instruments, const QString& source, const QString& code);

// What stays the same for a day. For a US share, only its code.
QByteArray stockRecord(const Instrument& instrument, char source);
QByteArray quoteRecord(const Instrument& instrument, char source, quint64 sequence);
// `quote` is an older one for clients without live quotes.
QByteArray usQuoteRecord(const Instrument& instrument, const Quote& quote, bool isDelayed);
// The prices of whole lots, for clients that have opened the stock's odd lots.
QByteArray boardPricesRecord(const Instrument& instrument, char source);
