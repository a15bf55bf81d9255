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

// "0|50,1|90,"
QString columnWidthsOf(const GridView& grid);
void RestoreColumnWidths(GridView& grid, const QString& widths);
