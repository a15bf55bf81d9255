// One order as a trader means it, beside what the market is asked for.
#pragma once

#include <cmath>
#include <map>

#include "core/XmlNode.h"
#include "model/requests/OrderSide.h"

struct Wish {
  QString exchange, code;
  char side = 'B';
  double quantity = 0;
  double price = 0;
  QString type;                           // a limit order, when it is empty
  std::map<QByteArray, QString> more;     // what else the request has to say; of all other terms, it says nothing
  bool takesAll = false;                  // there is, in place of the quantity
  std::chrono::milliseconds bestSince{};  // any best price from then on, in place of the price

  OrderSide orderSide() const { return side == 'B' ? BuySide : SellSide; }

  QString text() const {
    QString text = QStringLiteral("%1 %2 %3 at %4 %5").arg(QChar(side)).arg(quantity).arg(code).arg(price).arg(type);
    for (const auto& [name, value] : more) text += QStringLiteral(", %1 %2").arg(QLatin1String(name), value);
    return text;
  }

  bool isMetBy(const XmlNode& order) const {
    const double ordered = order.attr("Qty").toDouble();
    return order.attr("Symbol") == code && order.attr("Exchange") == exchange && order.attr("BuySell") == QChar(side) &&
           hasType(order.attr("OrderType")) && (takesAll ? ordered > kMoreThanTyped : ordered == quantity) &&
           (bestSince.count() > 0 || std::abs(order.attr("Price").toDouble() - price) < 1e-6) && hasTerms(order);
  }

 private:
  static constexpr double kMoreThanTyped = 1e5;

  bool hasType(const QString& ordered) const {
    const bool isLimit = ordered == u"LL" || ordered == u"EL" || ordered == u"PL";
    return type.isEmpty() ? isLimit : ordered == type;
  }
  static bool isNothing(const QString& text) {
    return text.isEmpty() || text == u"N" || (text.toDouble() == 0 && text.contains(u'0'));
  }
  bool hasTerms(const XmlNode& order) const {
    for (const char* name :
         {"TriggerPx", "TriggerCondition", "IsHeld", "AON", "GMBrk", "OCOPx", "OCOTrigPx", "BuySpread", "SellSpread",
          "Loop", "MaxLoop", "CashOrderQty", "InstructionPre", "TriggerSymbol"}) {
      const QString ordered = order.attr(name);
      const auto meant = more.find(name);
      if (meant == more.end() ? !isNothing(ordered)
                              : ordered != meant->second && ordered.toDouble() != meant->second.toDouble())
        return false;
    }
    return true;
  }
};
