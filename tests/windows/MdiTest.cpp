#include "platform/windows/MdiArea.h"

#include <gmock/gmock.h>

#include <QAccessible>
#include <QDialog>
#include <QLabel>
#include <QLineEdit>
#include <QMainWindow>
#include <QMenu>
#include <QPushButton>
#include <QScreen>
#include <QScrollArea>
#include <QScrollBar>
#include <QTest>
#include <QToolTip>
#include <QVBoxLayout>

#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/KeyboardStays.h"
#include "platform/windows/Placement.h"
#include "tests/support/Hands.h"
#include "tests/support/Wait.h"

using namespace platform;
using testing::Each;
using testing::ElementsAre;

namespace {

struct Pad : MdiFrame {
  Pad(MdiArea& area, const char* name, QRect place) : MdiFrame(area) {
    auto* form = new QWidget;
    form->setWindowTitle(name);
    auto* rows = new QVBoxLayout(form);
    for (QLineEdit*& edit : edits) rows->addWidget(edit = new QLineEdit(form));
    setContent(form);
    setPlace(place);
    activate();
  }
  CaptionButtons captionButtons() const override {
    return {.zoom = true, .help = true, .level = zoom, .tips = {"small", "medium", "large", "help"}};
  }
  void zoomPressed(int level) override { zoom = level; }
  void helpPressed() override { ++helped; }
  void OnMDIActivate() override { activations.push_back(title().toStdString()); }

  // Button 0 is the close box; the others follow to the left.
  void click(int button) {
    QWidget* caption = childAt(width() / 2, 12);
    const int x = caption->width() - 12 - 21 * button - (button ? 4 : 0);
    QTest::mouseClick(caption, Qt::LeftButton, {}, {x, 10});
  }

  static inline std::vector<std::string> activations;
  QLineEdit* edits[3];
  int zoom = 0, helped = 0;
};

struct Mdi : testing::Test {
  void SetUp() override {
    Pad::activations.clear();
    main.setCentralWidget(area);
    main.resize(800, 600);
    main.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&main));
  }
  std::vector<std::string> order() const {
    std::vector<std::string> names;
    for (MdiFrame* frame : area->frames()) names.push_back(frame->title().toStdString());
    return names;
  }
  // Nobody has asked for it.
  void byMessage(const std::function<void()>& work) {
    struct : MessageTarget {
      const std::function<void()>* work;
      qintptr onMessage(Message&) override { return (*work)(), std::exchange(isDone, true); }
      bool isDone = false;
    } answer;
    answer.work = &work;
    QTimer::singleShot(0, [&] { post(answer.targetId(), 1); });
    ASSERT_TRUE(waitFor([&] { return answer.isDone; }));
  }

  QMainWindow main;
  MdiArea* area = new MdiArea;
};

}  // namespace

TEST_F(Mdi, TheActiveFrameIsTheOneTheUserWorksIn) {
  auto* a = new Pad(*area, "a", {0, 0, 200, 200});
  auto* b = new Pad(*area, "b", {210, 0, 200, 200});
  auto* c = new Pad(*area, "c", {420, 0, 200, 200});
  a->edits[2]->setFocus();
  EXPECT_EQ(area->activeFrame(), a);
  EXPECT_THAT(order(), ElementsAre("a", "c", "b"));

  // A click into a field gives the focus to that field alone, without a stop at the last one.
  int lost = 0;
  QObject::connect(b->edits[0], &QLineEdit::editingFinished, [&] { ++lost; });
  QTest::mouseClick(b->edits[1], Qt::LeftButton);
  EXPECT_TRUE(b->edits[1]->hasFocus());
  EXPECT_EQ(lost, 0);

  // A hidden frame is never active, nor is a minimised one; the frame below comes back with its last field.
  b->hide();
  EXPECT_EQ(area->activeFrame(), a);
  EXPECT_TRUE(a->edits[2]->hasFocus());
  a->setState(MdiFrame::State::Minimised);
  EXPECT_EQ(area->activeFrame(), c);
  c->hide();
  EXPECT_EQ(area->activeFrame(), nullptr);
  EXPECT_THAT(order(), ElementsAre("c", "b", "a"));
  b->activate();
  EXPECT_TRUE(b->isVisible() && b->edits[1]->hasFocus());
  EXPECT_THAT(Pad::activations, ElementsAre("a", "b", "c", "a", "b", "a", "c", "b"));
}

TEST_F(Mdi, TabStaysInItsFrame) {
  auto* a = new Pad(*area, "a", {0, 0, 200, 200});
  new Pad(*area, "b", {210, 0, 200, 200});
  a->edits[2]->setFocus();
  QTest::keyClick(main.windowHandle(), Qt::Key_Tab);
  EXPECT_TRUE(a->edits[0]->hasFocus());
  QTest::keyClick(main.windowHandle(), Qt::Key_Backtab, Qt::ShiftModifier);
  EXPECT_TRUE(a->edits[2]->hasFocus());
}

TEST_F(Mdi, AScreenReaderNamesTheFrameThatTheKeyboardComesInto) {
  const QAccessibleInterface* frame = QAccessible::queryAccessibleInterface(new Pad(*area, "a", {0, 0, 200, 200}));
  EXPECT_EQ(frame->role(), QAccessible::Form) << "of a group, Orca reads out all sentences";
  EXPECT_EQ(frame->text(QAccessible::Name), "a");
}

TEST_F(Mdi, PlacesDoNotDriftWithTheScrollBars) {
  auto* pad = new Pad(*area, "a", {900, -40, 200, 200});
  QScrollBar* bar = area->horizontalScrollBar();
  EXPECT_TRUE(waitFor([&] { return bar->isVisible() && area->verticalScrollBar()->isVisible(); }));
  bar->setValue(bar->maximum());
  EXPECT_EQ(pad->place(), QRect(900, -40, 200, 200));
  EXPECT_LE(pad->geometry().right(), area->viewport()->width() + 4);
  const QRect seen = pad->geometry();
  pad->setState(MdiFrame::State::Maximised);
  EXPECT_EQ(pad->geometry(), area->viewport()->rect());
  EXPECT_FALSE(bar->isVisible());
  pad->setState(MdiFrame::State::Normal);
  EXPECT_EQ(pad->place(), QRect(900, -40, 200, 200));
  EXPECT_EQ(pad->geometry(), seen);
  pad->setPlace({0, 0, 200, 200});
  EXPECT_TRUE(waitFor([&] { return !bar->isVisible(); }));
}

TEST_F(Mdi, ScrollBarsGoWhenTheUserScrollsBackFromWhereNothingIsLeft) {
  const int away = area->width();
  auto* pad = new Pad(*area, "a", {away, 100, 300, 200});
  QScrollBar* bar = area->horizontalScrollBar();
  ASSERT_TRUE(waitFor([&] { return bar->isVisible(); }));
  bar->setValue(bar->maximum());
  QWidget* caption = pad->childAt(150, 12);
  const QPoint hold(60, 10);
  QTest::mousePress(caption, Qt::LeftButton, {}, hold);
  QTest::mouseMove(caption, hold - QPoint(away, 0));
  QTest::mouseRelease(caption, Qt::LeftButton, {}, hold);
  EXPECT_LT(pad->place().right(), away);
  EXPECT_GT(bar->value(), 0) << "what the user sees stays where it is";
  bar->setValue(0);
  EXPECT_TRUE(waitFor([&] { return !bar->isVisible(); }));
}

TEST_F(Mdi, ScrollBarsGoWhenTheFramesFitWithoutThem) {
  const QRect room = area->sight();
  auto* pad = new Pad(*area, "a", room);
  for (const QSize over :
       {QSize(1, 0), QSize(0, 0), QSize(-30, 1), QSize(1, -30), QSize(0, 0), QSize(-5, 1), QSize(0, 0)}) {
    pad->setPlace({QPoint(), room.size() + over});
    EXPECT_TRUE(waitFor([&] { return (area->viewport()->size() == room.size()) == over.isNull(); }, 2000));
  }
}

TEST_F(Mdi, TheLettersInTheCaptionSayWhatTheyDo) {
  const auto* pad = new Pad(*area, "a", {0, 0, 300, 200});
  QWidget* caption = pad->childAt(150, 12);
  QStringList tips;
  for (int x = caption->width() - 5; x > 0; x -= 5) {
    QTest::mouseMove(caption, {x, 10});
    if (tips.isEmpty() || tips.last() != caption->toolTip()) tips << caption->toolTip();
  }
  EXPECT_EQ(tips, QStringList({"", "help", "large", "medium", "small", ""}));
}

TEST_F(Mdi, TheCaptionMovesAndItsButtonsAct) {
  auto* pad = new Pad(*area, "a", {100, 100, 300, 200});
  QWidget* caption = pad->childAt(150, 12);
  const QPoint hold(60, 10);
  QTest::mousePress(caption, Qt::LeftButton, {}, hold);
  QTest::mouseMove(caption, hold + QPoint(30, 20));
  QTest::mouseRelease(caption, Qt::LeftButton, {}, hold);
  EXPECT_EQ(pad->place(), QRect(130, 120, 300, 200));

  pad->click(3);
  EXPECT_EQ(pad->helped, 1);
  pad->click(4);
  EXPECT_EQ(pad->zoom, 2);
  pad->click(6);
  EXPECT_EQ(pad->zoom, 0);
  pad->click(1);
  EXPECT_EQ(pad->state(), MdiFrame::State::Maximised);
  pad->click(1);
  EXPECT_EQ(pad->state(), MdiFrame::State::Normal);
  pad->click(2);
  EXPECT_EQ(pad->state(), MdiFrame::State::Minimised);
  pad->activate();

  // Locked: nothing of the system's works, the window's own buttons do.
  pad->setLocked(true);
  pad->click(1);
  EXPECT_EQ(pad->helped, 2);
  QTest::mousePress(caption, Qt::LeftButton, {}, hold);
  QTest::mouseMove(caption, hold + QPoint(30, 20));
  QTest::mouseRelease(caption, Qt::LeftButton, {}, hold);
  EXPECT_EQ(pad->place(), QRect(130, 120, 300, 200));
  pad->click(0);
  QCoreApplication::processEvents();
  EXPECT_EQ(area->frames().size(), 1u);
  pad->setLocked(false);
  pad->click(0);
  EXPECT_TRUE(waitFor([&] { return area->frames().empty(); }));
}

TEST_F(Mdi, TheBorderSizesButNotBelowWhatTheContentNeeds) {
  auto* pad = new Pad(*area, "a", {100, 100, 400, 300});
  const auto pull = [&](QPoint from, QPoint by) {
    QTest::mousePress(pad, Qt::LeftButton, {}, from);
    QTest::mouseMove(pad, from + by);
    QTest::mouseRelease(pad, Qt::LeftButton, {}, from + by);
  };
  pull({2, 150}, {-20, 5});
  EXPECT_EQ(pad->place(), QRect(80, 100, 420, 300));
  pull({pad->width() - 2, pad->height() - 2}, {10, 10});
  EXPECT_EQ(pad->place(), QRect(80, 100, 430, 310));
  pull({2, 2}, {1000, 1000});
  EXPECT_EQ(pad->place().bottomRight(), QPoint(509, 409));
  EXPECT_GE(pad->content()->height(), pad->content()->minimumSizeHint().height());
  pull({pad->width() - 2, pad->height() - 2}, {5000, 5000});
  EXPECT_EQ(pad->place().bottomRight(), area->sight().bottomRight()) << "as far as the desktop goes";
  EXPECT_FALSE(area->verticalScrollBar()->isVisible());

  pad->setSizable(false);
  const QRect before = pad->place();
  pull({0, 50}, {-20, 0});
  EXPECT_EQ(pad->place(), before);
}

TEST_F(Mdi, AFrameIsNoLongerHeldWhenADialogHasHadTheRelease) {
  auto* pad = new Pad(*area, "a", {100, 100, 300, 200});
  const auto move = [](QWidget* over, const QPoint& to, Qt::MouseButtons held) {
    QMouseEvent event(QEvent::MouseMove, to, over->mapToGlobal(to), Qt::NoButton, held, {});
    QCoreApplication::sendEvent(over, &event);
  };
  for (QWidget* part : {pad->childAt(150, 12), static_cast<QWidget*>(pad)}) {
    const QPoint hold(60, part == pad ? pad->height() - 2 : 10);
    QTest::mousePress(part, Qt::LeftButton, {}, hold);
    move(part, hold + QPoint(0, 20), Qt::LeftButton);
    const QRect moved = pad->place();
    EXPECT_EQ(moved.bottom(), part == pad ? 339 : 319);
    move(part, hold + QPoint(0, 50), Qt::NoButton);
    move(part, hold + QPoint(0, 80), Qt::LeftButton);
    EXPECT_EQ(pad->place(), moved);
    QTest::mouseRelease(part, Qt::LeftButton, {}, hold);
  }
}

TEST_F(Mdi, EscapeIsForWhatTheMouseHolds) {
  struct : KeyTaker {
    int keys = 0;
    bool takeKey(const QKeyEvent&) override { return ++keys; }
  } hotkeys;
  static_cast<Application*>(qApp)->setMainKeyTaker(&hotkeys);
  auto* pad = new Pad(*area, "a", {100, 100, 300, 200});
  QWindow* window = main.windowHandle();
  for (const QPoint& hold : {QPoint(60, 12), QPoint(60, pad->height() - 5)}) {
    const QPoint at = pad->mapTo(&main, hold);
    QTest::mousePress(window, Qt::LeftButton, {}, at);
    QTest::mouseMove(window, at + QPoint(0, 20));
    EXPECT_EQ(pad->place().bottom(), 319);
    QTest::keyClick(window, Qt::Key_Escape);
    QTest::mouseMove(window, at + QPoint(0, 40));
    EXPECT_EQ(pad->place(), QRect(100, 100, 300, 200));
    QTest::mouseRelease(window, Qt::LeftButton, {}, at + QPoint(0, 40));
  }
  const QPoint inside = pad->mapTo(&main, pad->rect().center());
  QTest::mousePress(window, Qt::LeftButton, {}, inside);
  QTest::keyClick(window, Qt::Key_Escape);
  QTest::mouseRelease(window, Qt::LeftButton, {}, inside);
  EXPECT_EQ(hotkeys.keys, 0);
  QTest::keyClick(window, Qt::Key_Escape);
  EXPECT_EQ(hotkeys.keys, 1);
  static_cast<Application*>(qApp)->setMainKeyTaker(nullptr);
}

TEST_F(Mdi, AFrameThatGrowsStaysInSightAndReturnsToItsPlace) {
  auto* pad = new Pad(*area, "a", {0, 0, 200, 200});
  pad->setSizable(false);
  pad->fitContent();
  const QSize small = pad->place().size(), room = area->sight().size();
  const auto grow = [&](int width) {
    pad->edits[0]->setMinimumWidth(width);
    pad->content()->layout()->activate();
    pad->adaptToContent();
  };
  const QRect atTheEdge(QPoint(room.width() - small.width(), 100), small);
  pad->setPlace(atTheEdge);
  grow(400);
  EXPECT_GT(pad->place().width(), 400);
  EXPECT_EQ(pad->place().right() + 1, room.width());
  grow(500);
  grow(0);
  EXPECT_EQ(pad->place(), atTheEdge);

  grow(400);
  pad->setPlace({{50, 60}, pad->place().size()});  // by the user, who wants it there
  grow(0);
  EXPECT_EQ(pad->place(), QRect(QPoint(50, 60), small));

  const QRect beyond(QPoint(room.width() - 100, 100), small);
  pad->setPlace(beyond);
  grow(400);
  EXPECT_EQ(pad->place().right(), beyond.right()) << "no more of it leaves the sight than before";
}

TEST(Placement, AFrameGivesWayToOneThatGrowsUnlessItWouldHideMoreOfAnother) {
  const QRect small(0, 0, 594, 309), large(0, 0, 1003, 480), seller(598, 417, 220, 236), buyer(922, 340, 356, 309);
  const QRect room(0, 0, 1280, 654);
  std::vector<Grown> two{{small, large, large.size()}, {seller, seller, seller.size()}}, three = two;
  three.push_back({buyer, buyer, buyer.size()});
  makeRoom(two, room);
  EXPECT_EQ(two[1].place, seller.translated(large.width() + kFrameGap - seller.x(), 0));
  makeRoom(three, room);
  EXPECT_EQ(three[1].place, seller);
}

TEST_F(Mdi, TilesWithoutOverlapAndCascadesWithEveryCaptionInSight) {
  std::vector<Pad*> pads;
  for (const char* name : {"a", "b", "c", "d", "e"}) pads.push_back(new Pad(*area, name, {0, 0, 300, 200}));
  pads[0]->setState(MdiFrame::State::Maximised);
  pads[1]->setState(MdiFrame::State::Minimised);
  area->tile();
  QRegion covered;
  for (Pad* pad : pads) {
    if (pad->state() == MdiFrame::State::Minimised) continue;
    EXPECT_TRUE(covered.intersected(pad->place()).isEmpty()) << pad->title().toStdString();
    EXPECT_TRUE(area->viewport()->rect().contains(pad->place()));
    covered += pad->place();
  }
  EXPECT_FALSE(covered.intersects(pads[1]->geometry()));

  area->cascade();
  std::vector<int> tops;
  for (MdiFrame* frame : area->frames())
    if (frame->state() == MdiFrame::State::Normal) tops.push_back(frame->place().top());
  EXPECT_THAT(tops, ElementsAre(72, 48, 24, 0)) << "the topmost comes last";
}

TEST_F(Mdi, TilingKeepsFramesOfAFixedSizeInSight) {
  const QRect room = area->sight();
  for (const char* name : {"a", "b"}) new Pad(*area, name, {0, 0, 100, 100});
  for (const char* name : {"c", "d"})
    (new Pad(*area, name, {0, 0, room.width() * 3 / 5, room.height() / 3}))->setSizable(false);
  for (const char* name : {"e", "f"}) new Pad(*area, name, {0, 0, 100, 100});
  area->tile();
  QRegion covered;
  for (const MdiFrame* frame : area->frames()) {
    EXPECT_TRUE(room.contains(frame->place())) << frame->title().toStdString();
    EXPECT_FALSE(covered.intersects(frame->place())) << frame->title().toStdString();
    covered += frame->place();
  }
}

TEST_F(Mdi, TilingLeavesNoRoomEmptyAroundAPad) {
  auto* pad = new Pad(*area, "pad", {});
  pad->setSizable(false);
  new Pad(*area, "list", {});
  const QSize room = area->sight().size();
  for (const QSize size : {QSize(400, 250), QSize(220, 230), QSize(250, 400), room / 2, room - QSize(310, 130)}) {
    new Pad(*area, "another list", {});
    pad->setPlace({QPoint(), size});
    area->tile();
    QRegion empty(area->sight());
    for (const MdiFrame* frame : area->frames()) empty -= frame->place().adjusted(0, 0, kFrameGap, kFrameGap);
    EXPECT_TRUE(empty.isEmpty()) << size.width() << " x " << size.height();
  }
}

TEST_F(Mdi, KeysGoThroughTheFramesAndCloseThem) {
  auto* a = new Pad(*area, "a", {0, 0, 200, 200});
  new Pad(*area, "b", {0, 0, 200, 200});
  new Pad(*area, "c", {0, 0, 200, 200});
  struct Main : KeyTaker {
    MdiArea* area;
    bool takeKey(const QKeyEvent& key) override { return area->takeKey(key); }
  } keys;
  keys.area = area;
  auto* application = static_cast<Application*>(qApp);
  application->setMainKeyTaker(&keys);
  Pad::activations.clear();
  const auto next = [&] { QTest::keyClick(main.windowHandle(), Qt::Key_Tab, Qt::ControlModifier); };
  next(), next();
  EXPECT_THAT(order(), ElementsAre("b", "c", "a")) << "what was passed lies where it did";
  next();
  QTest::keyClick(main.windowHandle(), Qt::Key_F6, Qt::ControlModifier | Qt::ShiftModifier);
  EXPECT_THAT(Pad::activations, ElementsAre("a", "b", "c", "b"));
  EXPECT_THAT(order(), ElementsAre("b", "c", "a")) << "nothing is sent to the back";
  QTest::keyClick(main.windowHandle(), Qt::Key_Tab, Qt::ControlModifier | Qt::ShiftModifier);
  a->setLocked(true);
  QTest::keyClick(main.windowHandle(), Qt::Key_F4, Qt::ControlModifier);
  EXPECT_EQ(area->frames().size(), 3u);
  a->setLocked(false);
  QTest::keyClick(main.windowHandle(), Qt::Key_F4, Qt::ControlModifier);
  EXPECT_TRUE(waitFor([&] { return area->frames().size() == 2; }));
  application->setMainKeyTaker(nullptr);
}

TEST_F(Mdi, WhatOpensByItselfLiesBelowAndLeavesTheKeyboard) {
  auto* a = new Pad(*area, "a", {0, 0, 200, 200});
  auto* b = new Pad(*area, "b", {210, 0, 200, 200});
  QTest::mouseClick(a->edits[0], Qt::LeftButton);
  hands::type("5");
  byMessage([&] {
    new Pad(*area, "c", {0, 0, 200, 200});
    b->edits[0]->setFocus();
  });
  hands::type("0");
  EXPECT_EQ(a->edits[0]->text(), "50");
  EXPECT_THAT(order(), ElementsAre("a", "c", "b"));

  a->setState(MdiFrame::State::Maximised);
  byMessage([&] { new Pad(*area, "d", {0, 0, 200, 200}); });
  hands::type("0");
  EXPECT_EQ(a->edits[0]->text(), "500");
  EXPECT_THAT(order(), ElementsAre("d", "a", "c", "b")) << "nothing can be seen below it";

  a->setState(MdiFrame::State::Normal);
  a->setPlace(area->sight().adjusted(5, 5, -5, -5));
  byMessage([&] { new Pad(*area, "e", {0, 0, 200, 200}); });
  EXPECT_THAT(order(), ElementsAre("e", "d", "a", "c", "b")) << "nor below one that is as good as maximised";
}

TEST_F(Mdi, TheSecondClickOfADoubleClickIsForWhatHadTheFirstAndAnyOtherCounts) {
  auto* pad = new Pad(*area, "pad", {0, 0, 300, 300});
  const auto cover = [](Pad& frame, const char* word) {
    auto* button = new QPushButton(word, frame.content());
    button->setGeometry(frame.content()->rect());
    button->show();
    return button;
  };
  int bought = 0;
  QObject::connect(cover(*pad, "Buy"), &QPushButton::clicked, [&] { ++bought; });
  const std::function<void(Pad&)> leaves[] = {[](Pad& above) { above.closeFrame(); },
                                              [](Pad& above) { above.setState(MdiFrame::State::Minimised); },
                                              [](Pad& above) {
                                                above.setPlace({400, 0, 300, 300});
                                              },
                                              [&](Pad&) { pad->activate(); }};
  const QPoint spot = area->mapTo(&main, QPoint(100, 150));
  for (const auto& leave : leaves)
    for (const bool isDouble : {true, false}) {
      const QPointer<Pad> above = new Pad(*area, "above", {0, 0, 300, 300});
      QObject::connect(cover(*above, "Confirm"), &QPushButton::clicked, [&, above] { leave(*above); });
      if (isDouble) {
        QTest::mouseDClick(main.windowHandle(), Qt::LeftButton, {}, spot);
      } else {
        for (int i = 0; i < 2; ++i) QTest::mouseClick(main.windowHandle(), Qt::LeftButton, {}, spot);
      }
      EXPECT_EQ(std::exchange(bought, 0), !isDouble) << &leave - leaves;
      if (above) above->closeFrame();
    }
}

TEST_F(Mdi, AnImpatientKeyOnAWindowThatHasClosedReachesNothingBelow) {
  TestClock clock;
  auto* below = new Pad(*area, "below", {0, 0, 300, 300});
  int entered = 0;
  QObject::connect(below->edits[0], &QLineEdit::returnPressed, [&] { ++entered; });
  const auto press = [&](Qt::Key key) {
    clock.advance(kTimeToSee / 2);
    QTest::keyClick(main.windowHandle(), key);
    return below->edits[0]->text().size() + entered;
  };
  int reached = 0;
  for (const Qt::Key key : {Qt::Key_Space, Qt::Key_Return}) {
    auto* closing = new Pad(*area, "closing", {0, 0, 300, 300});
    clock.advance(kTimeToSee);
    press(key);
    closing->closeFrame();
    ASSERT_TRUE(below->edits[0]->hasFocus());
    for (int impatient = 0; impatient < 3; ++impatient) EXPECT_EQ(press(key), reached) << key;
    clock.advance(kTimeToSee);
    EXPECT_EQ(press(key), ++reached) << key;
  }
}

TEST_F(Mdi, AnEnterAfterOneInAMenuIsForTheWindowBehindTheMenuAndForNoOther) {
  int entered = 0;
  for (const bool closes : {false, true}) {
    auto* below = new Pad(*area, "below", {0, 0, 300, 300});
    auto* above = new Pad(*area, "above", {0, 0, 300, 300});
    for (Pad* pad : {below, above}) QObject::connect(pad->edits[0], &QLineEdit::returnPressed, [&] { ++entered; });
    above->edits[0]->setFocus();
    auto* menu = new QMenu(above);
    QAction* choice = menu->addAction("Choose");
    QObject::connect(choice, &QAction::triggered, [&] {
      if (closes) above->closeFrame();
    });
    QTest::keyClick(main.windowHandle(), Qt::Key_Home);
    menu->popup(above->mapToGlobal(QPoint(50, 50)));
    menu->setActiveAction(choice);
    ASSERT_TRUE(waitFor([&] { return QApplication::focusWindow() == menu->windowHandle(); }));
    for (int i = 0; i < 2; ++i) QTest::keyClick(main.windowHandle(), Qt::Key_Return);
    ASSERT_FALSE(QApplication::activePopupWidget());
    ASSERT_TRUE((closes ? below : above)->isActive());
    EXPECT_EQ(std::exchange(entered, 0), !closes);
  }
}

TEST_F(Mdi, WhoeverComesBackGoesOnTypingWhereTheyWere) {
  auto* pad = new Pad(*area, "pad", {0, 0, 200, 200});
  QTest::mouseClick(pad->edits[1], Qt::LeftButton);
  const auto openReport = [&] {
    byMessage([&] { (new Pad(*area, "report", {0, 0, 200, 200}))->edits[0]->setFocus(); });
  };
  QString typed;
  const auto goOn = [&](const char* from) {
    main.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&main));
    hands::type("5");
    EXPECT_EQ(pad->edits[1]->text(), typed += u'5') << from;
  };

  QWidget elsewhere;
  elsewhere.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&elsewhere));
  openReport();
  elsewhere.hide();
  goOn("from another program");

  QLineEdit dialog;
  dialog.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&dialog));
  dialog.setFocus();
  openReport();
  dialog.hide();
  goOn("from a dialog");

  main.hide();
  openReport();
  main.show();
  goOn("from a locked screen");
}

TEST_F(Mdi, WhatTheUserHasAgreedToOnTheWayHasTheKeyboard) {
  auto* a = new Pad(*area, "a", {0, 0, 200, 200});
  auto* b = new Pad(*area, "b", {210, 0, 200, 200});
  QTest::mouseClick(a->edits[0], Qt::LeftButton);
  struct : MessageTarget {
    std::function<void()> work;
    qintptr onMessage(Message&) override { return work(), std::exchange(isDone, true); }
    bool isDone = false;
  } answer;
  answer.work = [&] {
    const Turn reply(std::chrono::milliseconds(1));
    Turn::goOnAsUser();  // as after a dialog
    KeyboardStays::allowMove();
    b->activate();
  };
  QTimer::singleShot(0, [&] { post(answer.targetId(), 1); });
  ASSERT_TRUE(waitFor([&] { return answer.isDone; }));
  hands::type("5");
  EXPECT_EQ(b->edits[0]->text(), "5");
  EXPECT_THAT(order(), ElementsAre("b", "a"));
}

TEST_F(Mdi, AFrameThatIsHiddenForAWhileComesBackAboveTheOthers) {
  auto* below = new Pad(*area, "below", {0, 0, 200, 200});
  auto* above = new Pad(*area, "above", {0, 0, 200, 200});
  above->hide();
  EXPECT_TRUE(below->edits[0]->hasFocus());
  above->show();
  EXPECT_THAT(order(), ElementsAre("above", "below"));
}

TEST_F(Mdi, AFigureThatMovesTogetherWithAFrameAboveItIsWhole) {
  auto* below = new Pad(*area, "below", {90, 91, 400, 200});
  auto* sum = new QLabel("88", below->content());
  sum->setAutoFillBackground(true);
  sum->setPalette(QPalette(Qt::red));
  sum->setGeometry(274, 41, 74, 20);
  sum->show();
  auto* above = new Pad(*area, "above", {273, 54, 200, 150});
  QTest::qWait(50);
  above->setPlace({102, 17, 200, 150});
  sum->move(59, 60);
  QTest::qWait(50);
  const QImage screen = main.screen()->grabWindow(main.winId()).toImage();
  EXPECT_EQ(screen.pixelColor(sum->mapTo(&main, QPoint(40, 10))), sum->palette().window().color());
}

TEST_F(Mdi, AFrameThatIsChosenByKeyComesIntoSight) {
  auto* far = new Pad(*area, "far", {1500, 900, 200, 200});
  new Pad(*area, "near", {0, 0, 200, 200});
  EXPECT_TRUE(waitFor([&] { return area->horizontalScrollBar()->isVisible(); }));
  area->horizontalScrollBar()->setValue(0);
  area->verticalScrollBar()->setValue(0);
  far->activate();
  const QRect seen = far->geometry() & area->viewport()->rect();
  EXPECT_TRUE(seen.width() >= 200 && seen.height() >= 200) << seen.width() << " x " << seen.height();
}

TEST_F(Mdi, TheButtonsBelowAFormComeIntoSightWithIt) {
  auto* form = new Pad(*area, "form", {0, area->height() - 100, 300, 300});
  form->setSizable(false);
  form->activate();
  EXPECT_TRUE(area->viewport()->rect().contains(form->geometry()));
}

TEST_F(Mdi, AFieldThatIsReachedByTabComesIntoSight) {
  auto* large = new Pad(*area, "larger than the desktop", {0, 0, 300, 2000});
  auto* low = new QScrollArea;  // a part that scrolls by itself
  low->setFocusPolicy(Qt::NoFocus);
  low->setFixedHeight(60);
  low->setWidget(new QWidget);
  low->widget()->resize(200, 400);
  auto* last = new QLineEdit(low->widget());
  last->move(0, 370);
  large->content()->layout()->addWidget(low);
  low->show();
  settleForms();
  large->edits[0]->setFocus();
  const auto [first, second, third] = large->edits;
  const std::pair<Qt::Key, QWidget*> steps[] = {{Qt::Key_Tab, second},     {Qt::Key_Tab, third},
                                                {Qt::Key_Tab, last},       {Qt::Key_Backtab, third},
                                                {Qt::Key_Backtab, second}, {Qt::Key_Backtab, first}};
  for (const auto& [key, next] : steps) {
    QTest::keyClick(QApplication::focusWidget(), key);
    ASSERT_TRUE(next->hasFocus());
    EXPECT_EQ(next->visibleRegion().boundingRect(), next->rect());
  }
}

TEST_F(Mdi, TheSecondClickOfADoubleClickNeverAnswersWhatTheFirstHasOpened) {
  auto* pad = new Pad(*area, "a", {0, 0, 400, 200});
  auto* open = new QPushButton("Open", pad->edits[0]);
  open->resize(200, 30);
  open->show();
  int answered = 0;
  QPushButton* answer = nullptr;
  QObject::connect(open, &QPushButton::clicked, [&] {
    QDialog question(&main);
    answer = new QPushButton("Yes", &question);
    QObject::connect(answer, &QPushButton::clicked, [&] { ++answered, question.accept(); });
    question.setGeometry(main.geometry());
    answer->setGeometry(question.rect());
    QTimer::singleShot(300, &question, [&] {
      EXPECT_EQ(answered, 0);
      hands::click(answer->mapToGlobal(answer->rect().center()));
    });
    question.exec();
  });
  hands::doubleClick(open->mapToGlobal(open->rect().center()));
  EXPECT_EQ(answered, 1) << "a click of its own counts";
}

TEST_F(Mdi, ADoubleClickLeavesTheUserWhereItsFirstClickHasTakenThem) {
  auto* pad = new Pad(*area, "pad", {0, 0, 300, 200});
  auto* quotes = new Pad(*area, "quotes", {300, 0, 300, 200});
  auto* price = new QPushButton("1.23", quotes->edits[0]);
  price->resize(100, 20);
  price->show();
  const auto fill = [&] { pad->edits[1]->setFocus(); };
  QObject::connect(price, &QPushButton::clicked, pad, fill, Qt::SingleShotConnection);
  hands::doubleClick(price->mapToGlobal(price->rect().center()));
  letTimePass(200);
  EXPECT_TRUE(pad->isActive() && pad->edits[1]->hasFocus());
  hands::click(quotes->edits[2]->mapToGlobal(quotes->edits[2]->rect().center()));
  EXPECT_TRUE(quotes->isActive()) << "another click does lead back";
}

TEST_F(Mdi, TwoClicksWithAKeyBetweenThemAreNoDoubleClick) {
  auto* pad = new Pad(*area, "pad", {0, 0, 300, 200});
  auto* quotes = new Pad(*area, "quotes", {300, 0, 300, 200});
  auto* price = new QPushButton("1.23", quotes->edits[0]);
  price->resize(100, 20);
  price->show();
  int filled = 0;
  QObject::connect(price, &QPushButton::clicked, pad, [&] { ++filled, pad->edits[1]->setFocus(); });
  const auto send = [&](QEvent::Type type) {
    QMouseEvent event(type, QPointF(50, 10), price->mapToGlobal(QPointF(50, 10)), Qt::LeftButton, Qt::LeftButton, {});
    QCoreApplication::sendEvent(price, &event);
  };
  const auto clickAs = [&](QEvent::Type press) { send(press), send(QEvent::MouseButtonRelease); };
  clickAs(QEvent::MouseButtonPress);
  QTest::keyClick(main.windowHandle(), Qt::Key_F5);
  clickAs(QEvent::MouseButtonDblClick);
  EXPECT_EQ(filled, 2);
  clickAs(QEvent::MouseButtonDblClick);
  EXPECT_EQ(filled, 2);
}

TEST_F(Mdi, AClickOnATipReachesTheFieldBeneathIt) {
  auto* pad = new Pad(*area, "pad", {0, 0, 300, 200});
  const QPoint at = pad->edits[2]->mapToGlobal(pad->edits[2]->rect().center());
  QToolTip::showText(at - QPoint(10, 30), "Refresh\nthe\nprice", pad->edits[0]);
  ASSERT_EQ(QGuiApplication::topLevelAt(at)->type(), Qt::ToolTip);
  hands::click(at);
  EXPECT_TRUE(pad->edits[2]->hasFocus());
}

// A Wayland desktop keeps a window at the size in which it was first painted.
TEST(Windows, OneWhoseDialogHasComeFirstIsNotPaintedBeforeTheDesktopShowsIt) {
  struct : QWidget {
    void paintEvent(QPaintEvent*) override { wasShown.push_back(windowHandle()->isExposed()); }
    std::vector<bool> wasShown;
  } main;
  QDialog logon(&main);
  logon.show();
  ASSERT_TRUE(QTest::qWaitForWindowExposed(&logon));
  main.show();
  QCoreApplication::sendPostedEvents();  // before any news of the desktop
  ASSERT_TRUE(QTest::qWaitForWindowExposed(&main));
  ASSERT_TRUE(waitFor([&] { return !main.wasShown.empty(); }));
  EXPECT_THAT(main.wasShown, Each(true));
}
