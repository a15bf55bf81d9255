#include "orders/change/COrderModifyAutoAlgoDlg.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QLabel>

#include "core/Format.h"
#include "model/records/COrders.h"
#include "orders/change/OrderFacts.h"
#include "orders/change/OrderLookups.h"
#include "orders/ticket/OrderTypes.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr int kLargestSpread = 24, kLargestLoop = 99, kSmallestLoop = 2;
constexpr int kProfessional = 2;

StepField::Step wholeNumbers(int smallest, int largest) {
  return [=](double value, bool up) {
    const double next = std::trunc(value) + (up ? 1 : -1);
    return (up ? next <= largest : next >= smallest) ? next : value;
  };
}

// While `chosen` is ticked, `other` can't be.
void exclude(QCheckBox& other, const QCheckBox& chosen) {
  if (chosen.isChecked()) other.setChecked(false);
  other.setEnabled(!chosen.isChecked());
}

}  // namespace

COrderModifyAutoAlgoDlg::COrderModifyAutoAlgoDlg(COrders& order)
    : OrderDialog(order, Text::ModifyParametersTitle), userLevel_(theApp().m_nUserLevel) {
  addSizes(QStringLiteral("%1-Grid Size"), Zone::HongKong.profileKey("Modify Auto Algo"));
  layOut();
  showParameters();
  finish();
}

void COrderModifyAutoAlgoDlg::layOut() {
  const auto add = [this](QWidget* label, int caption, int decimals, StepField::Step step) {
    const int row = form_->rowCount();
    auto* field = new StepField(decimals, std::move(step));
    field->setAccessibleCaption(textOf(caption));
    form_->addWidget(label, row, 0);
    form_->addWidget(field, row, 1);
    return field;
  };
  buySpread_ = add(texts.caption(new QLabel, Text::BuySpreadFromLastSold), Text::BuySpreadFromLastSold, 0,
                   wholeNumbers(1, kLargestSpread));
  sellSpread_ = add(texts.caption(new QLabel, Text::SellSpreadFromLastBought), Text::SellSpreadFromLastBought, 0,
                    wholeNumbers(1, kLargestSpread));
  partialFill_ = texts.caption(new QCheckBox, Text::PartialFill);
  form_->addWidget(partialFill_, form_->rowCount(), 0);
  loop_ = texts.caption(new QCheckBox, Text::LoopUpTo99);
  loopCount_ = add(loop_, Text::LoopUpTo99, 0, wholeNumbers(kSmallestLoop, kLargestLoop));
  const int best = order_.IsBuy ? Text::AlgoBestBid : Text::AlgoBestAsk;
  prices_ = texts.caption(new QCheckBox, best);
  auto* modify = texts.caption(new QLabel, Text::ModifyPx);
  bestPrice_ = add(prices_, best, 3, ticks());
  modifyPrice_ = add(modify, Text::ModifyPx, 3, ticks());
  form_->setColumnStretch(0, 1);
  for (QWidget* part : std::initializer_list<QWidget*>{prices_, bestPrice_, modify, modifyPrice_})
    part->setVisible(userLevel_ == kProfessional);

  connect(loop_, &QCheckBox::clicked, this, &COrderModifyAutoAlgoDlg::loopTicked);
  connect(partialFill_, &QCheckBox::clicked, this, &COrderModifyAutoAlgoDlg::partialFillTicked);
  connect(prices_, &QCheckBox::clicked, this, &COrderModifyAutoAlgoDlg::pricesTicked);
}

void COrderModifyAutoAlgoDlg::FillFromOrder() {
  showFacts({{Text::OrderNo, order_.OrderNo},
             {Text::OrderType, orderTypeName(order_.OrdType)},
             {Text::Symbol, order_.Symbol, true},
             {Text::SymbolName, symbolNameOf(order_), true},
             {Text::OrderPrice, FormatNumber(order_.Price, 3, true), true}});
}

bool COrderModifyAutoAlgoDlg::isPossible() const { return order_.CanModifyAutoAlgo; }

// Those of the order, as wantedParameters() returns them when nothing has been changed.
AutoAlgoParameters COrderModifyAutoAlgoDlg::orderParameters() const {
  return {order_.BSpd,       order_.SSpd,        order_.IsPartialFill, order_.IsLoop, order_.IsLoop ? order_.MxLp : 1,
          order_.AlgoBestPx, order_.AlgoModifyPx};
}

void COrderModifyAutoAlgoDlg::showParameters() {
  const AutoAlgoParameters now = orderParameters();
  buySpread_->setValue(now.buySpread);
  sellSpread_->setValue(now.sellSpread);
  loopCount_->setValue(now.maxLoop);
  bestPrice_->setValue(now.bestPrice);
  modifyPrice_->setValue(now.modifyPrice);
  partialFill_->setChecked(now.partialFill);
  partialFill_->setEnabled(userLevel_ != 0);
  loop_->setChecked(now.loop);
  prices_->setChecked(!now.loop && (now.bestPrice != 0 || now.modifyPrice != 0));
  enableFields();
}

// The distance on the order's own side is only for a loop: without one, that side is placed once, at its price.
void COrderModifyAutoAlgoDlg::enableFields() {
  const bool loops = loop_->isChecked();
  loopCount_->setEnabled(loops);
  buySpread_->setEnabled(loops || !order_.IsBuy);
  sellSpread_->setEnabled(loops || order_.IsBuy);
  bestPrice_->setEnabled(prices_->isChecked());
  modifyPrice_->setEnabled(prices_->isChecked());
}

void COrderModifyAutoAlgoDlg::loopTicked() {
  if (userLevel_ != 0) exclude(*partialFill_, *loop_);
  if (loop_->isChecked()) {
    loopCount_->setValue(std::max<double>(loopCount_->value(), kSmallestLoop));
    prices_->setChecked(false);
    bestPrice_->setValue(0);
    modifyPrice_->setValue(0);
  }
  enableFields();
}

void COrderModifyAutoAlgoDlg::partialFillTicked() {
  exclude(*loop_, *partialFill_);
  if (partialFill_->isChecked()) loopCount_->setValue(kSmallestLoop);
  enableFields();
}

void COrderModifyAutoAlgoDlg::pricesTicked() {
  enableFields();
  if (!prices_->isChecked() || bestPrice_->value() != 0 || modifyPrice_->value() != 0) return;
  bestPrice_->setValue(steppedPrice(symbolOf(order_), order_.Price, !order_.IsBuy));
  modifyPrice_->setValue(order_.Price);
}

AutoAlgoParameters COrderModifyAutoAlgoDlg::wantedParameters() const {
  const auto count = [](const StepField* field) { return int(std::min(field->value(), 1e9)); };
  const bool hasPrices = prices_->isChecked();
  return {count(buySpread_),
          count(sellSpread_),
          partialFill_->isChecked(),
          loop_->isChecked(),
          loop_->isChecked() ? count(loopCount_) : 1,
          hasPrices ? bestPrice_->value() : 0,
          hasPrices ? modifyPrice_->value() : 0};
}

void COrderModifyAutoAlgoDlg::OnConfirm() {
  const AutoAlgoParameters wanted = wantedParameters();
  if (wanted == orderParameters()) return reject();
  if (isFaultless(wanted)) send(BuildOrdersModifyAutoAlgo(order_.OrderNo, wanted));
}

bool COrderModifyAutoAlgoDlg::isFaultless(const AutoAlgoParameters& wanted) {
  const CSymbol* symbol = prices_->isChecked() ? symbolOf(order_) : nullptr;
  return passes({{symbol && !symbol->IsOnTick(wanted.bestPrice), Text::PriceNotOnSpread, bestPrice_},
                 {symbol && !symbol->IsOnTick(wanted.modifyPrice), Text::PriceNotOnSpread, modifyPrice_},
                 {(order_.IsBuy || wanted.loop) && wanted.sellSpread == 0, Text::SellSpreadIsZero, sellSpread_},
                 {(!order_.IsBuy || wanted.loop) && wanted.buySpread == 0, Text::BuySpreadIsZero, buySpread_},
                 {wanted.sellSpread > kLargestSpread, Text::SellSpreadTooLarge, sellSpread_},
                 {wanted.buySpread > kLargestSpread, Text::BuySpreadTooLarge, buySpread_},
                 {wanted.loop && wanted.maxLoop < kSmallestLoop, Text::TooFewLoops, loopCount_},
                 {wanted.maxLoop > kLargestLoop, Text::TooManyLoops, loopCount_}});
}
