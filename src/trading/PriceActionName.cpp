#include "trading/PriceActionName.h"

#include <QRegularExpression>

std::optional<PriceAction> ParsePriceAction(const QString& action) {
  // The side, then a depth of the market or one or two ticks better than the best price.
  static const QRegularExpression byDepth(QStringLiteral("^(B|SH?)(BEST|2ND|3RD|4TH|5TH)(BID|ASK)(SEND)?$"));
  static const QRegularExpression byTicks(QStringLiteral("^(B|S)BEST(BIDP|ASKM)([12])(SEND)?$"));
  static const QStringList depths = {"BEST", "2ND", "3RD", "4TH", "5TH"};

  PriceAction price;
  if (const auto name = byDepth.match(action); name.hasMatch()) {
    price.depth = int(depths.indexOf(name.captured(2)));
    price.isBid = name.captured(3) == u"BID";
    price.sends = !name.captured(4).isEmpty();
  } else if (const auto better = byTicks.match(action); better.hasMatch()) {
    price.depth = -better.captured(3).toInt();
    price.isBid = better.captured(2) == u"BIDP";
    price.sends = !better.captured(4).isEmpty();
  } else {
    return std::nullopt;
  }
  price.side = action.startsWith(u'B') ? BuySide : SellSide;
  return price;
}
