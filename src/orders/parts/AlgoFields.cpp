#include "orders/parts/AlgoFields.h"

#include "model/ModelHost.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadControls.h"
#include "orders/pad/PadGrid.h"

AlgoFields::AlgoFields(COrderTicketView& pad, const Captions& captions)
    : PadPart(pad),
      partialFill_(pad.texts.caption(pad::makeCheckBox(&pad), captions.partialFill)),
      loop_(pad.texts.caption(pad::makeCheckBox(&pad), captions.loop)) {
  using enum PadField;
  PadFields& fields = pad.fields();
  for (const PadField spread : {BuySpread, SellSpread})
    fields.addNumber(spread, spread == BuySpread ? captions.buySpread : captions.sellSpread, 0,
                     [this, spread](bool up) { step(spread, up, 1, AlgoTerms::kWidestSpread); });
  fields.add(PartialFill, partialFill_);
  fields.add(Loop, loop_);
  const SteppedNumber count(0, &pad);
  fields.add(LoopCount, count.edit);
  const auto stepCount = [this](bool up) { step(LoopCount, up, AlgoTerms::kFewestLoops, AlgoTerms::kMostLoops); };
  fields.addSteps(LoopCount, count, stepCount, false);
  // The wheel steps the loop count for every user: the option that stops it is for prices and quantities.
  connect(count.edit, &CFloatEdit::wheelTurned, this,
          [this](int notches) { pad_.fields().step(LoopCount, notches > 0); });
  pad.texts.add([edit = count.edit, caption = captions.loop] { edit->setAccessibleName(textOf(caption)); });

  connect(loop_, &QCheckBox::clicked, this, &AlgoFields::showUsable);
  connect(partialFill_, &QCheckBox::clicked, this, [this] {
    pad_.fields().number(LoopCount).SetValue(AlgoTerms::kFewestLoops);
    showUsable();
  });
}

void AlgoFields::layOut(PadGrid& grid, Labels spreads) {
  for (const PadField spread : {PadField::BuySpread, PadField::SellSpread}) {
    const TicketField& field = pad_.fields().at(spread);
    if (spreads == Above) grid.addWide(field.label);
    grid.addRow(spreads == Above ? nullptr : field.label, field.number->row());
  }
  grid.addRow(loop_, pad_.fields().at(PadField::LoopCount).number->row());
  grid.addWide(partialFill_);
}

void AlgoFields::step(PadField field, bool up, int least, int most) {
  CFloatEdit& edit = pad_.fields().number(field);
  if (up ? edit.value() < most : edit.value() > least) edit.SetValue(edit.value() + (up ? 1 : -1));
  edit.selectAll();
}

void AlgoFields::showUsable() {
  PadFields& fields = pad_.fields();
  const bool loops = loop_->isChecked(), buys = pad_.side() != SellSide;
  fields.at(PadField::PartialFill).setUsable(!loops && userLevel() > 0);
  fields.at(PadField::Loop).setUsable(!partialFill_->isChecked());
  fields.at(PadField::LoopCount).setUsable(loops);
  const PadField own = buys ? PadField::BuySpread : PadField::SellSpread;
  fields.at(buys ? PadField::SellSpread : PadField::BuySpread).setUsable(true);
  fields.at(own).setUsable(loops);
  if (!loops) fields.number(own).SetValue(0);
}

void AlgoFields::cleared() {
  partialFill_->setChecked(false);
  loop_->setChecked(false);
  pad_.fields().number(PadField::LoopCount).SetValue(AlgoTerms::kFewestLoops);
  showUsable();
}

void AlgoFields::sideChanged() {
  for (const PadField spread : {PadField::BuySpread, PadField::SellSpread}) pad_.fields().number(spread).SetValue(0);
  orderTypeChanged();
}

void AlgoFields::orderTypeChanged() {
  partialFill_->setChecked(false);
  showUsable();
}

void AlgoFields::addTo(OrderDraft& order) {
  const auto whole = [this](PadField field) { return int(std::min(pad_.fields().number(field).value(), 1e9)); };
  order.algo = {.buySpread = whole(PadField::BuySpread),
                .sellSpread = whole(PadField::SellSpread),
                .partialFill = partialFill_->isChecked(),
                .loop = loop_->isChecked(),
                .loopCount = whole(PadField::LoopCount)};
}
