// What lists of quotes keep among the user's settings, beside the place of their window.
#pragma once

#include <QList>
#include <QString>

class GridView;

using ListSetting = std::pair<QString, QString>;  // name and value

// Empty when there is none.
QString savedSetting(const QString& name);
// To the server at once, as far as they differ from what it has.
void saveSettings(QList<ListSetting> settings);

// "0|50,2|0,1|90,-1|0,": from left to right; the third column is hidden and stands before the second. The widths are
// pixels at zoom level S, as the pair without a column says. In an early text, which lacks that pair, they are pixels
// of the level that the window had.
QString columnWidthsOf(const GridView& grid);
void RestoreColumnWidths(GridView& grid, const QString& widths);
