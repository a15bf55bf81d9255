#include "orders/confirm/CFeeCalculatorView.h"

#include <QHeaderView>
#include <QVBoxLayout>

#include "core/Format.h"
#include "orders/ticket/FeeEstimate.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/FormZoom.h"
#include "shell/windows/WindowKind.h"

namespace {

WindowKind calculatorOf(Zone zone) {
  return zone.pick(WindowKind::FeeCalculatorView, WindowKind::FeeCalculatorGlobalView);
}

ColumnSpec<FeeComparison> sideColumn(int id, int title, QString FeeComparison::*text, const QColor& ground) {
  const auto look = [ground](const FeeComparison& row, CellLook& cell) {
    cell.ground = ground;
    if (row.decides) cell.weight = QFont::Bold;
  };
  return {.id = id, .title = title, .width = 96, .align = Qt::AlignRight, .text = text, .trait = look};
}

}  // namespace

CGridFeeCalculator::CGridFeeCalculator() {
  setHeaderSorting(false);
  setSelectionMode(NoSelection);
  setRowColours([](const FeeComparison&) { return look::kPaper; });
  setColumns({{.id = 0, .title = Text::Description, .width = 140, .text = &FeeComparison::name},
              sideColumn(1, Text::BuyAmount, &FeeComparison::buy, look::kBuy),
              sideColumn(2, Text::SellAmount, &FeeComparison::sell, look::kSell)});
  for (const int side : {1, 2}) horizontalHeader()->setSectionResizeMode(side, QHeaderView::Stretch);
}

CFeeCalculatorView::CFeeCalculatorView(Zone zone) : zone_(zone) {
  captionButtons = {.zoom = true};
  captionIcon = look::Icon::Fees;
  auto* box = new QVBoxLayout(this);
  box->setContentsMargins(0, 0, 0, 0);
  box->addWidget(&list_);
}

void CFeeCalculatorView::open(Zone zone, const QString& exchange, const QString& symbol, double price,
                              double quantity) {
  if (CChildFrame* frame = theApp().m_windows.openOrRaise(calculatorOf(zone)))
    if (auto* view = dynamic_cast<CFeeCalculatorView*>(frame->GetActiveView()))
      view->FillFeeList(exchange, symbol, price, quantity);
}

CFeeCalculatorView* CFeeCalculatorView::current(Zone zone) {
  const CChildFrame* frame = theApp().m_windows.find(calculatorOf(zone));
  return frame ? dynamic_cast<CFeeCalculatorView*>(frame->GetActiveView()) : nullptr;
}

void CFeeCalculatorView::OnInitialUpdate() {
  AttachProcessor(false);
  GetParentFrame()->setBoxes({.minimise = false, .maximise = false});
  OnLanguageChanged();
}

void CFeeCalculatorView::ApplyZoom() { list_.setZoom(zoomType()); }

QSize CFeeCalculatorView::sizeHint() const {
  return {zoomedWidth(350, zoomType()), 13 * look::kSizes[zoomType()].row + 4};
}

void CFeeCalculatorView::OnLanguageChanged() {
  setWindowTitle(textOf(Text::FeeCalculatorTitle));
  list_.retranslate();
  list_.setValues(rows());
}

void CFeeCalculatorView::FillFeeList(const QString& exchange, const QString& symbol, double price, double quantity) {
  exchange_ = exchange;
  symbol_ = symbol;
  price_ = price;
  quantity_ = quantity;
  list_.setValues(rows());
}

std::vector<FeeComparison> CFeeCalculatorView::rows() const {
  const CAccountType* account = zone_.tradingAccount();
  if (!account || price_ * quantity_ <= 0) return {};
  OrderRequestRecord order{.AccountID = account->AccountID,
                           .AccountType = account->AccountType,
                           .Exchange = exchange_,
                           .Symbol = symbol_,
                           .quantity = quantity_,
                           .price = price_};
  const FeeEstimate buy(order);
  order.side = SellSide;
  const FeeEstimate sell(order);

  const FeeComparison rule{{}, QString(17, u'-'), QString(17, u'-')};
  std::vector<FeeComparison> rows{
      {textOf(Text::Consideration), FormatAmount(buy.consideration), FormatAmount(sell.consideration)}, rule};
  for (size_t i = 0; i < buy.fees.items.size(); ++i) {
    const auto &bought = buy.fees.items[i], &sold = sell.fees.items[i];
    if (bought.Fee != 0 || sold.Fee != 0)
      rows.push_back({bought.FeeName, FormatAmount(bought.Fee), FormatAmount(sold.Fee)});
  }
  rows.push_back(rule);
  rows.push_back({textOf(Text::TotalFees), buy.totalText(), sell.totalText()});
  rows.push_back({textOf(Text::NetAmount), buy.netText(), sell.netText(), true});
  return rows;
}
