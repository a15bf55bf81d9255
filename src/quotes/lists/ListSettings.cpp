#include "quotes/lists/ListSettings.h"

#include "controls/grid/GridView.h"
#include "core/Numbers.h"
#include "model/storages/CMainStorage.h"

QString savedSetting(const QString& name) {
  const CAccountSettings* setting = CMainStorage::instance()->accounts.GetSetting(name);
  return setting ? setting->SettingValue : QString();
}

void saveSettings(QList<ListSetting> settings) {
  settings.removeIf([](const ListSetting& setting) { return savedSetting(setting.first) == setting.second; });
  if (!settings.isEmpty()) CMainStorage::instance()->settings.send(settings);
}

QString columnWidthsOf(const GridView& grid) {
  QString widths;
  for (int column = 0; column < grid.model()->columnCount(); ++column)
    widths += QStringLiteral("%1|%2,").arg(column).arg(grid.columnWidth(column));
  return widths;
}

void RestoreColumnWidths(GridView& grid, const QString& widths) {
  for (const QString& pair : widths.split(u',', Qt::SkipEmptyParts)) {
    const int column = leadingInt(pair), width = leadingInt(pair.section(u'|', 1, 1));
    if (column >= 0 && column < grid.model()->columnCount() && width > 0) grid.setColumnWidth(column, width);
  }
}
