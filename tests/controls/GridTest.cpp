#include <gtest/gtest.h>

#include <QHeaderView>
#include <QMouseEvent>
#include <QScrollBar>
#include <QToolTip>

#include "controls/grid/GridTraits.h"
#include "controls/grid/RecordGrid.h"
#include "core/Format.h"
#include "platform/Clock.h"
#include "support/Hands.h"
#include "support/Wait.h"

namespace {

struct Item {
  QString name;
  double amount = 0;
  bool linked = true;
  bool open = true;
  bool seen = false;
  bool isLinked() const { return linked; }
};

enum { Name, Amount, Button, Seen };

std::vector<ColumnSpec<Item>> columns() {
  return {
      {.id = Name, .title = QStringLiteral("Name"), .width = 100, .text = &Item::name},
      {.id = Amount,
       .title = QStringLiteral("Amount"),
       .width = 80,
       .align = Qt::AlignRight,
       .text = [](const Item& item) { return FormatNumber(item.amount, 2, true); },
       .trait = CGridColumnTraitNum{}},
      {.id = Button,
       .title = QStringLiteral("Go"),
       .width = 30,
       .trait =
           [](const Item& item, CellLook& cell) {
             cell.kind = CellLook::Kind::Button;
             cell.usable = item.open && !cell.locked;
           }},
      {.id = Seen,
       .title = QStringLiteral("Seen"),
       .width = 60,
       .text = [](const Item&) { return QStringLiteral("seen"); },
       .trait =
           [](const Item& item, CellLook& cell) {
             cell.kind = CellLook::Kind::Tick;
             cell.ticked = item.seen;
           }},
  };
}

class GridTest : public testing::Test {
 protected:
  GridTest() {
    for (const auto& [name, amount] : std::initializer_list<std::pair<const char*, double>>{
             {"Delta", 5}, {"alpha", 1234.5}, {"Charlie", -20}, {"bravo", 5}, {"Echo", 999}})
      items.push_back({name, amount});
    for (Item& item : items) records.push_back(&item);
    grid.setColumns(columns());
    grid.setRecords(records);
    grid.resize(400, 300);
    grid.show();
    QApplication::processEvents();
  }

  void leave() {
    QCursor::setPos(grid.viewport()->mapToGlobal(QPoint(-1, -1)));
    QHoverEvent event(QEvent::HoverLeave, {-1, -1}, {-1, -1}, {1, 1});
    QApplication::sendEvent(grid.viewport(), &event);
  }
  std::string shown() const {
    QStringList names;
    for (int row = 0; row < grid.model()->rowCount(); ++row) names << grid.model()->index(row, Name).data().toString();
    return names.join(u' ').toStdString();
  }
  QPoint at(int row, int column) const { return grid.visualRect(grid.model()->index(row, column)).center(); }
  void mouse(QEvent::Type type, const QPoint& pos, Qt::MouseButton button = Qt::LeftButton,
             Qt::KeyboardModifiers keys = {}) {
    const bool up = type == QEvent::MouseButtonRelease, move = type == QEvent::MouseMove;
    QMouseEvent event(type, pos, grid.viewport()->mapToGlobal(pos), move ? Qt::NoButton : button,
                      up ? Qt::NoButton : button, keys);
    QApplication::sendEvent(grid.viewport(), &event);
  }
  void click(int row, int column, Qt::KeyboardModifiers keys = {}) {
    mouse(QEvent::MouseButtonPress, at(row, column), Qt::LeftButton, keys);
    mouse(QEvent::MouseButtonRelease, at(row, column), Qt::LeftButton, keys);
  }
  void press(int key, Qt::KeyboardModifiers held = {}) {
    QKeyEvent event(QEvent::KeyPress, key, held);
    QApplication::sendEvent(&grid, &event);
  }

  std::vector<Item> items;
  std::vector<Item*> records;
  RecordGrid<Item> grid;
};

}  // namespace

TEST_F(GridTest, ARowThatIsChosenBeforeTheListHasItsSizeIsShownWithIt) {
  std::vector<Item> many(100);
  RecordGrid<Item> list;
  list.setColumns(columns());
  std::vector<Item*> all;
  for (Item& item : many) all.push_back(&item);
  list.setRecords(all);
  list.choose(60);
  list.resize(400, 300);
  list.show();
  QApplication::processEvents();
  EXPECT_TRUE(list.viewport()->rect().contains(list.visualRect(list.model()->index(60, Name))));
}

TEST_F(GridTest, SortsByTextAndByNumberAndKeepsEqualRowsInOrder) {
  EXPECT_EQ(shown(), "Delta alpha Charlie bravo Echo");
  grid.sortBy(Name, Qt::AscendingOrder);
  EXPECT_EQ(shown(), "alpha bravo Charlie Delta Echo");
  grid.sortBy(Amount, Qt::AscendingOrder);
  EXPECT_EQ(shown(), "Charlie Delta bravo Echo alpha");
  grid.sortBy(Amount, Qt::DescendingOrder);
  EXPECT_EQ(shown(), "alpha Echo Delta bravo Charlie");

  items[0].amount = 2000;  // a change stays in its row until the list is filled again, by the same column
  grid.refresh(items[0]);
  EXPECT_EQ(shown(), "alpha Echo Delta bravo Charlie");
  grid.setRecords(records);
  EXPECT_EQ(shown(), "Delta alpha Echo bravo Charlie");
  grid.setColumns(columns());  // as after a change of the language
  EXPECT_EQ(shown(), "Delta alpha Echo bravo Charlie");
  EXPECT_EQ(grid.horizontalHeader()->sortIndicatorSection(), Amount);
}

TEST_F(GridTest, HeadsSortUpThenDown) {
  emit grid.horizontalHeader()->sectionClicked(Name);
  EXPECT_EQ(grid.sortOrder(), Qt::AscendingOrder);
  emit grid.horizontalHeader()->sectionClicked(Name);
  EXPECT_EQ(grid.sortOrder(), Qt::DescendingOrder);
  emit grid.horizontalHeader()->sectionClicked(Amount);
  EXPECT_EQ(grid.sortId(), Amount);
  EXPECT_EQ(grid.sortOrder(), Qt::AscendingOrder);
  grid.choose(0);
  press(Qt::Key_Down, Qt::AltModifier);
  EXPECT_EQ(grid.sortId(), Name);
  EXPECT_EQ(grid.sortOrder(), Qt::DescendingOrder);
  press(Qt::Key_Right);
  press(Qt::Key_Up, Qt::AltModifier);
  EXPECT_EQ(grid.sortId(), Amount);
  EXPECT_EQ(grid.sortOrder(), Qt::AscendingOrder);
  grid.setHeaderSorting(false);
  emit grid.horizontalHeader()->sectionClicked(Name);
  EXPECT_EQ(grid.sortId(), Amount);
}

TEST_F(GridTest, RecordsStaySelectedWhereverTheirRowsGo) {
  std::vector<Item*> heard;
  int told = 0;
  QObject::connect(&grid, &GridView::selectionMoved, [&] { ++told, heard = grid.selectedRecords(); });
  click(1, Name);
  click(4, Name, Qt::ControlModifier);
  EXPECT_EQ(heard, (std::vector{&items[1], &items[4]}));

  told = 0;
  grid.sortBy(Amount, Qt::AscendingOrder);
  EXPECT_EQ(grid.selectedRecords(), (std::vector{&items[4], &items[1]}));
  EXPECT_EQ(told, 1);  // once, when all is in place

  grid.setRecords({&items[0], &items[1]});
  EXPECT_EQ(heard, std::vector{&items[1]});
  grid.setRecords({&items[0]});
  EXPECT_TRUE(heard.empty());  // never another one in its place
}

TEST_F(GridTest, TheArrowsGoOnFromASelectedRowThatHasGoneWhateverElseComesAndGoes) {
  enum { Delta, Alpha, Charlie, Bravo, Echo, None };  // past the end there is none
  const struct {
    std::vector<std::vector<int>> lists;  // one after the other
    int up, down;
  } kCases[] = {
      {{{Delta, Alpha, Bravo, Echo}}, Alpha, Bravo},
      {{{Alpha, Bravo, Echo}}, Alpha, Bravo},
      {{{Bravo, Echo}}, None, Bravo},
      {{{Delta, Alpha, Bravo, Echo}, {Bravo, Echo}}, None, Bravo},
      {{{Alpha, Bravo, Echo}, {Delta, Alpha, Bravo, Echo}}, Alpha, Bravo},
      {{{Delta, Alpha, Echo}}, Alpha, Echo},
      {{{Alpha}}, Alpha, None},
      {{{}, {Delta, Alpha}}, None, Delta},
  };
  for (size_t i = 0; i < std::size(kCases); ++i) {
    for (const int key : {Qt::Key_Up, Qt::Key_Down}) {
      SCOPED_TRACE(testing::Message() << "case " << i << " key " << key);
      grid.setRecords(records);
      grid.choose(Charlie);
      for (const std::vector<int>& list : kCases[i].lists) {
        std::vector<Item*> left;
        for (const int item : list) left.push_back(&items[size_t(item)]);
        grid.setRecords(left);
      }
      EXPECT_EQ(grid.selectedRecord(), nullptr);
      press(key);
      const int next = key == Qt::Key_Up ? kCases[i].up : kCases[i].down;
      EXPECT_EQ(grid.selectedRecord(), next == None ? nullptr : &items[size_t(next)]);
    }
  }
}

TEST_F(GridTest, TheArrowsGoOnFromWhatIsStillSelected) {
  click(3, Name);
  click(0, Name, Qt::ControlModifier);
  records.erase(records.begin());
  grid.setRecords(records);
  press(Qt::Key_Down);
  EXPECT_EQ(grid.selectedRecord(), &items[4]) << "and not from where the other one has stood";
}

TEST_F(GridTest, AMenuComesUpOnlyForTheRowThatWasReachedFor) {
  platform::TestClock clock;
  int menus = 0;
  QObject::connect(&grid, &GridView::menuRequested, [&] { ++menus; });
  const QPoint second = at(1, Name);
  records.erase(records.begin());
  hands::byItself([this] { grid.setRecords(records); });
  for (const int wanted : {0, 1}) {
    mouse(QEvent::MouseButtonPress, second, Qt::RightButton);
    QContextMenuEvent event(QContextMenuEvent::Mouse, second, grid.viewport()->mapToGlobal(second));
    QApplication::sendEvent(grid.viewport(), &event);
    EXPECT_EQ(menus, wanted);
    mouse(QEvent::MouseButtonRelease, second, Qt::RightButton);
    EXPECT_EQ(QToolTip::isVisible(), !wanted) << "who gets none is told to press again";
    QToolTip::hideText();
    ASSERT_TRUE(waitFor([] { return !QToolTip::isVisible(); }));
    clock.advance(std::chrono::seconds(1));
  }
}

TEST_F(GridTest, SingleChangesLeadToTheListThatARefillWouldMake) {
  const auto belongs = [](const Item& item) { return item.open; };
  Item fresh{"Foxtrot", 7};
  std::vector<Item*> all = records;
  all.push_back(&fresh);
  items[3].open = false;  // gone
  items[2].amount = 800;  // moves
  items[4].amount = 998;  // stays
  for (const Qt::SortOrder order : {Qt::AscendingOrder, Qt::DescendingOrder}) {
    for (const int column : {int(Name), int(Amount), -1}) {
      grid.setRecords(records);
      grid.sortBy(column, order);
      grid.choose(grid.rowOf(items[2]));
      grid.applyChanges({&items[3], &items[2], &items[4], &fresh}, belongs);
      EXPECT_EQ(grid.selectedRecord(), &items[2]);
      const std::string changed = shown();
      std::vector<Item*> open;
      std::ranges::copy_if(all, std::back_inserter(open), [](const Item* item) { return item->open; });
      grid.setRecords(open);
      EXPECT_EQ(changed, shown()) << column;
      for (int row = 0; row < 5; ++row) EXPECT_EQ(grid.rowOf(*grid.record(row)), row);
    }
  }
}

TEST_F(GridTest, ManyChangesAtOnceLeadToTheListThatARefillWouldMake) {
  std::mt19937 random(1);
  std::vector<Item> many(40);
  std::vector<Item*> all;
  for (Item& item : many) {
    item.name = QString::number(all.size());
    all.push_back(&item);
  }
  int latest = 0;
  const auto change = [&](Item& item) {
    item.amount = int(random() % 1000) * 10'000 + ++latest;  // no two are equal
    item.open = random() % 4;
  };
  std::ranges::for_each(many, change);
  const auto belongs = [](const Item& item) { return item.open; };
  const auto refill = [&] {
    std::vector<Item*> open;
    std::ranges::copy_if(all, std::back_inserter(open), [](const Item* item) { return item->open; });
    grid.setRecords(open);
  };
  grid.sortBy(Amount, Qt::DescendingOrder);
  refill();
  for (int round = 0; round < 300; ++round) {
    std::vector<Item*> changed;
    std::ranges::sample(all, std::back_inserter(changed), 1 + random() % 12, random);
    for (Item* item : changed) change(*item);
    grid.applyChanges(changed, belongs);
    const std::string shownNow = shown();
    refill();
    ASSERT_EQ(shownNow, shown()) << "round " << round;
  }
}

TEST_F(GridTest, RecordsThatAreGoneAreNeitherShownNorHandedOut) {
  click(1, Name);
  items[1].linked = false;
  EXPECT_EQ(grid.record(1), nullptr);
  EXPECT_TRUE(grid.selectedRecords().empty());
  bool clicked = false;
  QObject::connect(&grid, &GridView::cellClicked, [&] { clicked = true; });
  click(1, Button);
  EXPECT_FALSE(clicked);
  grid.grab();
  QApplication::processEvents();
  EXPECT_EQ(shown(), "Delta Charlie bravo Echo");
}

TEST_F(GridTest, ButtonsActOnTheRecordUnderThePress) {
  std::vector<std::pair<Item*, int>> clicks;
  QObject::connect(&grid, &GridView::cellClicked, [&](int row, int id) { clicks.emplace_back(grid.record(row), id); });
  click(2, Button);
  ASSERT_EQ(clicks.size(), 1u);
  EXPECT_EQ(clicks[0], (std::pair{&items[2], int(Button)}));

  // New rows push the list down between press and release.
  leave();
  mouse(QEvent::MouseButtonPress, at(2, Button));
  grid.setRecords({&items[3], &items[0], &items[1], &items[2]});
  mouse(QEvent::MouseButtonRelease, at(2, Button));
  EXPECT_EQ(clicks.size(), 1u);
  leave();
  grid.setRecords(records);

  items[2].open = false;
  click(2, Button);
  grid.setActionsLocked(true);
  click(1, Button);
  EXPECT_EQ(clicks.size(), 1u);
  grid.setActionsLocked(false);

  // A double click counts once.
  click(1, Button);
  mouse(QEvent::MouseButtonDblClick, at(1, Button));
  mouse(QEvent::MouseButtonRelease, at(1, Button));
  EXPECT_EQ(clicks.size(), 2u);
}

TEST_F(GridTest, AfterARowHasGoneFromUnderTheHandAnotherThatHasStayedHearsItAtOnce) {
  platform::TestClock clock;
  Item* clicked = nullptr;
  QObject::connect(&grid, &GridView::cellClicked, [&](int row, int) { clicked = grid.record(row); });
  const auto clickedAt = [&](int row) {
    clicked = nullptr;
    click(row, Button);
    return clicked;
  };
  grid.setAttribute(Qt::WA_UnderMouse);
  QCursor::setPos(grid.viewport()->mapToGlobal(at(2, Button)));
  ASSERT_EQ(clickedAt(2), &items[2]);
  records.erase(records.begin() + 2);
  hands::byItself([this] { grid.setRecords(records); });
  clock.advance(std::chrono::milliseconds(400));
  EXPECT_EQ(clickedAt(2), nullptr) << "another has come up there";
  EXPECT_EQ(clickedAt(3), nullptr) << "and there";
  EXPECT_EQ(clickedAt(1), &items[1]);
  clock.advance(std::chrono::milliseconds(300));
  EXPECT_EQ(clickedAt(2), &items[3]);
}

TEST_F(GridTest, RowsThatGoAndComeAgainByThemselvesStandWhereTheyWere) {
  grid.resize(400, 90);
  QApplication::processEvents();
  grid.verticalScrollBar()->setValue(2);
  hands::byItself([this] { grid.setRecords({}); });
  hands::byItself([this] { grid.setRecords(records); });
  EXPECT_EQ(grid.verticalScrollBar()->value(), 2);
}

TEST_F(GridTest, AListOfWhichOnlySomeRowsHaveComeAgainSaysSo) {
  QString reason = "Loading";
  grid.explainGaps([&] { return reason; });
  EXPECT_EQ(grid.whyIncomplete(), "") << "only asked for again";
  grid.setRecords({});
  EXPECT_EQ(grid.whyIncomplete(), "Loading");
  grid.setRecords({&items[0]});
  EXPECT_EQ(grid.whyIncomplete(), "Loading");
  reason.clear();
  EXPECT_EQ(grid.whyIncomplete(), "");
  reason = "Loading";
  EXPECT_EQ(grid.whyIncomplete(), "");
}

TEST_F(GridTest, ClicksKeepNoOrderForRowsThatComeIntoAnEmptyList) {
  grid.sortBy(Name, Qt::AscendingOrder);
  const std::string sorted = shown();
  grid.setFocus();
  click(2, Button);
  grid.setRecords({});
  grid.setRecords(records);
  EXPECT_EQ(shown(), sorted);
}

TEST_F(GridTest, AnImpatientHandThatClicksOnGetsNoOtherRow) {
  platform::TestClock clock;
  std::vector<Item*> clicks;
  QObject::connect(&grid, &GridView::cellClicked, [&](int row, int) { clicks.push_back(grid.record(row)); });
  grid.setAttribute(Qt::WA_UnderMouse);
  QCursor::setPos(grid.viewport()->mapToGlobal(at(2, Button)));
  click(2, Button);
  records.erase(records.begin() + 2);
  hands::byItself([this] { grid.setRecords(records); });
  for (int again = 0; again < 5; ++again) {
    clock.advance(std::chrono::milliseconds(350));
    click(2, Button);
  }
  EXPECT_EQ(clicks, std::vector{&items[2]});
  clock.advance(std::chrono::milliseconds(700));
  click(2, Button);
  EXPECT_EQ(clicks.back(), &items[3]) << "after a look at it";
}

// They may have looked at something else for minutes, as while a lost link was restored.
TEST_F(GridTest, AHandThatRestsOnARowMeansNoOtherThatHasComeThereSince) {
  platform::TestClock clock;
  Item* clicked = nullptr;
  QObject::connect(&grid, &GridView::cellClicked, [&](int row, int) { clicked = grid.record(row); });
  const auto clickedAt = [&](const QPoint& spot) {
    clock.advance(std::chrono::seconds(10));
    clicked = nullptr;
    mouse(QEvent::MouseButtonPress, spot);
    mouse(QEvent::MouseButtonRelease, spot);
    return clicked;
  };
  const QPoint spot = at(2, Button), trembling(1, 2), nextRow = at(3, Button);
  ASSERT_EQ(clickedAt(spot), &items[2]);
  leave();
  ASSERT_EQ(clickedAt(spot), &items[2]);
  {
    const platform::Turn reconnecting(platform::Turn::User);
    grid.setRecords({});
    QCursor::setPos(grid.viewport()->mapToGlobal(spot));
    QHoverEvent dialogHasGone(QEvent::HoverEnter, {0, 0}, {0, 0}, {-1, -1});
    QApplication::sendEvent(grid.viewport(), &dialogHasGone);
  }
  hands::byItself([this] { grid.setRecords({&items[4], &items[0], &items[1], &items[2], &items[3]}); });
  EXPECT_EQ(clickedAt(spot + trembling), nullptr);
  EXPECT_EQ(clickedAt(spot), &items[1]) << "after a look at it";
  hands::byItself([this] { grid.setRecords(records); });
  EXPECT_EQ(clickedAt(nextRow), &items[3]) << "who moves the mouse looks where to";
  grid.sortBy(Name, Qt::DescendingOrder);
  EXPECT_NE(clickedAt(nextRow), nullptr) << "as they have sorted it";
}

TEST_F(GridTest, AHandThatWasAwayWhileADialogStoodThereLooksAgain) {
  platform::TestClock clock;
  Item* clicked = nullptr;
  QObject::connect(&grid, &GridView::cellClicked, [&](int row, int) { clicked = grid.record(row); });
  const QPoint spot = at(2, Button);
  click(2, Button);
  QCursor::setPos(grid.viewport()->mapToGlobal(spot));
  QHoverEvent dialogHasCome(QEvent::HoverLeave, {-1, -1}, {-1, -1}, spot);
  QApplication::sendEvent(grid.viewport(), &dialogHasCome);
  QCursor::setPos(grid.viewport()->mapToGlobal(QPoint(-50, -50)));
  QEvent dialogHasGone(QEvent::WindowUnblocked);
  QApplication::sendEvent(&grid, &dialogHasGone);
  clock.advance(std::chrono::seconds(10));
  hands::byItself([this] { grid.setRecords({&items[4], &items[0], &items[1], &items[2], &items[3]}); });
  clock.advance(std::chrono::seconds(5));
  click(2, Button);
  EXPECT_EQ(clicked, &items[1]);
}

TEST_F(GridTest, ADoubleClickMeansTheRowThatTheHandHasComeToRestOn) {
  platform::TestClock clock;
  Item* chosen = nullptr;
  QObject::connect(&grid, &GridView::cellDoubleClicked, [&](int row, int) { chosen = grid.record(row); });
  const auto doubleClicked = [&](const QPoint& spot) {
    clock.advance(std::chrono::seconds(10));
    chosen = nullptr;
    mouse(QEvent::MouseButtonPress, spot);
    mouse(QEvent::MouseButtonRelease, spot);
    mouse(QEvent::MouseButtonDblClick, spot);
    mouse(QEvent::MouseButtonRelease, spot);
    return chosen;
  };
  const QPoint spot = at(2, Name);
  ASSERT_EQ(doubleClicked(spot), &items[2]);
  hands::byItself([this] { grid.setRecords({&items[0], &items[2], &items[3], &items[4]}); });
  EXPECT_EQ(doubleClicked(spot), nullptr);
  EXPECT_EQ(doubleClicked(spot), &items[3]) << "after a look at it";
}

TEST_F(GridTest, AClickRightAfterTheWholeListHasMovedIsNotForTheRowThatHasComeThere) {
  platform::TestClock clock;
  Item* clicked = nullptr;
  QObject::connect(&grid, &GridView::cellClicked, [&](int row, int) { clicked = grid.record(row); });
  QWidget window, page(&window);
  window.resize(500, 500);
  page.resize(450, 450);
  grid.setParent(&page);
  grid.show();
  window.show();
  QApplication::processEvents();
  const int halfRow = grid.rowHeight(0) / 2;
  for (QWidget* moved : {static_cast<QWidget*>(&grid), &page}) {
    for (const int step : {halfRow, -halfRow}) {
      clock.advance(std::chrono::seconds(1));
      for (const int y : {moved->y() + step, moved->y() + 2 * step}) moved->move(0, y);  // as layouts do
      QApplication::processEvents();
      clock.advance(std::chrono::milliseconds(500));
      click(2, Button);
      EXPECT_EQ(clicked, nullptr) << "moved by " << step;
      clock.advance(std::chrono::seconds(1));
      click(2, Button);
      EXPECT_EQ(std::exchange(clicked, nullptr), &items[2]) << "moved by " << step;
    }
  }
  grid.setParent(nullptr);
}

TEST_F(GridTest, NoRowMovesOrGoesUnderAMouseThatWorksWithTheButtonsInTheRows) {
  platform::TestClock clock;
  grid.sortBy(Amount, Qt::AscendingOrder);
  const std::string before = "Charlie Delta bravo Echo alpha";
  ASSERT_EQ(shown(), before);
  const auto changeAfterClick = [&] {
    items[0].amount = 4;
    items[3].open = true;
    grid.setRecords(records);
    QCursor::setPos(grid.viewport()->mapToGlobal(at(1, Button)));
    grid.setFocus();
    clock.advance(std::chrono::seconds(1));  // the user sees that rows have moved
    click(1, Button);
    items[0].amount = 1000;
    items[3].open = false;
    grid.applyChanges({&items[0], &items[3]}, [](const Item& item) { return item.open; });
    return shown();
  };
  const std::string after = "Charlie Echo Delta alpha";
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"the mouse has left", [this] { leave(); }},
      {"some time has passed", [&] { clock.advance(std::chrono::seconds(10)); }},
  };
  for (const auto& [what, end] : ends) {
    EXPECT_EQ(changeAfterClick(), before) << what;
    click(2, Button);
    EXPECT_EQ(shown(), before) << "a click on what has ended";
    end();
    EXPECT_EQ(shown(), after) << what;
  }
}

TEST_F(GridTest, KeysReachCellsAndRows) {
  std::vector<std::pair<Item*, int>> clicks;
  QObject::connect(&grid, &GridView::cellClicked, [&](int row, int id) { clicks.emplace_back(grid.record(row), id); });
  QObject::connect(&grid, &GridView::cellTicked, [&](int row, int, bool on) { grid.record(row)->seen = on; });
  grid.choose(1);
  press(Qt::Key_Right);
  press(Qt::Key_Right);
  press(Qt::Key_Space);
  ASSERT_EQ(clicks.size(), 1u);
  EXPECT_EQ(clicks[0], (std::pair{&items[1], int(Button)}));
  press(Qt::Key_Right);
  press(Qt::Key_Space);
  EXPECT_TRUE(items[1].seen);
  press(Qt::Key_End);
  EXPECT_EQ(grid.selectedRecord(), &items[4]);
  press(Qt::Key_Home);
  EXPECT_EQ(grid.selectedRecord(), &items[0]);
  press(Qt::Key_B);  // a hotkey of someone else
  EXPECT_EQ(grid.selectedRecord(), &items[0]);
}

TEST_F(GridTest, AnEmptyCellIsReadAsEmptyAndASignByItsHead) {
  items[0].name.clear();
  const auto spoken = [this](int column) {
    const QAbstractItemModel& model = *grid.model();
    return model.index(0, column).data(Qt::AccessibleTextRole).toString();
  };
  EXPECT_EQ(spoken(Name), "");
  EXPECT_EQ(spoken(Button), "Go");
}

TEST_F(GridTest, BoxesTurnOverOnlyWhenTheyAreHit) {
  QObject::connect(&grid, &GridView::cellTicked, [&](int row, int, bool on) { grid.record(row)->seen = on; });
  const QRect cell = grid.visualRect(grid.model()->index(0, Seen));
  for (const QPoint& pos : {QPoint(cell.right() - 3, cell.center().y()), QPoint(cell.left() + 10, cell.center().y())}) {
    EXPECT_FALSE(items[0].seen);
    mouse(QEvent::MouseButtonPress, pos);
    mouse(QEvent::MouseButtonRelease, pos);
  }
  EXPECT_TRUE(items[0].seen);
}

TEST_F(GridTest, DraggingSelectsOnlyWhereAsked) {
  const auto drag = [this] {
    mouse(QEvent::MouseButtonPress, at(4, Name));
    mouse(QEvent::MouseMove, at(3, Name));
    mouse(QEvent::MouseMove, at(1, Name));
    mouse(QEvent::MouseButtonRelease, at(1, Name));
  };
  drag();
  EXPECT_EQ(grid.selectedRows(), std::vector{4});
  grid.setDragSelects(true);
  drag();
  EXPECT_EQ(grid.selectedRows(), (std::vector{1, 2, 3, 4}));
}

TEST_F(GridTest, ZoomGoesThereAndBack) {
  const int row = grid.rowHeight(0), width = grid.columnWidth(Name);
  grid.setColumnShown(Amount, false);
  grid.SetFontScale(20, 1.6);
  EXPECT_EQ(grid.rowHeight(0), look::kSizes[1].row);
  EXPECT_EQ(grid.columnWidth(Name), 142);
  EXPECT_TRUE(grid.isColumnHidden(Amount));
  grid.SetFontScale(-1, 1);
  EXPECT_EQ(grid.rowHeight(0), row);
  EXPECT_EQ(grid.columnWidth(Name), width);
}

TEST_F(GridTest, LayoutOutlivesTheColumns) {
  grid.restoreColumnLayout("Col_0,3,45;Col_1,1,120;");
  EXPECT_EQ(grid.horizontalHeader()->logicalIndex(2), Button);
  EXPECT_EQ(grid.columnLayout().toStdString(), "Col_0,3,45;Col_1,1,120;Level,S;");
  grid.setColumnShown(Name, false);
  grid.setColumnShown(Button, false);  // the last one stays
  EXPECT_EQ(grid.columnLayout().toStdString(), "Col_0,3,45;Level,S;");
  grid.resetColumns();
  EXPECT_EQ(grid.columnLayout().toStdString(), "Col_0,1,100;Col_1,2,80;Col_2,3,30;Col_3,4,60;Level,S;");
}

TEST_F(GridTest, ExportsEveryRowInTheOrderGiven) {
  items[2].name = "Charlie, Ltd";
  items[0].linked = false;
  grid.sortBy(Name, Qt::AscendingOrder);
  grid.setColumnShown(Amount, false);
  const QStringList lines = grid.csvLines();
  EXPECT_EQ(lines.join(u'\n').toStdString(),
            "Name,Amount,Go,Seen\nalpha,1234.50,,seen\nCharlie Ltd,-20.00,,seen\nbravo,5.00,,seen\nEcho,999.00,,seen");
}

TEST_F(GridTest, KeepsThePlaceInALongList) {
  std::vector<Item> many(500);
  for (int i = 0; i < 500; ++i) many[i].name = QString::number(i);
  std::vector<Item*> all;
  for (Item& item : many) {
    item.name = QString::number(all.size());
    all.push_back(&item);
  }
  grid.setRecords({all.begin() + 10, all.end()});
  grid.verticalScrollBar()->setValue(100);
  grid.setRecords(all);
  EXPECT_EQ(grid.record(grid.rowAt(0))->name, "110");
}

TEST_F(GridTest, ARefillLeavesInViewWhatTheUserHasScrolledTo) {
  grid.resize(150, 80);
  QApplication::processEvents();
  grid.choose(4);
  grid.verticalScrollBar()->setValue(0);
  grid.horizontalScrollBar()->setValue(110);
  grid.setRecords(records);
  EXPECT_EQ(grid.verticalScrollBar()->value(), 0);
  press(Qt::Key_Up);
  EXPECT_EQ(grid.horizontalScrollBar()->value(), 110);
  press(Qt::Key_Left);
  EXPECT_EQ(grid.horizontalScrollBar()->value(), 0);
}

TEST_F(GridTest, AListSortedByItsHeadBeginsWithTheFirstRowWhateverIsSelected) {
  grid.resize(400, 80);
  QApplication::processEvents();
  click(0, Name);
  for (const char* first : {"Charlie", "alpha"}) {
    emit grid.horizontalHeader()->sectionClicked(Amount);
    EXPECT_EQ(grid.record(grid.rowAt(0))->name, first);
    grid.setRecords(records);  // prices move on
    EXPECT_EQ(grid.record(grid.rowAt(0))->name, first);
  }
  EXPECT_EQ(grid.selectedRecords(), std::vector{&items[0]});
}

TEST_F(GridTest, NoRowsMoveAfterAClickOnTheLowestOneThatIsHalfHidden) {
  const int row = grid.verticalHeader()->defaultSectionSize();
  grid.resize(400, grid.height() - grid.viewport()->height() + 3 * row + row / 2);
  QApplication::processEvents();
  const QPoint onHalfRow{at(3, Name).x(), 3 * row + 2};
  mouse(QEvent::MouseButtonPress, onHalfRow);
  mouse(QEvent::MouseButtonRelease, onHalfRow);
  ASSERT_EQ(grid.selectedRows(), std::vector{3});
  letTimePass(QApplication::doubleClickInterval() + 150);
  EXPECT_EQ(grid.rowAt(0), 0) << "after the time of a double click";
  grid.setRecords(records);
  EXPECT_EQ(grid.rowAt(0), 0);
  Item above{"Above"};  // pushes it out of sight
  records.insert(records.begin(), &above);
  grid.setRecords(records);
  EXPECT_LE(grid.visualRect(grid.model()->index(4, Name)).bottom(), grid.viewport()->height());
  grid.setRecords({});
}

TEST_F(GridTest, AChosenRowIsShownThoughTheFirstColumnIsHidden) {
  grid.resize(400, 80);
  grid.setColumnShown(Name, false);
  QApplication::processEvents();
  grid.choose(4);
  EXPECT_GT(grid.verticalScrollBar()->value(), 0);
  press(Qt::Key_Home);
  EXPECT_EQ(grid.verticalScrollBar()->value(), 0);
}

TEST_F(GridTest, ARowThatIsChosenBeforeTheListAppearsPushesNoOtherOutOfView) {
  RecordGrid<Item> fresh;
  fresh.setColumns(columns());
  fresh.setRecords(records);
  fresh.resize(400, 80);
  fresh.choose(1);
  fresh.show();
  QApplication::processEvents();
  EXPECT_EQ(fresh.rowAt(0), 0);
}
