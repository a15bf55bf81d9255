// Whose quote page a client sees, and how they are logged on to it. Nothing here knows a window.
#pragma once

#include <QString>
#include <QUrl>

#include <functional>

#include "web/WebEngine.h"

class CAccountQuote;

struct QuoteProvider {
  enum Kind { AAStocks = 1, MegaHub, ETNet, Delayed };

  Kind kind = Delayed;
  QString company;  // the provider's name for the brokerage
  QString userId, pin;
  QString address;  // that of the delayed page has "%s" for the language
  QString digestKey;

  // Languages are the program's: 0 English, 1 Traditional, 2 Simplified Chinese.
  QUrl pageAddress(int language) const;
  // For all providers except ETNet.
  WebRequest logonRequest(int language) const;
  // The page that runs ETNet's script: ETNet has no page of its own.
  QString etNetPage(int language) const;
  bool isItsHost(const QUrl& page) const;
};

// The delayed page, unless the subscription holds today and names a provider that is known. `setting` reads the
// server's settings.
QuoteProvider SelectQuoteProvider(const CAccountQuote* subscription,
                                  const std::function<QString(const QString& name)>& setting);
