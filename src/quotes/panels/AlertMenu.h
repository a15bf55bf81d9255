// The menu on a price of a quote window, which leads to a price alert.
#pragma once

#include <QString>

class QPoint;
class QWidget;

// Opens no menu without a price. `isBaseOfChange`: the alert watches the change from that price, not the price itself.
void offerPriceAlert(QWidget& window, const QPoint& onScreen, const QString& code, double price, bool isBaseOfChange);
