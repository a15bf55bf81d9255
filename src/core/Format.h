// Numbers and times as texts, and back. One rounding rule for the whole program, whatever the user's language: a
// number's seventeen significant digits are rounded half up, so that 0.125 shows as 0.13 and 2.5 as 3.
#pragma once

#include <QByteArray>
#include <QDate>
#include <QString>

// Numbers. The value comes first, everywhere; the deleted twins catch arguments that were swapped.

// Plain digits with exactly this many decimals (0 to 20): what requests carry.
QString fixedText(double value, int decimals);

// As shown: 0 to 8 decimals, 3 for any other count; "," between thousands from 1000 up when asked.
QString FormatNumber(double value, int decimals, bool thousands);
QString FormatNumber(double value, double decimals, bool thousands) = delete;

// Money, as shown: 1,234.50.
inline QString FormatAmount(double value) { return FormatNumber(value, 2, true); }

// The shortest form: no decimals that say nothing, at most eight, "," between thousands.
QString FormatNumberTrimmed(double value);

// Where there is no room for more: 1234, 12.3K, 1.2M.
QString FormatVolumeShort(qint64 value);

QString InsertThousandsSeparators(const QString& number);

// Half away from zero, at 0 to 9 decimals.
double RoundToDecimals(double value, int decimals);
double RoundToDecimals(double value, double decimals) = delete;

// Towards zero; -2 cuts to whole hundreds. Works on the number as it reads, so that 4.35 stays 4.35.
double TruncateToDecimals(double value, int decimals);
double TruncateToDecimals(double value, double decimals) = delete;

// In ten-thousandths.
qint64 PriceToScaledInt(double price);

// Times: seconds since 1970-01-01 UTC, read and shown as Hong Kong's, wherever this computer is. 0 is "no time".
using TimeValue = qint64;

// From YYYYMMDDhhmmss and YYYYMMDD; what follows is ignored. 0 when the text is no date.
TimeValue ParseDateTime(QStringView text);
TimeValue ParseDateTime(QByteArrayView text);
TimeValue ParseDate(QStringView text);
TimeValue ParseDate(QByteArrayView text);

// Empty for no time, as for every time up to the end of 1980.
QString FormatDateTime(TimeValue time);     // 2024/03/02 09:05:03
QString FormatDate(TimeValue time);         // 2024/03/02
QString FormatTime(TimeValue time);         // 09:05:03
QString FormatTimeCompact(TimeValue time);  // 090503
QDate DateOf(TimeValue time);               // invalid for no time

// Bytes as lower-case hexadecimal digits, and back from either case. Anything else gives no bytes.
QString BytesToHex(QByteArrayView bytes);
QByteArray HexToBytes(QStringView text);

// A window's place as settings keep it: "top,left,bottom,right". Sides that the text lacks stay as they are.
struct RectEdges {
  int left = 0;
  int top = 0;
  int right = 0;
  int bottom = 0;
  friend bool operator==(const RectEdges&, const RectEdges&) = default;
};
void ParseRectText(QStringView text, RectEdges& edges);
