#include "orders/grey/GreyPads.h"

#include <QGridLayout>

#include "model/storages/CMainStorage.h"
#include "orders/grey/GreyParts.h"
#include "orders/pad/PadControls.h"
#include "orders/pad/PadGrid.h"
#include "orders/parts/ClearButton.h"
#include "orders/parts/ExchangeList.h"
#include "orders/parts/HandedOrders.h"
#include "orders/parts/LocalMaxima.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/OneSide.h"
#include "orders/parts/OrderAmount.h"
#include "orders/parts/PriceKeys.h"
#include "orders/parts/PriceSources.h"
#include "orders/parts/SymbolEntry.h"
#include "orders/parts/TargetMarks.h"
#include "orders/ticket/PadRules.h"
#include "platform/windows/KeyNames.h"
#include "shell/views/FormLayout.h"

using namespace Qt::StringLiterals;

namespace {

// Other colours than in the exchange's pads, so that the two are not confused.
constexpr QColor kGreyBuy{204, 255, 229}, kGreySell{255, 204, 229};
constexpr SideColours kGreyColours{{kGreyBuy, kGreySell}, {QColor(64, 213, 255), QColor(231, 157, 255)}};

bool isListedOnOrderDay(const CSymbol& symbol) {
  const CExchangeStatus* status = theModel().system.GetExchangeStatus(symbol.Exchange, u"ORDER"_s);
  return symbol.IsGreyMkt && status && status->Date == symbol.ListingDate;
}

// True when the next trading day is the first one on the exchange. Some servers have moved the order day on to it; for
// the others, the client looks a day ahead.
bool isAboutToBeListed(const CSymbol& symbol) {
  const CSystemStorage& system = theModel().system;
  if (system.GetSystemSettingValue(u"EnableAutoSetGreyOrder"_s) != u"Y") return isListedOnOrderDay(symbol);
  const CExchangeStatus* status = system.GetExchangeStatus(symbol.Exchange, u"TRADE"_s);
  return symbol.IsGreyMkt && status && status->Plus1 == symbol.ListingDate;
}

PadSpec fullGreyPad() {
  return {.rules = &kGreyPadRules, .band = hongKongBand(), .locks = {.marks = LockStyle::ByClick}};
}

PadSpec compactGreyPad() {
  return {.rules = &kCompactGreyPadRules,
          .band = hongKongBand(),
          .locks = {.hasBoxes = false},
          .answers = {.repeatsOnDoubleClick = false, .tellsOddLotPrice = true},
          .bracketsKeys = true};
}

// Labels and values take turns, so that three pairs stand side by side.
class PairsAcross {
 public:
  explicit PairsAcross(COrderTicketView& pad) : grid(padGrid(pad)), pad_(pad) {}

  void add(int row, int pair, PadField name) {
    const TicketField& field = pad_.fields().at(name);
    if (field.number) {
      field.number->down->hide();
      field.number->up->hide();
    }
    add(row, pair, field.label, field.editor);
  }
  void add(int row, int pair, const PadFigure& figure) { add(row, pair, figure.label, figure.value()); }

  static int labelColumn(int pair) { return 3 * pair; }
  QGridLayout* const grid;

 private:
  void add(int row, int pair, QWidget* label, QWidget* value) {
    constexpr int kGap = 10;
    grid->addWidget(label, row, labelColumn(pair));
    grid->addWidget(value, row, labelColumn(pair) + 1);
    grid->setColumnMinimumWidth(labelColumn(pair) + 2, kGap);
  }

  COrderTicketView& pad_;
};

}  // namespace

COrderInputGrey::COrderInputGrey() : COrderTicketView(fullGreyPad()) {
  using enum PadField;
  auto& side = add<WindowSide>(kGreyColours);
  add<ExchangeList>();
  add<GreyBrokerList>();
  add<SymbolEntry>(6, isAboutToBeListed);
  add<PriceField>();
  add<QuantityField>();
  add<PriceFromBalances>(PriceSource::AllButFastTraders);
  add<PriceKeys>(PriceKeys::Rules{.leavesFastTradersPrice = true});
  add<HandedOrders>();
  fields().at(Exchange).setUsable(false);
  fields().at(Exchange).lock->setEnabled(false);
  fields().at(Exchange).takesMark = false;

  keys().passesOtherSideOn = true;
  keys().leave(
      {"ORDSUBMIT", "TOGGLEB", "TOGGLES", "FOCSYMBOL", "FOCPRICE", "FOCQTY", "PXUP", "PXDOWN", "QTYUP", "QTYDOWN"});
  {
    using namespace platform::keys;
    keys().classes = {.withModifier = {Backspace, PageUp, PageDown,    End,         Home,      Left,         Right,
                                       Insert,    Delete, NumMultiply, NumLock,     Semicolon, Equals,       Comma,
                                       Minus,     Period, Backquote,   OpenBracket, Backslash, CloseBracket, Quote},
                      .never = {Enter, Escape}};
  }

  PadGrid grid(*this);
  grid.add(Exchange);
  grid.add(GreyBroker);
  grid.addSymbol(add<TargetMarks>(TargetMarks::OwnSide).marks());
  grid.addName();
  grid.add(Price);
  grid.add(Quantity);
  grid.addWide({}, {add<MaxButtonAtPrice>().button});
  const QList<QWidget*> buttons{side.makeTurnButton(u"B ~ S"_s), add<ClearButton>().button};
  grid.addButtons(buttons);
  focus().orderTabs({GreyBroker, Symbol, Price, Quantity}, buttons);
}

COrderInputGreyS1::COrderInputGreyS1() : COrderTicketView(compactGreyPad()) {
  using enum PadField;
  namespace key = platform::keys;
  add<TurningSide>(kGreyColours);
  add<ExchangeList>();
  add<GreyBrokerList>();
  add<SymbolEntry>(6, isListedOnOrderDay).currency->hide();
  add<PriceField>();
  add<QuantityField>();
  add<LotCorrection>();
  add<PriceFromQuote>();
  add<PriceKeys>(PriceKeys::Rules{.words = PriceWords::WithTenTicks, .leavesFastTradersPrice = true});
  add<QuietUntilOpen>();
  const auto& amount = add<OrderAmount>(Text::OrderAmountLabel);
  const auto& maxima = add<LocalMaxima>();
  fields().at(Exchange).takesMark = false;
  keys().classes = {.alone = {key::Up, key::Down, key::NumPlus, key::NumMinus}, .never = {key::Enter}};

  PairsAcross pairs(*this);
  pairs.add(0, 0, Exchange);
  pairs.add(0, 1, Symbol);
  pairs.grid->addWidget(picker().name, 0, PairsAcross::labelColumn(2), 1, 2);
  pairs.add(1, 0, GreyBroker);
  pairs.add(1, 1, Price);
  pairs.add(1, 2, Quantity);
  pairs.add(2, 0, amount.figure);
  pairs.add(3, 0, maxima.byBuyingPower);
  pairs.add(3, 1, maxima.byCash);
  pairs.add(3, 2, maxima.toSell);
  sides().settledButton()->setMinimumWidth(pad::kCodeWidth);
  pairs.grid->addWidget(sides().settledButton(), 0, PairsAcross::labelColumn(3), 2, 1);
  focus().orderTabs({Symbol, Price, Quantity}, {editorOf(GreyBroker)});
}
