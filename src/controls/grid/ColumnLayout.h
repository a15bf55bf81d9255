// The text in which account settings keep a list's columns: "Col_0,2,80;Col_1,0,120;" shows the column that the
// settings know as 2 first, 80 pixels wide, then column 0, and hides the others. Other versions of the program read and
// write it. "Level,S;" at its end says that its widths are pixels at zoom level S. An early text doesn't have that, and
// its widths are those of the level at which its window was saved.
//
// In the texts of most lists, columns are numbered from 1. "First,0;" in a text says that its columns are numbered from
// 0. A text of such a list with "Level,S;" but without "First,0;" is from a version of this program that numbered its
// columns from 1, too.
#pragma once

#include <QString>

#include <optional>
#include <vector>

namespace platform {
class SettingsStore;
}

struct ColumnPlace {
  int savedAs = 0;  // the column's number in the text
  int width = 0;
  bool shown = true;
  bool alwaysShown = false;
};

struct ColumnLayout {
  std::vector<ColumnPlace> columns;  // in the order of the list's table
  std::vector<int> order;            // their indexes, from left to right
  bool isFromZero = false;           // account settings number the columns from 0
};

// The factor by which text and columns at a zoom level are larger than at level S.
double textGrowth(int level);
// The saved width, limited so that this column and others can be seen. In pixels of zoom level S.
int sensibleWidth(double saved);

QString SaveColumnLayout(const ColumnLayout& layout);

// Changes the layout to that of the text. Entries that make no sense are left out, and a text without any column of the
// list changes nothing: there would be no columns. `level` is the zoom level for the widths of an early text.
void RestoreColumnLayout(ColumnLayout& layout, const QString& text, int level = 0);

// The layout that an early version of the program has kept on this computer, under the given section of the settings.
std::optional<QString> oldColumnLayout(const platform::SettingsStore& store, const QString& section);
// Removes that layout, but not the names of the section's profiles.
void resetOldColumnLayout(platform::SettingsStore& store, const QString& section);
