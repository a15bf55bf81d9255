// What the list of Shanghai and Shenzhen and its tiles share: a limit on the stocks that they show together.
#pragma once

#include <QString>

#include "shell/app/Feature.h"

class CChildFrame;

class CMultiQuoteController : public Feature {
 public:
  static inline const QString feedSource = QStringLiteral("OMDCC");

  bool hasRoom() const;
  // The same, but tells the user when there is no room.
  bool askForRoom() const;
  void setListedRows(int rows) { listedRows_ = rows; }

  // Opens a tile for the stock, or an empty one for an empty symbol. Null when there is no room.
  CChildFrame* OpenQuoteSSE(const QString& symbol);

 private:
  int listedRows_ = 0;
};

// Six figures, as the trading server has them: the feed's "2" is "000002".
QString connectSymbol(const QString& code);
// The exchange, before the feed reports it: Shanghai's codes begin with 5 or more.
QString connectExchange(const QString& symbol);
