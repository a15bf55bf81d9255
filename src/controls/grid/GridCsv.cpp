#include "controls/grid/GridCsv.h"

namespace {

QString joinedFields(const std::vector<GridColumn>& columns, const std::function<QString(const GridColumn&)>& field) {
  QStringList fields;
  for (const GridColumn& column : columns) fields << field(column).remove(u',').remove(u'\r').replace(u'\n', u' ');
  return fields.join(u',');
}

}  // namespace

QString csvHeads(const std::vector<GridColumn>& columns) {
  return joinedFields(columns, [](const GridColumn& column) { return column.title.text(); });
}

QString csvLine(const std::vector<GridColumn>& columns, const void* record) {
  return joinedFields(columns, [record](const GridColumn& column) {
    return column.csv ? column.csv(record) : column.text ? column.text(record) : QString();
  });
}

CsvTable CsvTable::ofLines(const QStringList& lines) {
  const QStringList rows = lines.mid(1);
  return {lines.value(0), size_t(rows.size()), [rows](size_t i) { return rows[qsizetype(i)]; }};
}
