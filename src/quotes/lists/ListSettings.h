// What lists of quotes keep among the user's settings, beside the place of their window.
#pragma once

#include <QList>
#include <QString>

class GridView;

using ListSetting = std::pair<QString, QString>;  // name and value

// Empty when there is none.
QString savedSetting(const QString& name);
// Sends the settings that differ from the server's, at once.
void saveSettings(QList<ListSetting> settings);

// "0|50,2|0,1|90,-1|0,": columns and their widths, from left to right. Column 2 is hidden, and stands before column 1.
// The pair of -1 says that the widths are pixels at zoom level S. Early versions did not write that pair, and saved
// pixels at the window's own zoom level.
QString columnWidthsOf(const GridView& grid);
void RestoreColumnWidths(GridView& grid, const QString& widths);
