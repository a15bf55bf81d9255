// A client leaves the windows of one zone open, works in the other one, and the day of the first ends.
#include <QAbstractItemView>
#include <QComboBox>
#include <QElapsedTimer>
#include <QLabel>
#include <QPointer>
#include <QRegularExpression>

#include "program/Journey.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/windows/WindowCatalogue.h"
#include "support/MarketOrders.h"

using namespace Qt::StringLiterals;

namespace {

QStringList cellsOf(const QAbstractItemModel& model, const QModelIndex& parent = {}) {
  QStringList cells;
  for (int row = 0; row < model.rowCount(parent); ++row)
    for (int column = 0; column < model.columnCount(parent); ++column) {
      const QModelIndex cell = model.index(row, column, parent);
      cells << cell.data().toString();
      if (column == 0) cells << cellsOf(model, cell);
    }
  return cells;
}

// What can be read in a window, and what can be chosen there.
QStringList contentsOf(const QWidget& window) {
  QStringList contents;
  for (const QWidget* part : window.findChildren<QWidget*>()) {
    if (!part->isVisibleTo(&window) || part->size().isEmpty()) continue;  // some lines are for screen readers alone
    if (const auto* label = qobject_cast<const QLabel*>(part)) contents << label->text();
    if (const auto* field = qobject_cast<const QLineEdit*>(part)) contents << field->text();
    if (const auto* list = qobject_cast<const QComboBox*>(part)) contents << list->currentText();
    if (const auto* list = qobject_cast<const QAbstractItemView*>(part); list && list->model())
      contents << cellsOf(*list->model());
  }
  // The day counts: a minute may pass while one looks.
  return contents.replaceInStrings(QRegularExpression(u"\\d\\d:\\d\\d"_s), {});
}

// Until nothing has changed in any window for a while, however busy the computer is.
void letAnswersCome(const QWidget& desktop) {
  QElapsedTimer quiet;
  quiet.start();
  QStringList last;
  Script::waits([&] {
    if (QStringList now = contentsOf(desktop); now != last) last = std::move(now), quiet.restart();
    return quiet.elapsed() > 2000;
  });
}

}  // namespace

class DayEndJourney : public JourneyFixture, public testing::WithParamInterface<Zone> {};

TEST_P(DayEndJourney, AWindowThatStaysOpenShowsWhatANewOneDoes) {
  const Zone ended = GetParam();
  market.run([](PracticeMarket& m) {
    m.orders.place(demoOrder(m, 'B', "00728", 1000, 30));
    m.orders.place(demoOrder(m, 'B', "00005", 400, 120));
    m.orders.place(demoUsOrder(m, 'B', "BRYN", 10, 1));
    m.orders.place(demoUsOrder(m, 'B', "ACRN", 10, 500));
  });
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    program.logOn(u"888888"_s);
    program.acceptRisks();
    program.awaitDesktop();
    CHalvexClientApp& app = program.app();
    CMainFrame& frame = app.mainFrame();
    Script::act(&frame, [&] { frame.CloseAllChildren(); });
    if (frame.GetZone() != ended) frame.SwitchZone();
    std::vector<std::pair<WindowKind, QPointer<CChildFrame>>> windows;
    for (const WindowRow& row : WindowCatalogue::rows())
      if (row.zone == ended)
        if (CChildFrame* window = app.OpenWindow(row.kind)) windows.emplace_back(row.kind, window);
    letAnswersCome(frame.desktop());
    frame.SwitchZone();
    const int asked = timesAsked("EXCHANGESTATUS_LISTALL");
    market.run([&](PracticeMarket& m) { m.endDay(ended.name()); });
    ASSERT_TRUE(isAsked("EXCHANGESTATUS_LISTALL", asked));
    frame.SwitchZone();
    letAnswersCome(frame.desktop());
    for (const auto& [kind, old] : windows) {
      if (!old) continue;  // the alerts of the order book are gone
      const QStringList kept = contentsOf(*old);
      Script::act(old, [&] { old->closeFrame(); });
      ASSERT_TRUE(Script::waits([&] { return !old; }));
      CChildFrame* window = app.OpenWindow(kind);
      EXPECT_TRUE(Script::waits([&] { return contentsOf(*window) == kept; }))
          << int(kind) << "\n"
          << kept.join(u'|').toStdString() << "\n"
          << contentsOf(*window).join(u'|').toStdString();
    }
  });
}

INSTANTIATE_TEST_SUITE_P(Zones, DayEndJourney, testing::ValuesIn(Zone::both()));
