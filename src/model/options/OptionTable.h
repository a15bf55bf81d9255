// Which setting keeps which option, and how it is written.
#pragma once

#include <span>

#include "model/options/OptionValues.h"

struct OptionRow {
  const char* setting;
  void (*read)(const QString& value, OptionValues& values);
  QString (*write)(const OptionValues& values);
};

// In the order in which a save sends them.
std::span<const OptionRow> optionTable();

// The value of HV_OPT_STATUSFLAG.
QString BuildStatusFlagText(const OptionValues& values);
