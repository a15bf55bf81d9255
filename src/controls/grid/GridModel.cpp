#include "controls/grid/GridModel.h"

#include <algorithm>

#include "model/Meanings.h"
#include "model/ModelHost.h"

namespace {

// Sorts the records by their keys. Each key is worked out once.
template <class Key, class Less>
std::vector<void*> inOrder(const std::vector<void*>& records, bool ascending, const Key& keyOf, const Less& less) {
  using Value = std::decay_t<decltype(keyOf(records[0]))>;
  std::vector<std::pair<Value, void*>> keyed;
  keyed.reserve(records.size());
  for (void* record : records) keyed.emplace_back(keyOf(record), record);
  std::stable_sort(keyed.begin(), keyed.end(), [&](const auto& a, const auto& b) {
    return ascending ? less(a.first, b.first) : less(b.first, a.first);
  });
  std::vector<void*> sorted;
  sorted.reserve(records.size());
  for (const auto& [key, record] : keyed) sorted.push_back(record);
  return sorted;
}

double numberOf(const GridColumn& column, const void* record) { return shownNumber(column.text(record)); }
QString foldedText(const GridColumn& column, const void* record) { return column.text(record).toCaseFolded(); }

}  // namespace

QString ColumnTitle::text() const { return id_ ? textOf(id_) : text_; }
QString ColumnTitle::tip() const { return meaningOf(id_); }

void GridModel::setColumns(std::vector<GridColumn> columns) {
  beginResetModel();
  columns_ = std::move(columns);
  sortColumn_ = -1;
  arrange();
  endResetModel();
}

int GridModel::columnOf(int id) const {
  const auto found = std::find_if(columns_.begin(), columns_.end(), [id](const GridColumn& c) { return c.id == id; });
  return found == columns_.end() ? -1 : int(found - columns_.begin());
}

void GridModel::setRecords(std::vector<void*> records, IsLinked isLinked) {
  beginResetModel();
  isLinked_ = isLinked;
  given_ = std::move(records);
  std::erase_if(given_, [this](void* r) { return !r || !this->isLinked(r); });
  arrange();
  endResetModel();
}

void* GridModel::record(int row) const {
  if (row < 0 || row >= int(shown_.size())) return nullptr;
  void* record = shown_[row];
  return isLinked(record) ? record : nullptr;
}

int GridModel::rowOf(const void* record) const { return rows_.value(record, -1); }

bool GridModel::hasUnlinked() const {
  return std::any_of(given_.begin(), given_.end(), [this](void* r) { return !isLinked(r); });
}

void GridModel::dropUnlinked() {
  if (hasUnlinked()) setRecords(std::move(given_), isLinked_);
}

void GridModel::touch(const void* record) {
  const int row = rowOf(record);
  if (row >= 0) emit dataChanged(index(row, 0), index(row, columnCount() - 1));
}

bool GridModel::isInPlace(const void* record, bool belongs) const {
  const int row = rowOf(record);
  if (row < 0 || !belongs) return row < 0 && !belongs;
  const Standing its = standing(record);
  return (row == 0 || compare(standing(shown_[row - 1]), its) <= 0) &&
         (row + 1 == int(shown_.size()) || compare(its, standing(shown_[row + 1])) <= 0);
}

void GridModel::replace(std::vector<void*> records, const Belongs& belongs) {
  beginResetModel();
  // By their present rows, new records last: placeOf() then finds most of them in place, and need not search.
  std::ranges::stable_sort(records, {}, [this](const void* record) { return unsigned(rowOf(record)); });
  // Removes all of them first: the search for a place needs rows that are in order.
  for (const void* record : records)
    if (const int row = rowOf(record); row >= 0) shown_[size_t(row)] = nullptr;
  std::erase(shown_, nullptr);
  for (void* record : records) {
    if (isLinked(record) && belongs(record)) {
      shown_.insert(shown_.begin() + placeOf(record), record);
      if (rowOf(record) < 0) given_.push_back(record);
    } else if (rows_.remove(record)) {
      std::erase(given_, record);
    }
  }
  for (size_t row = 0; row < shown_.size(); ++row) rows_[shown_[row]] = int(row);
  endResetModel();
}

// The row to which the record is sorted. Among equal records it stays where it stood, or comes last when it is new.
std::ptrdiff_t GridModel::placeOf(const void* record) const {
  const Standing its = standing(record);
  const unsigned before = unsigned(rowOf(record));
  const auto isBehind = [&](const void* other) {
    const int order = compare(its, standing(other));
    return order > 0 || (order == 0 && before >= unsigned(rowOf(other)));
  };
  if (before <= shown_.size() && (before == 0 || isBehind(shown_[before - 1])) &&
      (before == shown_.size() || !isBehind(shown_[before])))
    return before;
  return std::ranges::partition_point(shown_, isBehind) - shown_.begin();
}

void GridModel::sort(int column, Qt::SortOrder order) {
  sortColumn_ = column;
  sortOrder_ = order;
  beginResetModel();
  arrange();
  endResetModel();
}

SortAs GridModel::sortedAs() const {
  if (keepsOrder_ || sortColumn_ < 0 || sortColumn_ >= columnCount()) return SortAs::Nothing;
  const GridColumn& column = columns_[sortColumn_];
  const bool hasValues = column.sort == SortAs::Key ? bool(column.key) : bool(column.text);
  return hasValues ? column.sort : SortAs::Nothing;
}

GridModel::Standing GridModel::standing(const void* record) const {
  switch (sortedAs()) {
    case SortAs::Key:
      return {.number = columns_[sortColumn_].key(record)};
    case SortAs::Number:
      return {.number = numberOf(columns_[sortColumn_], record)};
    case SortAs::Text:
      return {.text = foldedText(columns_[sortColumn_], record)};
    case SortAs::Nothing:
      break;
  }
  return {};
}

int GridModel::compare(const Standing& a, const Standing& b) const {
  const int order = a.number != b.number ? (a.number < b.number ? -1 : 1) : a.text.compare(b.text);
  return sortOrder_ == Qt::AscendingOrder ? order : -order;
}

void GridModel::arrange() {
  const bool ascending = sortOrder_ == Qt::AscendingOrder;
  switch (sortedAs()) {
    case SortAs::Key:
      shown_ = inOrder(given_, ascending, columns_[sortColumn_].key, std::less<double>());
      break;
    case SortAs::Number:
      shown_ = inOrder(
          given_, ascending, [&](void* r) { return numberOf(columns_[sortColumn_], r); }, std::less<double>());
      break;
    case SortAs::Text:
      shown_ = inOrder(
          given_, ascending, [&](void* r) { return foldedText(columns_[sortColumn_], r); }, std::less<QString>());
      break;
    case SortAs::Nothing:
      shown_ = given_;
      if (keepsOrder_)
        std::stable_sort(shown_.begin(), shown_.end(),
                         [this](void* a, void* b) { return unsigned(rowOf(a)) < unsigned(rowOf(b)); });
  }

  rows_.clear();
  rows_.reserve(qsizetype(shown_.size()));
  for (size_t row = 0; row < shown_.size(); ++row) rows_.insert(shown_[row], int(row));
}

CellLook GridModel::cell(const void* record, int column, bool selected) const {
  const GridColumn& from = columns_[column];
  CellLook cell;
  cell.selected = selected;
  cell.locked = locked_;
  if (from.text) cell.text = from.text(record);
  if (from.look) from.look(record, cell);
  return cell;
}

QVariant GridModel::data(const QModelIndex& index, int role) const {
  const void* record = this->record(index.row());
  if (!record || index.column() >= columnCount()) return {};
  switch (role) {
    case Qt::DisplayRole:
      return cell(record, index.column()).text;
    case Qt::TextAlignmentRole:
      return int(columns_[index.column()].align | Qt::AlignVCenter);
    // A sign is read out by its column's name. A button is left out of its row, which begins with what it is about:
    // screen readers tell the column when the user goes from cell to cell.
    case Qt::AccessibleTextRole: {
      const CellLook look = cell(record, index.column());
      const bool isSign = look.text.isEmpty() && look.icon && look.kind != CellLook::Kind::Button;
      return isSign ? columns_[index.column()].name() : look.text;
    }
    case Qt::CheckStateRole: {
      const CellLook look = cell(record, index.column());
      return look.kind == CellLook::Kind::Tick ? QVariant(look.ticked ? Qt::Checked : Qt::Unchecked) : QVariant();
    }
    default:
      return {};
  }
}

QVariant GridModel::headerData(int section, Qt::Orientation orientation, int role) const {
  if (orientation != Qt::Horizontal || section < 0 || section >= columnCount()) return {};
  const GridColumn& column = columns_[section];
  if (role == Qt::DisplayRole) return column.title.text();
  if (role == Qt::AccessibleTextRole) return column.name();
  if (role == Qt::ToolTipRole) return column.tip.isEmpty() ? column.title.tip() : column.tip.text();
  if (role == Qt::TextAlignmentRole) return int(column.align | Qt::AlignVCenter);
  return {};
}
