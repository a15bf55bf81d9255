#include "orders/trader/ListTrader.h"
#include "platform/windows/KeyboardPlace.h"

#include <QAbstractButton>
#include <QTest>

#include <ranges>

using namespace Qt::StringLiterals;

ListTrader::ListTrader(int seed) : TraderHands(u"DEMO"_s), dice_(quint32(seed)), seed_(seed) {
  chance = [this](int limit) { return dice_.below(limit); };
  onMessage = [this](const QString&) { excuse(); };
  market.fateOf = [this](const QString& request) { return fateOf(request); };
  line_ = dice_.oneOf(std::array{0, 20, 100, 300, 800, 2000});
  pace = dice_.oneOf(std::array{10, 30, 60});
  reaction = 200 + dice_.below(500);
  confirms_ = dice_.chance(40);
  setOption("HV_OPT_CONFIRM_FLAG", confirms_ ? u"YYY"_s : u"NNN"_s);
  setOption("HV_OPT_NO_AUTO_SORT_ORDERBOOK", dice_.chance(20) ? u"Y"_s : u"N"_s);
  app.m_nUserLevel = dice_.below(3);
}

void ListTrader::play() {
  note(u"seed %1, level %2, line %3 ms, pace %4 ms%5"_s.arg(seed_)
           .arg(app.m_nUserLevel)
           .arg(line_)
           .arg(pace)
           .arg(confirms_ ? u", confirms"_s : QString()));
  begin();
  pass(1000);
  for (int turns = 14; turns > 0 && fault.isEmpty(); --turns) {
    try {
      turn();
      moment(dice_.chance(30) ? 900 : 150);
    } catch (const Interrupted&) {
      putAway();
    }
  }
  for (int quiet = 0; quiet < 6; ++quiet) {
    if (platform::frontDialog()) putAway();
    pass(3000);
  }
  try {
    attend();
  } catch (const Interrupted&) {
    excuse();  // their last Enter has closed a question
  }
  for (const Wish& one : wishes_)
    if (!one.isMetAlready && !one.mayStay && fault.isEmpty() && isOpen(one))
      fault = u"lost without a word: %1 %2"_s.arg(one.words, one.number);
}

void ListTrader::turn() {
  // One of their own that waits for its answer will go by itself: quick hands don't wait for that.
  auto* dialog = qobject_cast<QDialog*>(platform::frontDialog());
  if (dialog && (!isAwaited(*dialog) || std::exchange(ignored_, dialog) == dialog)) return putAway();
  std::vector<Row> rows;
  QString list;
  for (int row = 0; row < grid_->model()->rowCount(); ++row)
    if (const Row one{numberOf(row), row}; !one.number.isEmpty() && placeOf(one, 0)) rows.push_back(one);
  if (rows.empty()) return somethingHappens();
  for (const Row& row : rows) list += u' ' + row.number.right(3);
  const auto current = std::ranges::find(rows, selected(), &Row::number);
  const int from = current == rows.end() ? -1 : int(current - rows.begin()), all = int(rows.size());
  const int to = from >= 0 && dice_.chance(60) ? std::clamp(from + dice_.below(5) - 2, 0, all - 1) : dice_.below(all);
  note(u"looks at %1, at %2 in%3"_s.arg(rows[size_t(to)].number, selected(), list));
  actOn(rows, from, to);
}

LateMarket::Fate ListTrader::fateOf(const QString& request) {
  LateMarket::Fate fate{.late = std::chrono::milliseconds(line_ + dice_.below(line_ / 2 + 1))};
  if (line_ == 0 || request.contains(u"LIST") || request == u"HEARTBEAT") return fate;
  if (dice_.chance(8)) fate.late += std::chrono::milliseconds(1000 + dice_.below(5000));  // others overtake it
  if (dice_.chance(2)) fate.isLost = true;
  if (dice_.chance(4)) fate.instead = "<ERROR ErrNo='59999' ErrDesc='Not now'/>";
  return fate;
}

void ListTrader::judge(const XmlNode& request, const QString& number) {
  const auto isMet = [&](const Wish& one) {
    return (!one.isMetAlready || one.hasParts) && one.number == number && one.isMet(request);
  };
  auto latestFirst = wishes_ | std::views::reverse;
  // When they have asked for the same twice, the request is for the wish that still has to be met.
  const auto mustBeMet = [&](const Wish& one) { return !one.mayStay && isMet(one); };
  auto wish = std::ranges::find_if(latestFirst, mustBeMet);
  if (wish == latestFirst.end()) wish = std::ranges::find_if(latestFirst, isMet);
  if (wish != latestFirst.end())
    wish->isMetAlready = true;
  else if (fault.isEmpty())
    fault = u"nobody meant this, or once only: "_s + request.xml();
}

// Whoever is told something looks what has become of their orders.
void ListTrader::excuse() {
  for (Wish& one : wishes_) one.mayStay = true;
}

std::optional<QPoint> ListTrader::placeOf(const Row& row, int column) const {
  if (row.row < 0) return {};
  const QPoint at = grid_->visualRect(grid_->model()->index(row.row, column)).center();
  const QPoint onScreen = grid_->viewport()->mapToGlobal(at);
  if (QWidget* there = QApplication::widgetAt(onScreen); there && there->windowType() == Qt::ToolTip) there->hide();
  const bool isInSight =
      grid_->viewport()->rect().contains(at) && QApplication::widgetAt(onScreen) == grid_->viewport();
  return isInSight ? std::optional(onScreen) : std::nullopt;
}

QString ListTrader::selected() const {
  const std::vector<int> rows = grid_->selectedRows();
  return rows.size() == 1 ? numberOf(rows[0]) : QString();
}

void ListTrader::moment(int atMost) {
  if (dice_.chance(30)) somethingHappens();
  pass(dice_.below(atMost));
}

void ListTrader::clickAt(const QPoint& at, Qt::KeyboardModifiers held, Qt::MouseButton button) {
  pass(30 + dice_.below(90));
  attend();
  takeKeyboard();
  // Long enough for what has moved just before the click to look settled.
  hasWaited_ = dice_.chance(10);
  const Pause pause(*this, hasWaited_ ? 1500 + dice_.below(400) : 0);
  byItself([=] {
    const platform::Turn user(platform::Turn::User);
    QCursor::setPos(at);
    QWidget* there = platform::frontDialog() ? nullptr : QApplication::widgetAt(at);
    if (!there) return;
    if (button == Qt::LeftButton) return hands::click(at, QEvent::MouseButtonPress, held);
    const QPoint inside = there->mapFromGlobal(at);
    QTest::mouseClick(there, button, held, inside);
    QContextMenuEvent menu(QContextMenuEvent::Mouse, inside, at);
    QApplication::sendEvent(there, &menu);
  });
}

bool ListTrader::clickButton(const QWidget& window, const QString& caption) {
  for (const QAbstractButton* one : window.findChildren<QAbstractButton*>()) {
    if (!one->isVisible() || one->text().section(u'\r', 0, 0) != caption) continue;
    clickAt(one->mapToGlobal(one->rect().center()));
    if (!one->isEnabled()) wishes_.back().mayStay = true;  // it is grey
    return true;
  }
  return false;
}

void ListTrader::goTo(const std::vector<Row>& rows, int from, int to, int textColumn) {
  const auto place = placeOf(rows[size_t(to)], textColumn);
  pass(50);
  moment(80);
  if (from < 0 || std::abs(to - from) > 3 || dice_.chance(20)) {
    note(u"  clicks"_s);
    clickAt(*place);
    return moment(100);
  }
  for (; from != to; from += to > from ? 1 : -1) {
    note(to > from ? u"  down"_s : u"  up"_s);
    press(to > from ? Qt::Key_Down : Qt::Key_Up);
    moment(60);
  }
}

void ListTrader::wish(Wish one) {
  note(u"  %1 %2 (selected: %3)"_s.arg(one.words, one.number, selected()));
  for (QWidget* tip : QApplication::topLevelWidgets())
    if (tip->windowType() == Qt::ToolTip) tip->hide();  // they have read it
  one.mayStay |= grid_->selectedRows().empty() || platform::frontDialog() || hasWaited_;
  wishes_.push_back(std::move(one));
}

void ListTrader::putAway() {
  excuse();
  closeMessages();
}

void ListTrader::awaitList() {
  for (int i = 0; i < 60 && platform::frontDialog(); ++i) pass(100);
  if (platform::frontDialog()) putAway();
}
