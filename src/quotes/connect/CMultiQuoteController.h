// What the list of Shanghai and Shenzhen and its tiles share: a limit on the stocks that they show together.
#pragma once

#include <QString>

#include "shell/app/Feature.h"

class CChildFrame;

class CMultiQuoteController : public Feature {
 public:
  static inline const QString feedSource = QStringLiteral("OMDCC");

  bool hasRoom() const;
  // The same, but the user is told when there is none.
  bool askForRoom() const;
  void setListedRows(int rows) { listedRows_ = rows; }

  // A tile for this stock, or for none yet. Null when there is no room for it.
  CChildFrame* OpenQuoteSSE(const QString& symbol);

 private:
  int listedRows_ = 0;
};

// Six figures, as the trading server has them: the feed's "2" is "000002".
QString connectSymbol(const QString& code);
// Where it is traded, before the feed tells: codes of Shanghai begin with 5 or more.
QString connectExchange(const QString& symbol);
