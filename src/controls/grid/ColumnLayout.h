// The text in which account settings keep a list's columns: "Col_0,2,80;Col_1,0,120;" shows the column that the
// settings know as 2 first, 80 pixels wide, then column 0, and hides the others. Other versions of the program read and
// write it. "Level,S;" at its end says that its widths are pixels at zoom level S. An early text doesn't have that, and
// its widths are those of the level at which its window was saved.
//
// The columns of most lists are numbered from 1. "First,0;" says that those of this list are numbered from 0; texts
// with "Level,S;" but without that come from a version of this program that numbered them from 1, too.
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
  std::vector<ColumnPlace> columns;  // as the list has them
  std::vector<int> order;            // their indexes, from left to right
  bool isFromZero = false;           // unlike those of most lists
};

// How much larger the text of a zoom level is than that of S, and so the columns.
double textGrowth(int level);
// Whatever was saved, the column can be seen, and so can others. At zoom level S.
int sensibleWidth(double saved);

QString SaveColumnLayout(const ColumnLayout& layout);

// Takes from the text whatever makes sense; `level` is that of an early one. A text that names no column of the list
// changes nothing, so that a list never ends up without columns.
void RestoreColumnLayout(ColumnLayout& layout, const QString& text, int level = 0);

// The layout that an early version kept on this computer, under the given section. None when there is none.
std::optional<QString> oldColumnLayout(const platform::SettingsStore& store, const QString& section);
// Drops it; the names of the section's profiles stay.
void resetOldColumnLayout(platform::SettingsStore& store, const QString& section);
