// Reads the number that a text begins with, as servers' attributes and saved settings need it: blanks before it are
// skipped, whatever follows it is ignored, and an integer that is too big becomes the biggest there is. A text without
// a number is 0. The user's language plays no part.
//
//   leadingInt(u"12abc") == 12     leadingInt("99999999999") == INT_MAX     leadingDouble(" 1.5E2x") == 150
#pragma once

#include <QByteArrayView>
#include <QStringView>

int leadingInt(QStringView text);
int leadingInt(QByteArrayView text);
qint64 leadingInt64(QStringView text);
qint64 leadingInt64(QByteArrayView text);
// Always finite: texts such as "inf", "nan" and "1e400" are no numbers.
double leadingDouble(QStringView text);
double leadingDouble(QByteArrayView text);
