// Pictures of the controls, for eyes. `zoom` 0 to 2 stands for S, M and L; they are as fine as the screen is.
#pragma once

#include <QImage>

#include "look/Look.h"

// What stands in a row is one control in all its states.
QImage controlsSheet(look::Language language, int zoom);
// Lists to read, pages, charts and open lists to choose from.
QImage largeControlsSheet(look::Language language, int zoom);
// An order book with the focus, and holdings without it.
QImage gridsSheet(look::Language language, int zoom);
