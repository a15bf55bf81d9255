#include "controls/grid/GridModel.h"

#include <numeric>

#include "model/ModelHost.h"

namespace {

// Puts the records in the order of their keys, which are worked out once each.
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

}  // namespace

QString ColumnTitle::text() const { return id_ ? ModelHost::current().GetText(id_) : text_; }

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

int GridModel::rowOf(const void* record) const {
  const auto found = rows_.find(record);
  return found == rows_.end() ? -1 : found->second;
}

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

void GridModel::sort(int column, Qt::SortOrder order) {
  sortColumn_ = column;
  sortOrder_ = order;
  beginResetModel();
  arrange();
  endResetModel();
}

void GridModel::arrange() {
  const bool ascending = sortOrder_ == Qt::AscendingOrder;
  const GridColumn* column = sortColumn_ >= 0 && sortColumn_ < columnCount() ? &columns_[sortColumn_] : nullptr;
  const SortAs as = column ? column->sort : SortAs::Nothing;
  if (as == SortAs::Key && column->key)
    shown_ = inOrder(given_, ascending, column->key, std::less<double>());
  else if (as == SortAs::Number && column->text)
    shown_ = inOrder(
        given_, ascending, [&](void* r) { return shownNumber(column->text(r)); }, std::less<double>());
  else if (as == SortAs::Text && column->text)
    shown_ = inOrder(
        given_, ascending, [&](void* r) { return column->text(r).toCaseFolded(); }, std::less<QString>());
  else
    shown_ = given_;

  rows_.clear();
  rows_.reserve(shown_.size());
  for (size_t row = 0; row < shown_.size(); ++row) rows_.emplace(shown_[row], int(row));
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
    case Qt::AccessibleTextRole: {  // a button is known by its head, since most show only a sign
      const CellLook look = cell(record, index.column());
      return look.text.isEmpty() ? columns_[index.column()].title.text() : look.text;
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
  if (role == Qt::DisplayRole) return columns_[section].title.text();
  if (role == Qt::TextAlignmentRole) return int(columns_[section].align | Qt::AlignVCenter);
  return {};
}
