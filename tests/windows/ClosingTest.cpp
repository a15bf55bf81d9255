// A closed window is gone for everybody at once, whatever of it is still on the stack.
#include <gmock/gmock.h>

#include <QDialog>
#include <QMainWindow>
#include <QMenu>
#include <QPushButton>
#include <QTest>
#include <QTimer>

#include "platform/windows/FrameUse.h"
#include "platform/windows/KeyboardPlace.h"
#include "platform/windows/MdiArea.h"
#include "tests/support/Hands.h"
#include "tests/support/Wait.h"

using namespace platform;
using testing::ElementsAre;

namespace {

constexpr int kAsk = 1, kOpenLayout = 2;

std::vector<std::string> slots_;  // taken by the open windows

struct Window : MdiFrame {
  Window(MdiArea& area, std::string name) : MdiFrame(area), name(std::move(name)) {
    slots_.push_back(this->name);
    ++alive;
    setContent(new QPushButton("Ask"));
    connect(static_cast<QPushButton*>(content()), &QPushButton::clicked, [this] { ask(); });
    activate();
  }
  ~Window() override { --alive; }

  void ask() {
    QDialog dialog(window());
    if (meanwhile) QTimer::singleShot(0, std::exchange(meanwhile, {}));
    answer = dialog.exec();
    log.push_back(name + (isClosed() ? " closed" : " open"));  // this memory must still be there
  }
  qintptr onMessage(Message& message) override {
    if (message.id == kAsk) return ask(), 0;
    return MdiFrame::onMessage(message);
  }
  void closed() override {
    EXPECT_TRUE(isVisible());
    std::erase(slots_, name);
  }

  static inline std::function<void()> meanwhile;  // happens while the next dialog is up
  static inline int alive = 0;
  static inline std::vector<std::string> log;
  std::string name;
  int answer = -1;
};

struct Program : MessageTarget {
  std::function<void()> openLayout;
  qintptr onMessage(Message&) override { return openLayout(), 0; }
};

struct Closing : testing::Test {
  void SetUp() override {
    slots_.clear();
    Window::log.clear();
    main.setCentralWidget(area);
    main.resize(800, 600);
    main.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&main));
  }
  bool dialogUp() const { return platform::frontDialog(); }

  QMainWindow main;
  MdiArea* area = new MdiArea;
};

struct ClosingWithDialogs : Closing, testing::WithParamInterface<int> {};

}  // namespace

// None up; one that a click has opened; and inside that, one that a message to another window has opened.
INSTANTIATE_TEST_SUITE_P(Dialogs, ClosingWithDialogs, testing::Values(0, 1, 2));

TEST_P(ClosingWithDialogs, CloseAllThenOpenTheLayoutFindsTheOldWindowsGone) {
  auto* pad = new Window(*area, "pad");
  auto* book = new Window(*area, "book");
  new Window(*area, "balance");
  bool opened = false;
  Program program;
  program.openLayout = [&] {
    EXPECT_THAT(slots_, ElementsAre());
    EXPECT_TRUE(area->frames().empty());
    EXPECT_FALSE(dialogUp());
    new Window(*area, "pad");
    opened = true;
  };
  const auto loadLayout = [&] {
    for (MdiFrame* frame : area->frames()) frame->postClose();
    post(program.targetId(), kOpenLayout);
  };

  Window::meanwhile = loadLayout;
  if (GetParam() == 2)
    Window::meanwhile = [&] {
      Window::meanwhile = loadLayout;
      send(book->targetId(), kAsk);
    };
  if (GetParam())
    QTest::mouseClick(pad->content(), Qt::LeftButton);
  else
    std::exchange(Window::meanwhile, {})();
  ASSERT_TRUE(waitFor([&] { return opened; }));
  const std::vector<std::string> ended = {"book closed", "pad closed"};
  EXPECT_EQ(Window::log, std::vector<std::string>(ended.end() - GetParam(), ended.end()));
  EXPECT_THAT(slots_, ElementsAre("pad"));
  EXPECT_EQ(Window::alive, 1) << "closed windows stay in memory";
}

TEST_F(Closing, LeavesADialogThatTheWindowHasNotOpened) {
  auto* pad = new Window(*area, "pad");
  QDialog kickedOut(&main);
  QTimer::singleShot(0, [&] {
    pad->closeFrame();
    EXPECT_TRUE(kickedOut.isVisible());
    kickedOut.accept();
  });
  EXPECT_EQ(kickedOut.exec(), QDialog::Accepted);
  EXPECT_EQ(Window::alive, 0);
}

TEST_F(Closing, AViewThatIsCalledDirectlyLivesUntilTheCallReturns) {
  auto* pad = new Window(*area, "pad");
  Window::meanwhile = [&] { area->closeAll(); };
  {
    const FrameUse use(pad->content());
    pad->ask();
    EXPECT_EQ(Window::alive, 1);
  }
  EXPECT_EQ(Window::alive, 0);
}

TEST_F(Closing, IsRefusedByAWindowThatAsksUntilSomebodyElseClosesIt) {
  struct Asking : Window {
    using Window::Window;
    bool mayClose() override { return ask(), answer == QDialog::Accepted; }
  };
  auto* prefs = new Asking(*area, "prefs");
  Window::meanwhile = [] { platform::frontDialog()->close(); };
  EXPECT_FALSE(prefs->closeFrame());
  EXPECT_THAT(slots_, ElementsAre("prefs"));

  Window::meanwhile = [&] { prefs->postClose(); };
  EXPECT_TRUE(prefs->closeFrame());
  EXPECT_THAT(slots_, ElementsAre());
  EXPECT_EQ(Window::alive, 0);
}

// A menu that pops up without a loop of its own belongs to the window as well.
TEST_F(Closing, FromAMenuOfTheWindowItself) {
  auto* pad = new Window(*area, "pad");
  auto* menu = new QMenu(pad->content());
  menu->addAction("Close", pad, [&] {
    pad->closeFrame();
    EXPECT_EQ(Window::alive, 1);
  });
  menu->popup({100, 100});
  QTest::keyClick(menu, Qt::Key_Down);
  QTest::keyClick(menu, Qt::Key_Return);
  EXPECT_EQ(Window::alive, 0);
}

TEST(Deleting, WaitsForTheClickThatLedToADialog) {
  const QPointer<QWidget> bar = new QWidget;
  auto* button = new QPushButton(bar);
  bool hasOutlivedTheDialog = false;
  QObject::connect(button, &QPushButton::clicked, [&] {
    QDialog dialog;
    QTimer::singleShot(0, &dialog, [&] {
      bar->deleteLater();
      QTimer::singleShot(20, &dialog, &QDialog::accept);
    });
    dialog.exec();
    hasOutlivedTheDialog = bar;
  });
  bar->show();
  QTest::mouseClick(button, Qt::LeftButton);
  EXPECT_TRUE(hasOutlivedTheDialog);
  EXPECT_TRUE(waitFor([&] { return !bar; }));
}
