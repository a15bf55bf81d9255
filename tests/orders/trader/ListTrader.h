// Somebody who works a list of orders with quick hands, by keys and mouse, while its rows come, go and move.
//
// They look at the list, choose an order where they have seen it, and do something to it at once. What they wish is
// written down by what they saw, never by what the program made of it: what the market gets must have been wished, and
// what was wished arrives, unless they are told, or the order no longer allows it.
#pragma once

#include "controls/grid/GridView.h"
#include "monkey/Dice.h"
#include "orders/trader/TraderHands.h"

class ListTrader : public TraderHands {
 public:
  // A working hour in the test clock's time.
  void play();
  // Empty while all goes as it should.
  QString fault;

 protected:
  explicit ListTrader(int seed);

  struct Row {
    QString number;
    int row;
  };
  struct Wish {
    QString number;
    std::function<bool(const XmlNode& request)> isMet;
    QString words;
    QString row = number;   // that they have chosen: perhaps a part of the order
    bool mayStay = false;   // they have been told, or see it
    bool hasParts = false;  // each of which may have a request of its own
    bool isMetAlready = false;
  };

  // The list that they work at
  virtual void begin() = 0;
  virtual void somethingHappens() = 0;
  virtual QString numberOf(int row) const = 0;
  virtual bool isOpen(const Wish& wish) = 0;  // whether the order still waits for that
  virtual void actOn(const std::vector<Row>& rows, int from, int to) = 0;
  void judge(const XmlNode& request, const QString& number);

  // Where they see this cell. Empty when it is out of sight.
  std::optional<QPoint> placeOf(const Row& row, int column) const;
  QString selected() const;

  void moment(int atMost);
  void clickAt(const QPoint& at, Qt::KeyboardModifiers held = {}, Qt::MouseButton button = Qt::LeftButton);
  bool clickButton(const QWidget& window, const QString& caption);
  void goTo(const std::vector<Row>& rows, int from, int to, int textColumn);
  void wish(Wish one);
  void excuse();     // whatever they have wished so far: they look what has become of it
  void putAway();    // whatever has come up
  void awaitList();  // until the dialog by which they have changed something has gone

  Dice dice_;
  const int seed_;
  int line_ = 0;  // how late answers are
  bool confirms_ = false;
  GridView* grid_ = nullptr;
  std::vector<Wish> wishes_;

 private:
  void TestBody() override {}
  const QDialog* ignored_ = nullptr;
  bool hasWaited_ = false;  // for the program, after the last click: they look again what that has reached
  void turn();
  LateMarket::Fate fateOf(const QString& request);
};

// Each in a program and a market of their own, so that a seed does the same again: HALVEX_SEEDS=FROM-TO plays those in
// place of the usual ones.
template <class Trader>
void playSeeds(const QString& usual) {
  const QStringList seeds = qEnvironmentVariable("HALVEX_SEEDS", usual).split(u'-');
  for (int seed = seeds.front().toInt(); seed <= seeds.back().toInt(); ++seed) {
    Trader trader(seed);
    Script::run([&] { trader.play(); }, 0);
    EXPECT_TRUE(trader.fault.isEmpty()) << qPrintable(trader.story.join(u'\n') + QStringLiteral("\n==> ") +
                                                      trader.fault);
  }
}
