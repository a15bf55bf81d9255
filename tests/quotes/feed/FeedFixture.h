// A desktop with quote windows, a feed and a distributor that send what the test says, and stand-ins for all that takes
// orders. Time stands still.
#pragma once

#include <QTest>

#include "controls/grid/GridView.h"
#include "net/TestFeedServer.h"
#include "net/records/StockRecords.h"
#include "platform/Clock.h"
#include "quotes/panels/QuoteTable.h"
#include "support/AlertWatch.h"
#include "support/ShellFixture.h"
#include "trading/OrderCounter.h"

// What a window has asked of its counter.
struct CounterRecord {
  QStringList orders;  // "B 200@0.49 #7 from 1234"
  bool isLinkUp = true;
  std::function<void()> underConfirmation;
  OrderCounter* counter = nullptr;
};

class FeedFixture : public ShellFixture {
 protected:
  FeedFixture();
  ~FeedFixture() override;

  // Once its line stands.
  template <class View>
  View& openQuotes(WindowKind kind) {
    auto& view = dynamic_cast<View&>(*app.OpenWindow(kind)->GetActiveView());
    awaitLine(view, true);
    return view;
  }
  void awaitLine(QWidget& window, bool isConnected);
  // Cuts the line, waits until the window shows it, and lets it come back.
  void cutAndMend(
      TestFeedServer& server, QWidget& window, const std::function<void()>& meanwhile = [] {});

  // Into the window's field for the code, and Enter.
  void enterCode(QWidget& window, const QString& code);
  void knowSymbol(const QByteArray& attributes);
  void setSetting(const char* name, const QString& value);
  QString setting(const char* name) const;
  // What was handed to order pads since the last call: "ZoneA HKG 00700 B 12.5".
  QStringList takeFills();

  // Waits until it reads so, and else says what it reads.
  static testing::AssertionResult comesTo(const std::function<QString()>& read, const QString& wanted);
  static testing::AssertionResult hears(const TestFeedServer& server, const char* request, const QString& wanted);
  static QString rowOf(const QuoteTable& table, int row);  // "High|12.500"
  static QString figureOf(const QWidget& window, const QString& label);
  // "0.500|100; 0.490|200"
  static QString cellsOf(const GridView& grid, std::initializer_list<int> columns);
  // Whether the cell is grey, as figures are that no longer follow the market.
  static bool isGrey(const GridView& grid, int row, int column);
  static void clickCell(GridView& grid, int row, int column);
  static bool says(const QWidget& window, const QString& sentence);
  static QAbstractButton& buttonOf(const QWidget& window, const QString& caption);
  // In the order in which the window has made them.
  template <class Part>
  static std::vector<Part*> partsOf(const QWidget& window) {
    std::vector<Part*> parts;
    for (QWidget* child : window.findChildren<QWidget*>())
      if (auto* part = dynamic_cast<Part*>(child)) parts.push_back(part);
    return parts;
  }

  platform::TestClock clock;
  static constexpr char kGreeting[] = "000112401A-";  // a record that nobody reads
  TestFeedServer feed, distributor;
  CounterRecord counter;
  AlertWatch alerts;

 private:
  QStringList fills_;
};
