#include "orders/entry/CFeeCalculatorView.h"

#include <QHeaderView>
#include <QVBoxLayout>

#include "core/Format.h"
#include "orders/entry/FeeEstimate.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"

namespace {

QString amount(double value) { return FormatNumber(value, 2, true); }

template <class Row>
auto inColour(const QColor& ground) {
  return [ground](const Row& row, CellLook& cell) {
    cell.ground = ground;
    if (row.decides) cell.weight = QFont::Bold;
  };
}

}  // namespace

CFeeCalculatorView::CFeeCalculatorView() {
  captionButtons = {.zoom = true};
  auto* box = new QVBoxLayout(this);
  box->setContentsMargins(0, 0, 0, 0);
  box->addWidget(&list_);
  list_.setHeaderSorting(false);
  list_.setRowColours([](const Row&) { return look::kPaper; });
  list_.horizontalHeader()->setStretchLastSection(true);
  list_.setColumns({{.id = 0, .title = 103213, .width = 130, .text = &Row::name},
                    {.id = 1,
                     .title = 103274,
                     .width = 96,
                     .align = Qt::AlignRight,
                     .text = &Row::buy,
                     .trait = inColour<Row>(look::kBuy)},
                    {.id = 2,
                     .title = 103275,
                     .width = 96,
                     .align = Qt::AlignRight,
                     .text = &Row::sell,
                     .trait = inColour<Row>(look::kSell)}});
}

void CFeeCalculatorView::open(const QString& exchange, const QString& symbol, double price, double quantity) {
  if (CChildFrame* frame = theApp().m_windows.openOrRaise(WindowKind::FeeCalculatorView))
    if (auto* view = dynamic_cast<CFeeCalculatorView*>(frame->GetActiveView()))
      view->FillFeeList(exchange, symbol, price, quantity);
}

CFeeCalculatorView* CFeeCalculatorView::current() {
  const CChildFrame* frame = theApp().m_windows.find(WindowKind::FeeCalculatorView);
  return frame ? dynamic_cast<CFeeCalculatorView*>(frame->GetActiveView()) : nullptr;
}

void CFeeCalculatorView::OnInitialUpdate() {
  AttachProcessor(false);
  GetParentFrame()->setBoxes({.minimise = false, .maximise = false});
  OnLanguageChanged();
}

void CFeeCalculatorView::ApplyZoom() { list_.setZoom(zoomType()); }

QSize CFeeCalculatorView::sizeHint() const { return {330, 230}; }

void CFeeCalculatorView::OnLanguageChanged() {
  setWindowTitle(theApp().GetText(400150));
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

std::vector<CFeeCalculatorView::Row> CFeeCalculatorView::rows() const {
  const CAccountType* account = theApp().m_mainStorage.accounts.GetTradingAccountType(QStringLiteral("ZoneA"));
  if (!account || price_ * quantity_ <= 0) return {};
  const FeeEstimate buy(*account, BuySide, exchange_, symbol_, price_, quantity_);
  const FeeEstimate sell(*account, SellSide, exchange_, symbol_, price_, quantity_);
  const auto text = [](int id) { return theApp().GetText(id); };

  const Row rule{{}, QString(17, u'-'), QString(17, u'-')};
  std::vector<Row> rows{{text(103145), amount(buy.consideration), amount(sell.consideration)}, rule};
  for (size_t i = 0; i < buy.fees.items.size(); ++i) {
    const auto &bought = buy.fees.items[i], &sold = sell.fees.items[i];
    if (bought.Fee != 0 || sold.Fee != 0) rows.push_back({bought.FeeName, amount(bought.Fee), amount(sold.Fee)});
  }
  rows.push_back(rule);
  rows.push_back({text(104206), amount(buy.fees.TotalFees), amount(sell.fees.TotalFees)});
  rows.push_back({text(103706), amount(buy.netAmount), amount(sell.netAmount), true});
  return rows;
}
