// What the confirmation tells of an order, line by line.
#pragma once

#include <QList>
#include <QString>

#include "model/requests/OrderRequestRecord.h"

class CSymbol;

struct ConfirmLine {
  QString name, value, amount;
  bool isBold = false;
  // When a screen reader reads the line out with the button, after side, code and quantity: price and conditions first.
  enum Spoken { Never, First, Later } spoken = isBold ? Later : Never;
  bool isUnusual = false;  // shown in red
};

// For every kind of order: plain, of the grey market, automated, OCO (one cancels the other), or by amount.
// `whyUnusual`: a sentence about a price that is far from the market's (OrderTicket), else empty.
using OrderLines = QList<ConfirmLine> (*)(const OrderRequestRecord& order, const CSymbol& symbol,
                                          const QString& whyUnusual);
QList<ConfirmLine> hongKongOrderLines(const OrderRequestRecord& order, const CSymbol& symbol,
                                      const QString& whyUnusual);
QList<ConfirmLine> globalOrderLines(const OrderRequestRecord& order, const CSymbol& symbol, const QString& whyUnusual);

QList<ConfirmLine> feeLines(const OrderRequestRecord& order, const CSymbol& symbol);
