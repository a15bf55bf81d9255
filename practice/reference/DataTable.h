// One table of the market's data: a text file in `practice/data/`, built into the program. The first line names the
// columns, and columns are named after the attributes in which the table goes out.
#pragma once

#include <QHash>
#include <QString>
#include <QStringList>

#include <vector>

class DataRow {
 public:
  DataRow(const QStringList& columns, QStringList cells) : columns_(&columns), cells_(std::move(cells)) {}

  // Empty when there is no such column.
  QString text(QLatin1StringView column) const;
  QString text(const char* column) const { return text(QLatin1StringView(column)); }
  double number(const char* column) const { return text(column).toDouble(); }
  bool is(const char* column, QLatin1StringView value) const { return text(column) == value; }

  const QStringList& columns() const { return *columns_; }
  const QStringList& cells() const { return cells_; }

 private:
  const QStringList* columns_;
  QStringList cells_;
};

class DataTable {
 public:
  // Read once; ends the program when the table is missing or a row has too many or too few cells.
  static const DataTable& get(const char* name);

  const std::vector<DataRow>& rows() const { return rows_; }
  const QStringList& columns() const { return columns_; }
  // The first row with this value in this column, or null.
  const DataRow* find(const char* column, const QString& value) const;

 private:
  explicit DataTable(const char* name);
  DataTable(const DataTable&) = delete;

  QStringList columns_;
  std::vector<DataRow> rows_;
};
