// The Chinese code pages in which some outside services still write.
#pragma once

#include <QByteArray>
#include <QString>

QString Big5ToWide(QByteArrayView big5);
QString GbkToWide(QByteArrayView gbk);
QByteArray WideToBig5(const QString& text);
QByteArray WideToGbk(const QString& text);
// Traditional characters become their simplified forms.
QByteArray Big5ToSimplifiedGbk(QByteArrayView big5);
