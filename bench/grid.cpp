// A list of 10,000 orders with 30 columns while 1,000 rows a second change, beside a bare QTableView whose model tells
// of the same changes; and sorting it by a number. Times in milliseconds of the processor, so that a busy machine does
// not count against either.
#include <QAbstractEventDispatcher>
#include <QElapsedTimer>
#include <QHeaderView>
#include <QRandomGenerator>
#include <QSortFilterProxyModel>
#include <QTimer>

#include "bench/Report.h"
#include "controls/grid/GridTraits.h"
#include "controls/grid/RecordGrid.h"
#include "core/Format.h"
#include "platform/windows/Application.h"

namespace {

constexpr int kRows = 10000, kColumns = 30, kChangesPerSecond = 1000;
constexpr double kLimit = 1.5;

struct Row {
  QString symbol, name;
  bool buy;
  double price, quantity, amount;
};

std::vector<Row> makeRows() {
  QRandomGenerator random(1);
  std::vector<Row> rows;
  for (int i = 0; i < kRows; ++i)
    rows.push_back({QStringLiteral("%1").arg(i, 5, 10, QChar(u'0')), QStringLiteral("PEARL RIVER POWER %1").arg(i),
                    random.bounded(2) == 1, random.bounded(1000.), double(random.bounded(100000)),
                    random.bounded(1e6)});
  return rows;
}

QString textOf(const Row& row, int column) {
  switch (column % 6) {
    case 0:
      return row.symbol;
    case 1:
      return row.name;
    case 2:
      return row.buy ? QStringLiteral("Buy") : QStringLiteral("Sell");
    case 3:
      return FormatNumber(row.price, 3, true);
    case 4:
      return FormatNumber(row.quantity, 0, true);
    default:
      return FormatNumber(row.amount, 2, true);
  }
}

std::vector<ColumnSpec<Row>> columns() {
  std::vector<ColumnSpec<Row>> specs;
  for (int i = 0; i < kColumns; ++i) {
    ColumnSpec<Row> column{
        .id = i, .title = QStringLiteral("Column %1").arg(i), .width = 90, .text = [i](const Row& r) {
          return textOf(r, i);
        }};
    if (i % 6 >= 3) {
      column.align = Qt::AlignRight;
      column.trait = CGridColumnTraitNum{};
    } else if (i % 6 == 2) {
      column.trait = [](const Row& r, CellLook& cell) {
        cell.ground = look::kPaper;
        cell.ink = r.buy ? look::kBuyText : look::kSellText;
        cell.weight = QFont::Bold;
      };
    }
    specs.push_back(std::move(column));
  }
  return specs;
}

class BareModel : public QAbstractTableModel {
 public:
  explicit BareModel(const std::vector<Row>& rows) : rows_(rows) {}
  int rowCount(const QModelIndex& parent) const override { return parent.isValid() ? 0 : int(rows_.size()); }
  int columnCount(const QModelIndex& parent) const override { return parent.isValid() ? 0 : kColumns; }
  QVariant data(const QModelIndex& index, int role) const override {
    if (role == Qt::UserRole) return rows_[index.row()].price;
    return role == Qt::DisplayRole ? textOf(rows_[index.row()], index.column()) : QVariant();
  }
  void touch(int row) { emit dataChanged(index(row, 0), index(row, kColumns - 1)); }

 private:
  const std::vector<Row>& rows_;
};

struct Load {
  double time = 0;   // of the processor, in all
  double pause = 0;  // the longest stretch in which no event got through
};

Load run(QWidget& list, int seconds, int firstRows, std::vector<Row>& rows, const std::function<void(int)>& touch) {
  list.resize(1400, 850);
  list.show();
  QApplication::processEvents();

  Load load;
  double blocked = processorTimeOf(CLOCK_THREAD_CPUTIME_ID);
  const auto asleep =
      QObject::connect(QAbstractEventDispatcher::instance(), &QAbstractEventDispatcher::aboutToBlock, [&] {
        const double now = processorTimeOf(CLOCK_THREAD_CPUTIME_ID);
        load.pause = std::max(load.pause, now - std::exchange(blocked, now));
      });

  QRandomGenerator random(2);
  QElapsedTimer clock;
  clock.start();
  int done = 0;
  QTimer changes;
  QObject::connect(&changes, &QTimer::timeout, [&] {
    const int due = std::min<int>(seconds * kChangesPerSecond, clock.elapsed() * kChangesPerSecond / 1000);
    for (; done < due; ++done) {
      const int row = random.bounded(firstRows);
      rows[row].price += .01;
      touch(row);
    }
    if (done == seconds * kChangesPerSecond) QCoreApplication::exit();
  });
  changes.start(10);
  const double before = processorTimeOf(CLOCK_PROCESS_CPUTIME_ID);
  QCoreApplication::exec();
  load.time = processorTimeOf(CLOCK_PROCESS_CPUTIME_ID) - before;
  QObject::disconnect(asleep);
  list.hide();
  return load;
}

}  // namespace

int main(int argc, char** argv) {
  platform::Application app(argc, argv);
  look::dress();

  std::vector<Row> rows = makeRows();
  RecordGrid<Row> grid;
  grid.setColumns(columns());
  std::vector<Row*> records;
  for (Row& row : rows) records.push_back(&row);
  grid.setRecords(records);

  BareModel bareModel(rows);
  QTableView bare;
  bare.setModel(&bareModel);
  bare.verticalHeader()->setDefaultSectionSize(look::kSizes[0].row);
  bare.horizontalHeader()->setDefaultSectionSize(90);

  bool fine = true;
  const struct {
    const char* name;
    const char* pauseName;
    int seconds, rows;
  } loads[] = {{"grid-changes", "grid-longest-pause", 10, kRows},
               {"grid-changes-on-screen", "grid-longest-pause-on-screen", 5, 40}};
  for (const auto& l : loads) {
    const Load ours = run(grid, l.seconds, l.rows, rows, [&](int row) { grid.refresh(rows[row]); });
    const Load reference = run(bare, l.seconds, l.rows, rows, [&](int row) { bareModel.touch(row); });
    fine &= report(l.name, ours.time, reference.time, kLimit);
    fine &= reportPause(l.pauseName, ours.pause);
  }

  QSortFilterProxyModel proxy;
  proxy.setSourceModel(&bareModel);
  proxy.setSortRole(Qt::UserRole);
  const auto time = [](const auto& work) {
    double best = 1e9;
    for (int i = 0; i < 5; ++i) {
      const double before = processorTimeOf(CLOCK_THREAD_CPUTIME_ID);
      work(i);
      best = std::min(best, processorTimeOf(CLOCK_THREAD_CPUTIME_ID) - before);
    }
    return best;
  };
  const double ours = time([&](int i) { grid.sortBy(i % 2 ? 5 : 3, Qt::AscendingOrder); });
  const double reference = time([&](int i) { proxy.sort(3, i % 2 ? Qt::AscendingOrder : Qt::DescendingOrder); });
  fine &= report("grid-sort-numbers", ours, reference, 2);
  return fine ? 0 : 1;
}
