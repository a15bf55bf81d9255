// What screen readers are told of the place of the keyboard.
#include <gtest/gtest.h>

#include <QAbstractItemView>
#include <QAccessible>
#include <QLineEdit>
#include <QTest>

#include <array>

#include "controls/combo/ListSearch.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/EditForReaders.h"
#include "controls/grid/LabelValueGrid.h"
#include "controls/grid/RecordGrid.h"
#include "model/ModelHost.h"
#include "resources/Text.h"

namespace {

struct Place {
  const QObject* object;
  int child;
};
std::vector<Place>* told = nullptr;  // null: no reader is on
int changesTold = 0;                 // of texts, carets and selections in edits

class Readers : public testing::Test {
 protected:
  Readers() { told = &places; }
  ~Readers() override { told = nullptr; }
  std::vector<Place> places;
};

struct Row {
  QString name;
};

}  // namespace

// Stand in the place of Qt's own: off the screen, Qt never has a reader.
bool QAccessible::isActive() { return told; }
void QAccessible::updateAccessibility(QAccessibleEvent* event) {
  if (event->type() >= TextAttributeChanged && event->type() <= TextSelectionChanged) ++changesTold;
  const bool isPlace = event->type() == Focus || event->type() == Selection || event->type() == SelectionAdd;
  if (told && isPlace) told->push_back({event->object(), event->child()});
}

TEST_F(Readers, HearOfTheSelectedRowOnlyWhileTheListHasTheKeyboard) {
  QWidget window;
  QLineEdit field(&window);
  RecordGrid<Row> list(&window);
  list.setColumns({{.id = 0, .title = QStringLiteral("Name"), .width = 100, .text = &Row::name}});
  std::array<Row, 3> rows{{{"a"}, {"b"}, {"c"}}};
  list.setRecords({&rows[0], &rows[1]});
  window.show();
  window.activateWindow();
  field.setFocus();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&window));
  places.clear();
  list.choose(1);
  list.setRecords({&rows[2], &rows[0], &rows[1]});
  EXPECT_EQ(list.selectedRecord(), &rows[1]);
  EXPECT_TRUE(places.empty());
  list.setFocus();
  places.clear();
  QTest::keyClick(&list, Qt::Key_Up);
  ASSERT_FALSE(places.empty());
  EXPECT_EQ(places.back().object, &list);
}

TEST_F(Readers, HearTheRowThatAListStandsOnWhenItGetsTheKeyboard) {
  QWidget window;
  QLineEdit field(&window);
  RecordGrid<Row> list(&window);
  list.setColumns({{.id = 0, .title = QStringLiteral("Name"), .width = 100, .text = &Row::name}});
  std::array<Row, 2> rows{{{"a"}, {"b"}}};
  list.setRecords({&rows[0], &rows[1]});
  window.show();
  window.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&window));
  field.setFocus();
  list.choose(1);
  list.setFocus();
  QApplication::processEvents();
  ASSERT_FALSE(places.empty());
  const QAccessibleInterface* cell = QAccessible::queryAccessibleInterface(&list)->child(places.back().child);
  EXPECT_EQ(cell->text(QAccessible::Name), "b");
}

// Its rows can't be selected.
TEST_F(Readers, HearEachFigureOfAListOfFiguresThoughItIsFilledAnew) {
  LabelValueGrid list;
  list.fitToRows();
  const auto fill = [&list] { list.setRows({{Text::Price, {"41.25"}}, {Text::OrderQty, {"2,000"}}}); };
  fill();
  list.show();
  list.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&list));
  list.setFocus(Qt::TabFocusReason);
  const auto heard = [&] {
    const QAccessibleInterface* table = QAccessible::queryAccessibleInterface(&list);
    const QAccessibleInterface* cell = places.empty() ? nullptr : table->child(places.back().child);
    return cell ? cell->text(QAccessible::Name) : QString();
  };
  const auto heardAt = [&](Qt::Key key) {
    places.clear();
    QTest::keyClick(&list, key);
    fill();
    return heard();
  };
  QApplication::processEvents();
  EXPECT_EQ(heard(), textOf(Text::Price)) << "as soon as the list has the keyboard";
  EXPECT_EQ(heardAt(Qt::Key_Down), textOf(Text::OrderQty));
  EXPECT_EQ(heardAt(Qt::Key_Right), "2,000");
  EXPECT_EQ(heardAt(Qt::Key_Up), "41.25");
}

TEST_F(Readers, HearWhatAClosedListHasChosen) {
  QWidget window;
  QComboBox list(&window);
  list.addItems({"Buy", "Sell", "Short"});
  ListSearch::of(list);
  window.show();
  window.activateWindow();
  list.setFocus();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&window));
  for (const auto& [key, row] : {std::pair(Qt::Key_Down, 1), {Qt::Key_Down, 2}, {Qt::Key_B, 0}}) {
    places.clear();
    QTest::keyClick(&list, key);
    const auto isIt = [&, row = row](const Place& told) { return told.object == list.view() && told.child == row; };
    EXPECT_TRUE(std::ranges::any_of(places, isIt)) << key;  // newer versions of Qt tell more
  }
  list.clearFocus();
  QComboBox plain;
  plain.addItems({"Buy", "Sell", "Short"});
  const auto toldOf = [this](QComboBox& changed) {
    places.clear();
    changed.setCurrentIndex(1);
    return places.size();
  };
  EXPECT_EQ(toldOf(list), toldOf(plain)) << "the user is elsewhere, and hears no more than Qt tells";
}

// Readers speak the characters that the ranges of attributes cover.
TEST_F(Readers, HearANumberToItsLastDigit) {
  describeEditsForReaders();
  CFloatEdit price;
  price.setDecimals(3);
  price.SetValue(1419.2);
  const QAccessibleTextInterface* text = QAccessible::queryAccessibleInterface(&price)->textInterface();
  ASSERT_TRUE(text);
  int from = 0, end = 0;
  text->attributes(0, &from, &end);
  EXPECT_EQ(text->text(from, end), "1,419.200");
  price.selectAll();
  text->selection(0, &from, &end);
  EXPECT_EQ(text->text(from, end), "1,419.200");
}

TEST_F(Readers, HearNothingOfANumberThatIsSetAgain) {
  CFloatEdit price;
  price.SetValue(419.2);
  price.selectAll();
  changesTold = 0;
  price.SetValue(419.2);
  price.selectAll();
  EXPECT_EQ(changesTold, 0);
  EXPECT_EQ(price.selectedText(), "419.20") << "the next digit replaces the number";
  price.SetValue(419.4);
  EXPECT_GT(changesTold, 0);
}
