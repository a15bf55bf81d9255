#include "quotes/lists/ListSettings.h"

#include <QHeaderView>

#include <algorithm>
#include <map>

#include "controls/grid/ColumnLayout.h"
#include "controls/grid/GridView.h"
#include "core/Numbers.h"
#include "model/storages/CMainStorage.h"

namespace {

constexpr QLatin1StringView kAtSmall("-1|0,");

// Guesses at which zoom level an early version has saved these widths: the level at which most columns would have their
// first width.
double likelyGrowth(const GridView& grid, const std::map<int, int>& pixels) {
  std::vector<double> ratios;
  for (const auto& [column, width] : pixels)
    if (width) ratios.push_back(double(width) / grid.ownWidth(column));
  if (ratios.empty()) return 1;
  const auto middle = ratios.begin() + std::ptrdiff_t(ratios.size() / 2);
  std::ranges::nth_element(ratios, middle);
  const double levels[] = {textGrowth(0), textGrowth(1), textGrowth(2)};
  return *std::ranges::min_element(levels, {}, [&](double growth) { return std::abs(growth - *middle); });
}

}  // namespace

QString savedSetting(const QString& name) {
  const CAccountSettings* setting = theModel().accounts.GetSetting(name);
  return setting ? setting->SettingValue : QString();
}

void saveSettings(QList<ListSetting> settings) {
  settings.removeIf([](const ListSetting& setting) { return savedSetting(setting.first) == setting.second; });
  if (!settings.isEmpty()) theModel().settings.send(settings);
}

QString columnWidthsOf(const GridView& grid) {
  QString widths;
  for (int place = 0; place < grid.model()->columnCount(); ++place) {
    const int column = grid.horizontalHeader()->logicalIndex(place);
    widths += QStringLiteral("%1|%2,").arg(column).arg(grid.isColumnHidden(column) ? 0 : grid.ownWidth(column));
  }
  return widths + kAtSmall;
}

void RestoreColumnWidths(GridView& grid, const QString& widths) {
  QHeaderView& heads = *grid.horizontalHeader();
  std::map<int, int> pixels;
  for (const QString& pair : widths.split(u',', Qt::SkipEmptyParts)) {
    const int column = leadingInt(pair), width = leadingInt(pair.section(u'|', 1, 1));
    if (column < 0 || column >= grid.model()->columnCount() || width < 0) continue;
    if (pixels.insert_or_assign(column, width).second)
      heads.moveSection(heads.visualIndex(column), int(pixels.size()) - 1);
  }
  const double growth = widths.contains(kAtSmall) ? 1 : likelyGrowth(grid, pixels);
  for (const auto& [column, width] : pixels)
    width ? grid.setOwnWidth(column, sensibleWidth(width / growth)) : grid.setColumnShown(column, false);
}
