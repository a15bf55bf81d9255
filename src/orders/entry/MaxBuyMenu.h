// How much of what can be bought a pad's "Max B" asks for.
#pragma once

#include <QPoint>
#include <QString>

QString maxBuyCaption(double ratio);
// The current one when the menu is dismissed.
double chooseMaxBuyRatio(const QPoint& at, double current);
