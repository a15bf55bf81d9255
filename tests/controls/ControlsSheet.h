// One picture of all controls in their states, for eyes: what stands in a row is one control, at rest, with the focus,
// refused by a check, read-only and disabled.
#pragma once

#include <QImage>

#include "look/Look.h"

// `zoom` 0 to 2 for S, M and L; `scale` is that of the screen, 1.5 for 150 %. Needs the program's style.
QImage controlsSheet(look::Language language, int zoom = 0, qreal scale = 1);
// Lists, pages, charts and open lists to choose from.
QImage largeControlsSheet(look::Language language, int zoom = 0, qreal scale = 1);
