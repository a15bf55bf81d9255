// What an eye would find wrong with the shape of a window: words and figures that are cut, and controls that lie on
// each other. An empty list means that all is well.
#pragma once

#include <QStringList>

class QWidget;

QStringList shapeFaults(const QWidget& window);
