#include "program/BookJourney.h"
#include "platform/windows/KeyboardPlace.h"

#include <QTest>

#include "controls/edit/CFloatEdit.h"
#include "controls/tab/CEnTabCtrl.h"
#include "model/requests/OrderActions.h"
#include "orders/book/OrderColumns.h"
#include "resources/Text.h"
#include "shell/views/CChildFrame.h"

using namespace Qt::StringLiterals;

BookJourney::BookJourney() {
  market.run([](PracticeMarket& m) {
    m.tellsOfHolidays = false;
    m.orders.stepMs = 5;
  });
  setSetting("HV_W_Wnd", "HV_W_OrdBkHK,HV_W_OrdInputHK;Y");
  setSetting("HV_POS_OrdBkHK_0", "0,0,400,780;0;S");
}

void BookJourney::setSetting(const char* name, const char* value) {
  market.run([=, this](PracticeMarket& m) { m.settings.of(account)[QLatin1String(name)] = QLatin1String(value); });
}

void BookJourney::run(const std::function<void()>& steps) {
  if (!program) registerFor(logonId);
  program.reset();
  program = std::make_unique<Program>();
  program->run([&] {
    program->logOn(pin);
    program->acceptRisks();
    const CWindowPool& books = orderBooksOf(zone);
    ASSERT_TRUE(Script::waits([&] { return books.GetActiveWindow(); }));
    book = static_cast<OrderBookView*>(books.GetActiveWindow()->GetActiveView());
    grid = book->findChild<CGridOrderBook*>();
    book->GetParentFrame()->activate();  // the day begins in the order pad
    steps();
  });
}

QString BookJourney::place(char side, const char* symbol, double quantity, double price, bool isHeld) {
  const QString number = market.run([=](PracticeMarket& m) {
    Order order = demoOrder(m, side, symbol, quantity, price);
    if (isHeld) order.set(Order::HeldMark, 'H');
    return m.orders.place(std::move(order)).number;
  });
  const auto isThere = [&] {
    return rowOf(number) >= 0 && grid->record(rowOf(number))->Status == (isHeld ? 101 : 301);
  };
  EXPECT_TRUE(Script::waits(isThere)) << symbol;
  return number;
}

void BookJourney::atMarket(const QString& number, const std::function<void(OrderDesk&, Order&)>& act) {
  market.run([&](PracticeMarket& m) { act(m.orders, *m.orders.find(number)); });
}

QString BookJourney::cell(int row, int column) const {
  return grid->model()->index(row, book->FindColumn(column) - 1).data().toString();
}

int BookJourney::rowOf(const QString& number) const {
  for (int row = 0; row < grid->model()->rowCount(); ++row)
    if (cell(row, OrderColumn::OrderNo) == number) return row;
  return -1;
}

std::string BookJourney::shown() const {
  QStringList numbers;
  for (int row = 0; row < grid->model()->rowCount(); ++row) numbers << cell(row, OrderColumn::OrderNo);
  return numbers.join(u' ').toStdString();
}

testing::AssertionResult BookJourney::reads(const QString& number, const char* wanted) {
  const auto text = [&] {
    const int row = rowOf(number);
    using namespace OrderColumn;
    return u"%1 %2 at %3"_s.arg(cell(row, Status), cell(row, Quantity), cell(row, OrderColumn::Price)).toStdString();
  };
  if (Script::waits([&] { return text() == wanted; })) return testing::AssertionSuccess();
  return testing::AssertionFailure() << "It reads " << text();
}

testing::AssertionResult BookJourney::lists(const QStringList& numbers) {
  if (Script::waits([&] { return shown() == numbers.join(u' ').toStdString(); })) return testing::AssertionSuccess();
  return testing::AssertionFailure() << "It lists " << shown();
}

testing::AssertionResult BookJourney::isTold(int textId) {
  QStringList told;
  if (Script::waits([&] { return (told << program->alerts.take()).contains(program->text(textId)); }))
    return testing::AssertionSuccess();
  return testing::AssertionFailure() << "The user was told: " << told.join(u'|').toStdString();
}

QPushButton* BookJourney::button(const char* word) const {
  for (QPushButton* button : book->findChildren<QPushButton*>())
    if (button->text().section(u'\r', 0, 0) == QLatin1String(word)) return button;
  qFatal("There is no button %s", word);
}

CFloatEdit* BookJourney::field(const QWidget& dialog, const char* name) {
  for (CFloatEdit* edit : dialog.findChildren<CFloatEdit*>())
    if (edit->accessibleName() == QLatin1String(name)) return edit;
  qFatal("There is no field %s", name);
}

namespace {

// Returns when it has begun: it may open a dialog, and end only with that.
void byHand(std::function<void()> action) {
  bool hasBegun = false;
  Script::act(qApp, [&hasBegun, action = std::move(action)] {
    hasBegun = true;
    action();
  });
  Script::waits([&] { return hasBegun; });
}

void awaitDesktop() {
  EXPECT_TRUE(Script::waits([] { return !platform::frontDialog(); }));
}

}  // namespace

// The clock moves on, so that nobody has to wait for it.
void BookJourney::pass(std::chrono::milliseconds time) {
  bool hasPassed = false;
  QTimer::singleShot(0, qApp, [&] {
    platform::TestClock(platform::wallNow()).advance(time);
    hasPassed = true;
  });
  Script::waits([&] { return hasPassed; });
  Script::act(qApp, [] {});  // what the timers have posted
}

void BookJourney::look() const {
  constexpr std::chrono::milliseconds glance(100);  // for what is on its way
  std::string seen;
  auto since = platform::steadyNow();
  const auto standsStill = [&] {
    if (const std::string now = shown(); now != seen) {
      seen = now;
      since = platform::steadyNow();
    }
    return theApp().m_mainStorage.AllLoaded && platform::steadyNow() - since > glance;
  };
  do {
    Script::waits(standsStill);
    pass(platform::kTimeToReach);
  } while (shown() != seen);  // rows that were held for the hand move when the time has passed
}

void BookJourney::clickCell(const QString& number, int column, Qt::KeyboardModifiers modifiers) {
  awaitDesktop();
  look();
  byHand([=, this] {
    book->GetParentFrame()->activate();
    const QModelIndex cell = grid->model()->index(rowOf(number), book->FindColumn(column) - 1);
    ASSERT_TRUE(cell.isValid()) << number.toStdString();
    QTest::mouseClick(grid->viewport(), Qt::LeftButton, modifiers, grid->visualRect(cell).center());
  });
}

void BookJourney::select(const QStringList& numbers) {
  for (const QString& number : numbers)
    clickCell(number, OrderColumn::Symbol, number == numbers.first() ? Qt::NoModifier : Qt::ControlModifier);
}

void BookJourney::clickButton(const char* word) {
  awaitDesktop();
  QPushButton* target = button(word);
  EXPECT_TRUE(Script::waits([=] { return target->isVisible() && target->isEnabled(); })) << word;
  byHand([=] { QTest::mouseClick(target, Qt::LeftButton); });
}

void BookJourney::clickTab(const char* word) {
  awaitDesktop();
  auto* tabs = book->findChild<CEnTabCtrl*>();
  int tab = 0;
  const auto isThere = [&] {
    for (tab = 0; tab < tabs->count(); ++tab)
      if (tabs->tabText(tab) == QLatin1String(word)) return true;
    return false;
  };
  ASSERT_TRUE(Script::waits(isThere)) << "There is no tab " << word;
  byHand([=] { QTest::mouseClick(tabs, Qt::LeftButton, {}, tabs->tabRect(tab).center()); });
}

void BookJourney::rest() {
  const auto until = platform::steadyNow() + 2 * TraderSkill{theApp().m_nUserLevel}.actionRepeatInterval();
  Script::waits([=] { return platform::steadyNow() > until; });
  Script::act(qApp, [] {});  // timers that have fallen due meanwhile
}
