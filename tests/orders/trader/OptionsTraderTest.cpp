// A trader at the options pads on a slow line, by the keyboard: when a list does not come, they press Enter once more,
// or type the entry that they know, and may go on before they see it. They choose as soon as it is there, by arrows or
// by typing with one finger. What leaves is the contract that they have chosen, or they are told.
#include <QAbstractItemView>

#include <ranges>

#include "orders/trader/PadUser.h"
#include "resources/Text.h"

using namespace Qt::StringLiterals;

namespace {

class OptionsTrader : public PadUser {
 public:
  explicit OptionsTrader(int seed) : PadUser(u"DEMO"_s, seed) {
    setOption("HV_KEYSTROKE_GLOBAL_ORDERENTRY", u"F5,ORDERBUY;F6,ORDERSELL;F8,ORDERCLEAR;"_s);
    setOption("HV_OPT_CONFIRM_FLAG", u"NNN"_s);
    QApplication::setKeyboardInputInterval(-1);  // Qt measures by another clock than this trader's
    line_ = dice.oneOf(std::array{100, 300, 800, 2000});
    pace = dice.oneOf(std::array{20, 60, 150});
    reaction = 200 + dice.below(500);
    market.fateOf = [this](const QString&) {
      return LateMarket::Fate{.late = std::chrono::milliseconds(line_ + dice.below(line_))};
    };
    market.onRequest = [this](const XmlNode& request) { judge(request); };
    onMessage = [this](const QString& text) { hear(text); };
    note(u"seed %1, line %2 ms, pace %3 ms"_s.arg(seed).arg(line_).arg(pace));
  }

  void play() {
    const auto kind = dice.oneOf(std::array{WindowKind::OrderInputOptions, WindowKind::OrderSimpleInputOptionsBuy,
                                            WindowKind::OrderSimpleInputOptionsSell});
    act([this] { app.mainFrame().SwitchZone(); });
    act([=, this] { app.OpenWindow(kind)->move(0, 0); });
    for (int orders = 5; orders > 0 && fault.isEmpty(); --orders) {
      try {
        lookAtPad();
        press(Qt::Key_F8);
        click(*pad->field(PadField::Symbol).lineEdit());
        placeOne();
        pass(dice.below(4000));
        confirmWhatIsAsked();
      } catch (const Interrupted&) {
        closeMessages();
      }
    }
    pass(15000);
    confirmWhatIsAsked();
    if (wanted_ && fault.isEmpty()) fault = u"lost without a word: "_s + wanted_->text();
  }

  QString fault;  // empty while all goes as it should

 private:
  void TestBody() override {}

  void placeOne() {
    using enum PadField;
    std::vector<const Instrument*> contracts;
    for (const Instrument& one : market.market.instruments.all())
      if (one.isOption() && one.option.underlying == u"ACRN") contracts.push_back(&one);
    const Instrument& contract = *contracts[size_t(dice.below(int(contracts.size())))];
    const bool buys = pad->view.side().value_or(dice.chance(50) ? BuySide : SellSide) == BuySide;
    Wish wanted{.exchange = contract.exchange,
                .code = contract.symbol,
                .side = buys ? 'B' : 'S',
                .quantity = 100. * (1 + dice.below(9)),
                .price = 1 + .1 * dice.below(40)};
    note(u"wants "_s + wanted.text());
    type(u"ACRN"_s);
    press(Qt::Key_Return, u"\r"_s);
    chooseIn(Maturity, contract.option.maturity.toString(Qt::ISODate));
    chooseIn(PutOrCall, contract.option.isCall ? u"C"_s : u"P"_s);
    chooseIn(Strike, QString::number(toDouble(contract.option.strike), 'f', 2));
    if (has(Side)) chooseIn(Side, QString(QChar(wanted.side)));
    typePrice(wanted);
    typeQuantity(wanted);
    note(u"sees %1 %2 %3"_s.arg(pad->field(Maturity).currentText(), pad->field(PutOrCall).currentText(),
                                pad->field(Strike).currentText()));
    wanted_ = wanted;
    press(buys ? Qt::Key_F5 : Qt::Key_F6);
  }

  // They look at the list, and press keys.
  void chooseIn(PadField field, const QString& entry) {
    const QComboBox& list = pad->field(field);
    const bool knowsEntry = field != PadField::Side && !list.view()->isVisible() && dice.chance(30);
    if (knowsEntry) type(entry);
    for (int wait = 0; wait < 8 * line_ && !list.view()->isVisible(); wait += 100) {
      pass(100);
      if (!dice.chance(10)) continue;
      press(Qt::Key_Return, u"\r"_s);
      if (knowsEntry) return note(u"goes on before the list has come"_s);
    }
    pass(reaction);
    const auto marked = [&] {
      return list.view()->isVisible() ? list.view()->currentIndex().data().toString() : list.currentText();
    };
    if (!knowsEntry) {
      if (list.view()->isVisible() && dice.chance(50))
        typeSlowly(entry);
      else
        for (int steps = 0; steps < 8 && marked() != entry; ++steps) press(Qt::Key_Down);
    }
    note(u"chooses %1, and sees %2"_s.arg(entry, marked()));
    const QPointer<QWindow> open = list.view()->isVisible() ? list.view()->window()->windowHandle() : nullptr;
    press(Qt::Key_Return, u"\r"_s);
    const bool isListNext = field == PadField::Maturity || field == PadField::PutOrCall;
    if (open && isListNext && dice.chance(30)) goOnBlindly(*open);
  }

  void typeSlowly(QString entry) {
    if (entry.endsWith(u".00")) entry.chop(3);
    note(u"types "_s + entry);
    for (const QChar c : entry) {
      pass(400);
      press(c.unicode(), c);
    }
  }

  // While the program stands still, X11 gives all keys to the list that it has yet to close.
  void goOnBlindly(QWindow& closed) {
    note(u"goes on before the list has closed"_s);
    for (const int key : {Qt::Key_Down, Qt::Key_Return})
      byItself([&] {
        QKeyEvent event(QEvent::KeyPress, key, {});
        hands::stamp(event);
        QCoreApplication::sendEvent(&closed, &event);
      });
  }

  // After keys that no list has heard, the pad asks whether this is the contract that they mean. Enter says no there.
  void confirmWhatIsAsked() {
    if (!confirmation()) return;
    pass(1000);
    for (QPushButton* button : confirmation()->findChildren<QPushButton*>())
      if (button->text() == textOf(Text::ConfirmButton)) byItself([button] { button->setFocus(); });
    confirm();
  }

  void judge(const XmlNode& request) {
    if (request.name() != u"ORDERS_CREATE") return;
    note(u"  -> "_s + request.xml());
    if (wanted_ && wanted_->isMetBy(request)) return wanted_.reset();
    if (fault.isEmpty()) fault = u"nobody meant this order, or once only: "_s + request.xml();
  }
  void hear(const QString& message) {
    wanted_.reset();
    if (message.startsWith(u"Please") && fault.isEmpty()) fault = u"not what they have chosen: "_s + message;
  }

  int line_ = 0;
  std::optional<Wish> wanted_;
};

}  // namespace

TEST(OptionsTrader, TheContractThatWasChosenLeavesOrTheTraderIsTold) {
  const QStringList seeds = qEnvironmentVariable("HALVEX_SEEDS", u"1-8"_s).split(u'-');
  for (int seed = seeds.front().toInt(); seed <= seeds.back().toInt(); ++seed) {
    OptionsTrader trader(seed);
    Script::run([&] { trader.play(); }, 0);
    EXPECT_TRUE(trader.fault.isEmpty()) << qPrintable(trader.story.join(u'\n') + u"\n==> "_s + trader.fault);
  }
}
