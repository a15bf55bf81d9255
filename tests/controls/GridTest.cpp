#include <gtest/gtest.h>

#include <QHeaderView>
#include <QHelpEvent>
#include <QMenu>
#include <QMouseEvent>
#include <QScrollBar>
#include <QToolTip>

#include "controls/grid/GridTraits.h"
#include "controls/grid/RecordGrid.h"
#include "core/Format.h"
#include "platform/Clock.h"
#include "platform/windows/Application.h"
#include "platform/windows/Hand.h"
#include "support/Hands.h"
#include "support/Wait.h"

using namespace std::chrono_literals;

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

  // Another window.
  static void use(QWidget& other) {
    const QPoint at(700, 500);
    QCursor::setPos(at);
    QMouseEvent event(QEvent::MouseButtonPress, other.mapFromGlobal(at), at, Qt::LeftButton, Qt::LeftButton, {});
    QApplication::sendEvent(&other, &event);
  }
  static bool isOpen(const Item& item) { return item.open; }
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
    hands::stamp(event);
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

TEST_F(GridTest, TheArrowsGoOnFromARowThatHasBeenPutAway) {
  enum { Delta, Alpha, Charlie, Bravo, Echo };
  const struct {
    int gone;
    Item *up, *down;  // past the end there is none
  } cases[] = {
      {Charlie, &items[Alpha], &items[Bravo]}, {Echo, &items[Bravo], nullptr}, {Delta, nullptr, &items[Alpha]}};
  for (const auto& [gone, up, down] : cases) {
    for (const auto& [key, next] : {std::pair(Qt::Key_Up, up), {Qt::Key_Down, down}}) {
      grid.setRecords(records);
      grid.choose(gone);
      std::vector<Item*> left = records;
      left.erase(left.begin() + gone);
      grid.setRecords(left);
      EXPECT_EQ(grid.selectedRecord(), nullptr);
      press(key);
      EXPECT_EQ(grid.selectedRecord(), next) << gone << key;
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

  click(1, Name);
  for (int twice = 0; twice < 2; ++twice) click(3, Name, Qt::ControlModifier);
  EXPECT_EQ(grid.selectedRows(), std::vector{1});
  press(Qt::Key_Down);
  EXPECT_EQ(grid.selectedRows(), std::vector{2}) << "and not from a row that is no longer selected";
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
  mouse(QEvent::MouseButtonPress, at(2, Button));
  grid.setRecords({&items[3], &items[0], &items[1], &items[2]});
  mouse(QEvent::MouseButtonRelease, at(2, Button));
  EXPECT_EQ(clicks.size(), 1u);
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

TEST_F(GridTest, ALowListSaysWholeWhyItIsEmpty) {
  grid.horizontalHeader()->hide();
  grid.setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  grid.setRecords({});
  grid.explainEmptiness([] { return QStringLiteral("No records"); });
  const auto writtenLines = [this](int height) {
    grid.resize(400, height);
    const QImage picture = grid.viewport()->grab().toImage();
    int lines = 0;
    for (int y = 0; y < picture.height(); ++y)
      for (int x = 0, before = lines; x < picture.width() && lines == before; ++x)
        lines += picture.pixelColor(x, y).lightness() < 160;
    return lines;
  };
  const int whole = writtenLines(200);
  EXPECT_GT(whole, 5);
  EXPECT_EQ(writtenLines(grid.verticalHeader()->defaultSectionSize() * 3 / 2), whole);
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

TEST_F(GridTest, RowsStayWhereTheyAreWhileTheHandIsAtWorkHere) {
  platform::TestClock clock;
  QWidget elsewhere;
  Item fresh{"Foxtrot", 6};
  const std::string before = "Charlie Delta bravo Echo alpha", after = "Charlie Foxtrot Echo Delta alpha";
  const std::pair<const char*, std::function<void()>> touches[] = {
      {"a key", [this] { press(Qt::Key_Shift); }},
      {"a click", [this] { click(0, Name); }},
      {"a movement", [this] { mouse(QEvent::MouseMove, at(4, Name)); }},
  };
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"after a rest", [&] { clock.advance(2s); }},
      {"elsewhere", [&] { use(elsewhere); }},
  };
  for (const auto& [how, touch] : touches) {
    for (const auto& [when, end] : ends) {
      SCOPED_TRACE(testing::Message() << how << ", " << when);
      items[0].amount = items[3].amount = 5;
      items[3].open = true;
      grid.setRecords(records);
      grid.sortBy(Amount, Qt::AscendingOrder);
      grid.setFocus();
      ASSERT_EQ(shown(), before);
      clock.advance(2s);
      touch();
      items[0].amount = 1000;
      items[3].open = false;
      hands::byItself([&] { grid.applyChanges({&items[0], &items[3], &fresh}, isOpen); });
      EXPECT_EQ(shown(), before + " Foxtrot");
      end();
      QApplication::processEvents();
      EXPECT_EQ(shown(), after);
    }
  }
}

TEST_F(GridTest, ARowThatIsShownByItselfScrollsNothingUnderTheHand) {
  grid.resize(400, 90);
  click(0, Name);
  hands::byItself([&] {
    grid.applyChanges({&items[4]}, isOpen);
    grid.scrollTo(grid.model()->index(4, 0));
  });
  EXPECT_EQ(grid.verticalScrollBar()->value(), 0);
}

TEST_F(GridTest, WhatTheUserHasSelectedStaysUntilTheySelectSomethingElseOrLeave) {
  platform::TestClock clock;
  QWidget elsewhere;
  const std::pair<std::function<void()>, Item*> ends[] = {
      {[&] {
         click(0, Name);
         clock.advance(2s);
       },
       &items[0]},
      {[&] { use(elsewhere); }, nullptr},
  };
  for (const auto& [end, selected] : ends) {
    items[3].open = true;
    grid.setRecords(records);
    click(3, Name);
    clock.advance(10s);
    items[3].open = false;
    for (int i = 0; i < 2; ++i) hands::byItself([&] { grid.applyChanges({&items[3]}, isOpen); });
    EXPECT_EQ(grid.selectedRecord(), &items[3]);
    end();
    QApplication::processEvents();
    EXPECT_EQ(shown(), "Delta alpha Charlie Echo");
    EXPECT_EQ(grid.selectedRecord(), selected) << "never another in its place";
  }
}

TEST_F(GridTest, AChoiceIsUncertainWhenAnotherRowMayHaveBeenMeant) {
  platform::TestClock clock;
  QWidget elsewhere;
  const auto lose = [this](const Item* gone) {
    std::vector<Item*> left = records;
    std::erase(left, gone);
    hands::byItself([&] { grid.setRecords(left); });
  };
  const auto isCertain = [&](int row) {
    click(row, Name);
    return grid.choice().isCertain();
  };
  const auto begin = [&] {
    use(elsewhere);
    grid.setRecords(records);
    clock.advance(10s);
  };
  begin();
  lose(&items[2]);
  clock.advance(900ms);
  EXPECT_TRUE(isCertain(1)) << "nothing has moved there";
  EXPECT_FALSE(isCertain(2)) << "another one stood there a moment ago";
  begin();
  lose(&items[2]);
  clock.advance(platform::kTimeToReach);
  EXPECT_TRUE(isCertain(2));
  begin();
  lose(&items[2]);
  clock.advance(platform::kTimeToReach);
  {
    const QScopedValueRollback pause(hands::late, std::chrono::milliseconds(1s));
    EXPECT_FALSE(isCertain(2)) << "the program has stood still since the click";
  }

  begin();
  Item own{"Own"};
  hands::byItself([&] { grid.setRecords({&own, &items[0], &items[1], &items[2]}); });
  EXPECT_FALSE(isCertain(2)) << "a new one has pushed it down, be it their own";

  begin();
  std::vector<Item*> next = records;
  next.back() = &own;
  lose(records.back());
  hands::byItself([&] { grid.setRecords(next); });
  EXPECT_FALSE(isCertain(int(next.size()) - 1)) << "the last one has gone, and a new one has come to its place";

  begin();
  const QSize size = grid.size();
  grid.resize(400, 90);
  hands::byItself([&] { grid.scrollTo(grid.model()->index(4, 0)); });
  EXPECT_GT(grid.verticalScrollBar()->value(), 0);
  EXPECT_FALSE(isCertain(4)) << "the list has scrolled to it by itself";
  grid.resize(size);

  begin();
  grid.sortBy(Amount, Qt::AscendingOrder);
  mouse(QEvent::MouseMove, at(4, Name));
  Item waiting{"Waiting", -1};
  hands::byItself([&] { grid.applyChanges({&waiting}, isOpen); });
  clock.advance(2s);
  QApplication::processEvents();
  EXPECT_FALSE(isCertain(3)) << "it has waited at the end, and moves the others only now";
  grid.sortBy(-1, Qt::AscendingOrder);

  begin();
  click(2, Name);
  clock.advance(10s);
  lose(&items[1]);
  clock.advance(10s);
  EXPECT_FALSE(isCertain(2)) << "the hand has rested on the row before";
  EXPECT_TRUE(isCertain(2)) << "now it is that one";
  click(0, Name, Qt::ShiftModifier);
  EXPECT_TRUE(grid.choice().isCertain()) << "a range is what Shift selects";

  begin();
  {
    const platform::Turn user(platform::Turn::User);
    grid.sortBy(Amount, Qt::DescendingOrder);
  }
  EXPECT_TRUE(isCertain(1)) << "they have sorted it themselves";
  {
    const QScopedValueRollback pause(hands::late, std::chrono::milliseconds(1s));
    EXPECT_FALSE(isCertain(0)) << "pressed before the list was sorted";
  }
  grid.sortBy(-1, Qt::AscendingOrder);

  begin();
  click(3, Name);
  clock.advance(10s);
  hands::byItself([&] { grid.setRecords({&items[3], &items[1], &items[2], &items[0]}); });
  QTest::keyClick(&grid, Qt::Key_Down);
  EXPECT_EQ(grid.selectedRecord(), &items[1]);
  EXPECT_FALSE(grid.choice().isCertain()) << "it has stood there before, but not below the selected one";

  grid.choice().trust();
  emit platform::Application::hand().clickLost(grid.viewport());
  EXPECT_FALSE(grid.choice().isCertain());
  grid.choice().trust();
  EXPECT_TRUE(grid.choice().isCertain());
}

TEST_F(GridTest, KeysReachCellsAndRows) {
  std::vector<std::pair<Item*, int>> clicks;
  QObject::connect(&grid, &GridView::cellClicked, [&](int row, int id) { clicks.emplace_back(grid.record(row), id); });
  QObject::connect(&grid, &GridView::cellTicked, [&](int row, int, bool on) { grid.record(row)->seen = on; });
  grid.choose(1);
  press(Qt::Key_Right);
  press(Qt::Key_Right);
  press(Qt::Key_Space);
  QKeyEvent held(QEvent::KeyPress, Qt::Key_Space, Qt::NoModifier, QStringLiteral(" "), true);
  QCoreApplication::sendEvent(grid.window()->windowHandle(), &held);
  ASSERT_EQ(clicks.size(), 1u) << "a key that is held presses once";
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

TEST_F(GridTest, ARowIsReadWithoutItsButtonsWhichHaveTheirHeads) {
  items[0].name.clear();
  const auto spoken = [this](int column) {
    const QAbstractItemModel& model = *grid.model();
    return model.index(0, column).data(Qt::AccessibleTextRole).toString();
  };
  EXPECT_EQ(spoken(Name), "");
  EXPECT_EQ(spoken(Button), "");
  EXPECT_EQ(grid.model()->headerData(Button, Qt::Horizontal, Qt::AccessibleTextRole), "Go");
}

TEST_F(GridTest, AColumnWhoseHeadDoesNotTellWhatItsButtonsDoSaysSoWhereverItIsMet) {
  std::vector<ColumnSpec<Item>> all = columns();
  all[Button] = {.id = Button,
                 .title = QStringLiteral(".."),
                 .width = 26,
                 .trait = CGridColumnButtonTrail{},
                 .tip = QStringLiteral("Copy Order")};
  grid.setColumns(all);
  const QAbstractItemModel& model = *grid.model();
  EXPECT_EQ(model.headerData(Button, Qt::Horizontal), "..");
  EXPECT_EQ(model.headerData(Button, Qt::Horizontal, Qt::ToolTipRole), "Copy Order");
  EXPECT_EQ(model.headerData(Button, Qt::Horizontal, Qt::AccessibleTextRole), "Copy Order");

  const QPoint cell = at(0, Button);
  QHelpEvent rest(QEvent::ToolTip, cell, grid.viewport()->mapToGlobal(cell));
  QApplication::sendEvent(grid.viewport(), &rest);
  EXPECT_EQ(QToolTip::text(), "Copy Order");

  emit grid.horizontalHeader()->customContextMenuRequested({});
  QStringList entries;
  for (const QAction* entry : grid.findChild<QMenu*>()->actions()) entries << entry->text();
  EXPECT_TRUE(entries.contains(u"Copy Order")) << qPrintable(entries.join(u'|'));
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
