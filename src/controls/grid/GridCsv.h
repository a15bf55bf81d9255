// The rows of a list as lines for a spreadsheet. Commas part the fields; commas and line breaks inside a field are left
// out.
#pragma once

#include <QStringList>

#include "controls/grid/ColumnSpec.h"

QString csvHeads(const std::vector<GridColumn>& columns);
QString csvLine(const std::vector<GridColumn>& columns, const void* record);

// The heads of a list, and a function that makes its lines.
struct CsvTable {
  QString heads;
  size_t count = 0;
  std::function<QString(size_t)> line;

  // The first line has the heads.
  static CsvTable ofLines(const QStringList& lines);
};
