// The icons of order statuses, which the model knows by resource numbers: see `kOrderStatusIcons`.
#pragma once

#include <optional>

#include "look/Look.h"

std::optional<look::Icon> resourceShape(int id);
