// The rows of a list as lines for a spreadsheet. Fields are joined by commas; they lose their own, and their line
// breaks.
#pragma once

#include <QStringList>

#include "controls/grid/ColumnSpec.h"

QString csvHeads(const std::vector<GridColumn>& columns);
QString csvLine(const std::vector<GridColumn>& columns, const void* record);

// A list whose lines are made when they are asked for.
struct CsvTable {
  QString heads;
  size_t count = 0;
  std::function<QString(size_t)> line;

  // The first line has the heads.
  static CsvTable ofLines(const QStringList& lines);
};
