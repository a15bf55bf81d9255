// The program's icons and pictures by their resource numbers. Each is painted, so it is sharp at every size.
//
//   frame.setWindowIcon(resourceIcon(357));
//   label.setPixmap(resourceIcon(466).pixmap(resourceSize(466), label.devicePixelRatio()));
#pragma once

#include <QIcon>
#include <QPixmap>
#include <optional>

#include "look/Look.h"

// Null, with a warning in the log, for a number that has none.
QIcon resourceIcon(int id);

// For what paints icons itself, such as the cells of a list. Nothing for pictures.
std::optional<look::Icon> resourceShape(int id);

// What it measures at 100 %.
QSize resourceSize(int id);

// False when there is no such picture.
bool LoadPngResource(unsigned id, QPixmap& picture);
