#include "controls/grid/ColumnLayout.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "platform/SettingsStore.h"

namespace {

// Five columns of 50 pixels, known to settings as 0 to 4; column 3 is always shown when `always` says so.
ColumnLayout fiveColumns(bool always = false) {
  ColumnLayout layout;
  for (int i = 0; i < 5; ++i) {
    layout.columns.push_back({i, 50, true, always && i == 3});
    layout.order.push_back(i);
  }
  return layout;
}

// Without what is said there of all widths.
std::string saved(const ColumnLayout& layout) { return SaveColumnLayout(layout).remove("Level,S;").toStdString(); }

const char* const kUntouched = "Col_0,0,50;Col_1,1,50;Col_2,2,50;Col_3,3,50;Col_4,4,50;";

}  // namespace

TEST(ColumnLayout, RestoresWhatMakesSense) {
  const struct {
    const char* text;
    const char* kept;  // what is saved afterwards
  } cases[] = {
      {"Col_0,2,80;Col_1,0,120;", "Col_0,2,80;Col_1,0,120;"},
      {"Col_1,0,120;Col_0,2,80;", "Col_0,2,80;Col_1,0,120;"},            // by number, not by place
      {"Col_0,2,80;Col_0,4,90;Col_1,0,120", "Col_0,2,80;Col_1,0,120;"},  // the first of two holds
      {"Col_0,2,-5;Col_1,0,0;Col_2,1,99999;", "Col_0,2,50;Col_1,0,16;Col_2,1,400;"},
      {"Col_0,2,wide;Col_1,0,", "Col_0,2,50;Col_1,0,50;"},
      {"Col_0,2,80;Col_1,17,60;Col_2,1,70;", "Col_0,2,80;Col_1,1,70;"},  // one that has gone
      {"Col_0,2,80;Col_1,1", "Col_0,2,80;"},                             // cut off
      {"Col_0,2,80;Col_7,1,70;", "Col_0,2,80;Col_1,1,70;"},              // a gap
      {"Col_0,2,80;Col_1,2,70;", "Col_0,2,80;"},
      {"", kUntouched},
      {"Col_0,17,80;", kUntouched},
      {"col_0,2,80;Col_x,2,80;2,80;;,,;", kUntouched},
  };
  for (const auto& c : cases) {
    ColumnLayout layout = fiveColumns();
    RestoreColumnLayout(layout, c.text);
    EXPECT_EQ(saved(layout), c.kept) << c.text;
    EXPECT_EQ(layout.order.size(), 5u) << c.text;
  }
}

TEST(ColumnLayout, WhatIsAlwaysShownStandsLeftOfWhatWasSaved) {
  ColumnLayout layout = fiveColumns(true);
  RestoreColumnLayout(layout, "Col_0,2,80;Col_1,0,120;");
  EXPECT_EQ(layout.order, (std::vector<int>{1, 4, 3, 2, 0}));
  EXPECT_EQ(saved(layout), "Col_0,3,50;Col_1,2,80;Col_2,0,120;");
}

TEST(ColumnLayout, AListThatIsNumberedFromZeroReadsWhatWasSavedFromOne) {
  ColumnLayout layout = fiveColumns();
  layout.isFromZero = true;
  for (const char* text : {"Col_0,2,80;Col_1,0,120;", "Col_0,3,80;Col_1,1,120;Level,S;"}) {
    RestoreColumnLayout(layout, text);
    EXPECT_EQ(SaveColumnLayout(layout), "Col_0,2,80;Col_1,0,120;Level,S;First,0;") << text;
    RestoreColumnLayout(layout, SaveColumnLayout(layout));
    EXPECT_EQ(SaveColumnLayout(layout), "Col_0,2,80;Col_1,0,120;Level,S;First,0;") << text;
  }
}

TEST(ColumnLayout, ReadsWhatAnEarlyVersionKept) {
  QTemporaryDir folder;
  platform::SettingsStore store(folder.filePath("settings"));
  const QString key = "Software\\A1-Order Book";
  EXPECT_FALSE(oldColumnLayout(store, key));
  store.setValue(key, "CurrentProfiles", QStringLiteral("Mine, Other"));
  store.setValue(key + "__Mine", "ColumnCount", quint32(2));
  store.setValue(key + "__Mine", "ColumnData_0", quint32(3));
  store.setValue(key + "__Mine", "ColumnWidth_0", quint32(90));
  store.setValue(key + "__Mine", "ColumnData_1", QStringLiteral("1"));
  store.setValue(key + "__Mine", "ColumnWidth_1", QStringLiteral("40"));
  EXPECT_EQ(oldColumnLayout(store, key), "Col_0,3,90;Col_1,1,40;");
  resetOldColumnLayout(store, key);
  EXPECT_FALSE(oldColumnLayout(store, key));
  EXPECT_TRUE(store.value(key, "CurrentProfiles"));
}
