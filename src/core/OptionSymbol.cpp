#include "core/OptionSymbol.h"

#include "core/Format.h"
#include "core/Numbers.h"

QString BuildOptionSymbolCode(const QString& underlying, const QString& expiry, const QString& callOrPut,
                              const QString& strike) {
  QString code = underlying.left(5);
  if (code == u"BRK.B") code = QStringLiteral("BRKB");
  code += expiry.mid(3, 1);
  static const QString months = QStringLiteral("01 02 03 04 05 06 07 08 09 10 11 12");
  const QString month = expiry.mid(4, 2);
  const qsizetype at = month.size() == 2 ? months.indexOf(month) : -1;
  if (at >= 0) code += QChar((callOrPut == u"C" ? u'A' : u'M') + int(at / 3));
  code += expiry.mid(6, 2);
  const double cents = TruncateToDecimals(leadingDouble(strike), 2) * 100;
  return code + fixedText(cents, 0).rightJustified(6, u'0');
}
