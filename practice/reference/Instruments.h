// Everything that can be traded: the instruments of `data/instruments.tsv`, and the option contracts on some of them.
#pragma once

#include <QDate>
#include <QString>

#include <deque>
#include <map>

#include "core/XmlElement.h"
#include "practice/prices/Quote.h"
#include "practice/reference/TickTable.h"

struct Instrument {
  QString exchange;
  QString symbol;
  QString type;          // "EQTY", "ETF", "CBBC" …
  QString securityType;  // "CS", "OPT"
  QString currency;
  QString spreadCode;
  QString name;  // in English, then in Traditional and Simplified Chinese
  QString shortName;
  QString name1;
  QString name2;
  double lotSize = 1;
  Price close = 0;  // of the day before
  double faceValue = 0;
  bool isStampDutyDue = false;
  bool isGrey = false;  // not listed yet
  bool isOtc = false;
  bool isFractional = false;
  bool isSuspended = false;
  bool hasVolatilityControl = false;
  bool hasClosingAuction = false;
  QDate listingDate;

  struct Option {
    QString underlying;
    QString underlyingName;
    QDate maturity;
    bool isCall = true;
    Price strike = 0;
  };
  Option option;
  bool isAmerican() const { return exchange == u"USEX"; }
  bool isMainland() const { return exchange == u"SSE" || exchange == u"SZSE"; }
  bool isOption() const { return securityType == u"OPT"; }

  // Set when the instruments are made.
  const TickTable* ticks = nullptr;

  Quote quote;

  // Writes the attributes in which an instrument goes out.
  void describe(XmlElement& element) const;
};

class Instruments {
 public:
  // `listingDate`: the listing of the grey market's shares, except those with the flag T, which are listed today.
  // Options expire after it.
  Instruments(QDate today, QDate listingDate);

  // Null when there is no such instrument.
  Instrument* find(const QString& exchange, const QString& symbol);
  std::deque<Instrument>& all() { return all_; }

  void add(Instrument instrument);

 private:
  std::deque<Instrument> all_;  // addresses stay
  std::map<std::pair<QString, QString>, Instrument*> byCode_;
};
