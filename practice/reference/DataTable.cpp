#include "practice/reference/DataTable.h"

#include <QFile>

#include <memory>
#include <mutex>

using namespace Qt::StringLiterals;

QString DataRow::text(QLatin1StringView column) const {
  const qsizetype at = columns_->indexOf(column);
  return at < 0 ? QString() : cells_[at];
}

const DataTable& DataTable::get(const char* name) {
  static std::mutex lock;
  static QHash<QString, std::shared_ptr<const DataTable>> tables;
  const std::lock_guard guard(lock);
  auto& table = tables[QLatin1StringView(name)];
  if (!table) table.reset(new DataTable(name));
  return *table;
}

DataTable::DataTable(const char* name) {
  QFile file(u":/practice/data/%1.tsv"_s.arg(QLatin1StringView(name)));
  if (!file.open(QIODevice::ReadOnly)) qFatal("There is no table %s", qPrintable(file.fileName()));
  const QStringList lines = QString::fromUtf8(file.readAll()).split(u'\n', Qt::SkipEmptyParts);
  columns_ = lines.value(0).split(u'\t');
  for (qsizetype i = 1; i < lines.size(); ++i) {
    QStringList cells = lines[i].split(u'\t');
    if (cells.size() != columns_.size()) {
      qFatal("Line %lld of %s has %lld cells, not %lld", i + 1, qPrintable(file.fileName()), cells.size(),
             columns_.size());
    }
    rows_.emplace_back(columns_, std::move(cells));
  }
}

const DataRow* DataTable::find(const char* column, const QString& value) const {
  const qsizetype at = columns_.indexOf(QLatin1StringView(column));
  for (const DataRow& row : rows_) {
    if (row.cells()[at] == value) return &row;
  }
  return nullptr;
}
