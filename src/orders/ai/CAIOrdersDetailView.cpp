#include "orders/ai/CAIOrdersDetailView.h"

#include <QHBoxLayout>

#include "controls/grid/LabelValueGrid.h"
#include "core/Format.h"
#include "model/ModelChanges.h"
#include "model/ModelHost.h"
#include "model/records/AIOrderRecord.h"
#include "model/records/CSymbol.h"
#include "orders/ai/AIOrderTexts.h"
#include "orders/ticket/OrderTypes.h"
#include "resources/Text.h"
#include "shell/views/CChildFrame.h"

namespace {

QString withName(const InstrumentKey& instrument) {
  const CSymbol* symbol = instrument.loaded();
  return symbol ? instrument.code + u' ' + symbol->GetName() : instrument.code;
}

QString bidAndAsk(double bid, double ask, int decimals) {
  return FormatNumber(bid, decimals, true) + u'/' + FormatNumber(ask, decimals, true);
}

}  // namespace

CAIOrdersDetailView::CAIOrdersDetailView() : trigger_(new LabelValueGrid), action_(new LabelValueGrid) {
  captionIcon = look::Icon::Auto;
  texts.title(this, Text::AIOrderDetailTitle);
  auto* row = new QHBoxLayout(this);
  row->setContentsMargins(8, 8, 8, 8);
  row->setSpacing(8);
  for (LabelValueGrid* list : {trigger_, action_}) {
    list->fitToRows();
    row->addWidget(list, 0, Qt::AlignTop);
  }
  texts.add([this] {
    trigger_->setAccessibleName(textOf(Text::Trigger));
    action_->setAccessibleName(textOf(Text::Action));
  });
}

void CAIOrdersDetailView::OnInitialUpdate() {
  if (!GetDocument().aiOrder) {
    GetParentFrame()->closeFrame();
    return;
  }
  ShowAIOrder(*GetDocument().aiOrder);
  ApplyZoom();
}

// The window has the zoom level of the book that has opened it, not the one saved with its place.
void CAIOrdersDetailView::ApplyZoom() {
  SetZoomType(GetDocument().zoomType);
  CProcessorView::ApplyZoom();
}

void CAIOrdersDetailView::ShowAIOrder(const AIOrderRecord& order) {
  order_ = &order;
  FillRows();
}

void CAIOrdersDetailView::OnModelChanged(const ModelChanges& changes) {
  if (changes.aiOrders || !changes.instruments.empty()) FillRows();
}

void CAIOrdersDetailView::OnLanguageChanged() {
  CProcessorView::OnLanguageChanged();
  for (LabelValueGrid* list : {trigger_, action_}) list->retranslate();
  FillRows();
}

void CAIOrdersDetailView::FillRows() {
  const AIOrderRecord& order = *order_;
  trigger_->setRows({{Text::RefNo, {order.AIRefNo}, inBold},
                     {Text::SymbolName, {withName(triggerOf(order))}},
                     {Text::BidAsk, {bidAndAsk(order.BidPx, order.AskPx, 3)}},
                     {Text::Queued, {FormatNumber(order.BidQueueIncQty, 0, true)}},
                     {Text::Filled, {FormatNumber(order.BidFilledQty, 0, true)}},
                     {Text::Ratio, {bidAndAsk(order.BidQueueRatio, order.AskQueueRatio, 2)}},
                     {Text::AIOrderQty, {bidAndAsk(order.BidQueueQty, order.AskQueueQty, 2)}},
                     {Text::InputDateTime, {FormatDateTime(order.CreateDateTime)}},
                     {Text::AlertStatus, {order.isLinked() ? aiStatusText(order) : QString()}, inBold}});
  action_->setRows({{},
                    {Text::ActionSymbol, {withName(actionOf(order))}},
                    {Text::Side, {aiSideText(order)}},
                    {Text::Price, {FormatNumber(order.ActionPx, 3, true)}},
                    {Text::Qty, {FormatNumber(order.ActionQty, 0, true)}},
                    {Text::OrderType, {orderTypeName(order.ActionOrdType)}},
                    {},
                    {Text::CompleteDateTime, {FormatDateTime(order.CompleteTime)}},
                    {Text::TriggerActionBy, {aiCauseText(order)}}});
}
