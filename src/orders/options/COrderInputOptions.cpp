#include "orders/options/COrderInputOptions.h"

#include <QGridLayout>

#include "model/ModelHost.h"
#include "orders/global/GlobalParts.h"
#include "orders/options/OpenListKeys.h"
#include "orders/options/OptionChainButton.h"
#include "orders/options/OptionPadParts.h"
#include "orders/pad/BoundKeys.h"
#include "orders/pad/InstrumentPicker.h"
#include "orders/pad/LongPad.h"
#include "orders/parts/ClearButton.h"
#include "orders/parts/OrderAmount.h"
#include "orders/parts/SideList.h"
#include "orders/parts/Validity.h"
#include "orders/ticket/OptionRules.h"
#include "platform/windows/TypingKey.h"
#include "resources/Text.h"

namespace {

// Shows and hides the fields of the pad's Validity.
class ValidityFold : public PadPart {
 public:
  explicit ValidityFold(COrderTicketView& pad) : PadPart(pad), button(new CButtonToolTip(&pad)) {
    connect(button, &QPushButton::clicked, this, [this] { SetExpanded(pad_.editorOf(PadField::Expiry)->isHidden()); });
  }

  CButtonToolTip* const button;

 private:
  void opened() override { SetExpanded(false); }
  void cleared() override { retext(); }
  // The button says when the hidden fields hold a later day: the order must not pass for a day order.
  void retext() override {
    const bool hidesGoodTill = pad_.editorOf(PadField::Expiry)->isHidden() && pad_.draft(BuySide).timeInForce == u"GT";
    button->setText(textOf(hidesGoodTill ? Text::GoodTill : Text::TimeInForce));
  }
  void fieldRefused(PadField field) override {
    if (field == PadField::Expiry) SetExpanded(true);
  }
  void SetExpanded(bool shown) {
    for (const PadField name : {PadField::TimeInForce, PadField::Expiry}) {
      pad_.fields().at(name).label->setVisible(shown);
      pad_.fields().at(name).editor->setVisible(shown);
    }
    retext();
    pad_.fitFrame();
  }
};

QHBoxLayout* sideBySide(const QList<QWidget*>& widgets) {
  auto* row = new QHBoxLayout;
  row->setSpacing(4);
  for (QWidget* widget : widgets) row->addWidget(widget);
  return row;
}

}  // namespace

COrderInputOptions::COrderInputOptions() : COrderTicketView(globalPad(kOptionsPadRules)) {
  using enum PadField;
  add<SideList>();
  auto& exchanges = add<LastingExchangeList>();
  fields().at(Exchange).clear = [&exchanges] { exchanges.select(Zone::Global.mainExchange()); };
  addOptionPadParts(*this, 35);
  add<Validity>();
  add<OrderAmount>(Text::Amount);
  const QList<QWidget*> extras{find<ClearButton>()->button, add<ValidityFold>().button, add<OptionChainButton>().button,
                               add<FeeButton>().button};
  texts.caption(fields().at(Side).label, Text::Side);
  texts.caption(fields().at(OrderType).label, Text::OrderType);
  new OpenListKeys(static_cast<QComboBox&>(*editorOf(Side)), OpenListKeys::AreHotkeys);
  editorOf(Side)->installEventFilter(this);
  keys().clearable << OrderType;
  keys().offer("ORDSUBMIT", [this] {
    if (side()) OnSend();
    return side().has_value();
  });

  layOut();
  focus().orderTabs({Symbol, Maturity, PutOrCall, Strike, Side, Price, Quantity, StopPrice}, extras);
}

// Five groups of label, field and lock stand side by side, in columns that all rows share.
void COrderInputOptions::layOut() {
  using enum PadField;
  enum Row { Contract, Numbers, Terms, Duration };
  constexpr int kColumns = 4;  // of a group: label, field, lock, and a gap before the next group
  constexpr int kFirstHalf = 3;
  const LongPad pad(*this, 4);
  struct Group {
    QGridLayout* grid;
    int column;
  };
  const auto group = [&](int number) {
    const bool isSecond = number >= kFirstHalf;
    return Group{pad.halves[isSecond], (isSecond ? number - kFirstHalf : number) * kColumns};
  };
  const auto place = [&](PadField name, Row row, int number, QWidget* behind = nullptr) {
    const TicketField& field = fields().at(name);
    const auto [grid, column] = group(number);
    QHBoxLayout* editor = field.number ? field.number->row() : sideBySide({field.editor});
    if (behind) editor->addWidget(behind);
    grid->addWidget(field.label, row, column);
    grid->addLayout(editor, row, column + 1);
    if (field.lock) grid->addWidget(field.lock, row, column + 2);
    if (column > 0) grid->setColumnMinimumWidth(column - 1, 2);
  };
  const auto span = [&](const QList<QWidget*>& widgets, Row row, int number, int rows = 1) {
    QHBoxLayout* together = sideBySide(widgets);
    const auto [grid, column] = group(number);
    grid->addLayout(together, row, column, rows, kColumns - 1);
    return together;
  };

  place(Exchange, Contract, 0);
  place(Symbol, Contract, 1, find<OptionChainButton>()->button);
  place(Maturity, Contract, 2);
  place(PutOrCall, Contract, 3);
  place(Strike, Contract, 4);
  group(4).grid->addWidget(find<FeeButton>()->button, Contract, group(4).column + 2);

  place(Side, Numbers, 0);
  QHBoxLayout* instrument = sideBySide({picker().name, picker().currency});
  instrument->setStretch(0, 1);
  group(1).grid->addLayout(instrument, Numbers, group(1).column, 1, 2);
  place(Price, Numbers, 2);
  place(Quantity, Numbers, 3);
  const PadFigure& amount = find<OrderAmount>()->figure;
  span({amount.label, amount.value()}, Numbers, 4);

  place(OrderType, Terms, 0);
  place(StopPrice, Terms, 1);
  span({editorOf(Held), editorOf(AllOrNothing)}, Terms, 2)->addStretch();
  group(3).grid->addWidget(find<ValidityFold>()->button, Terms, group(3).column + 1);
  span({sides().settledButton(), find<ClearButton>()->button}, Terms, 4, 2);

  pad.halves[0]->setColumnMinimumWidth(0, 76);  // for the longest label, so that nothing moves when this row unfolds
  place(TimeInForce, Duration, 0);
  place(Expiry, Duration, 1);
  for (QGridLayout* half : pad.halves) half->setRowStretch(Duration, 1);
}

void COrderInputOptions::OnSend() { SubmitOrder(side().value_or(BuySide)); }

// Enter on the order button also moves on to the code, so that a second Enter sends nothing.
bool COrderInputOptions::takeKey(const QKeyEvent& key) {
  const bool sends = platform::isEnter(key) && isAlone(key) && sides().settledButton()->hasFocus();
  if (!sends) return COrderTicketView::takeKey(key);
  focus().moveTo(PadField::Symbol);
  OnSend();
  return true;
}

// Opens the list of sides when Tab reaches it. A click opens it anyway.
bool COrderInputOptions::eventFilter(QObject* watched, QEvent* event) {
  if (event->type() == QEvent::FocusIn && static_cast<QFocusEvent*>(event)->reason() == Qt::TabFocusReason)
    later([list = static_cast<QComboBox*>(watched)] {
      if (list->hasFocus()) OpenListKeys::drop(*list);
    });
  return false;
}
