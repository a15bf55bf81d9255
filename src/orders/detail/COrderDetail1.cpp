#include "orders/detail/COrderDetail1.h"

#include <QBoxLayout>
#include <QHeaderView>
#include <QScrollArea>

#include <unordered_map>

#include "orders/detail/DetailRequests.h"
#include "orders/detail/OrderFields.h"
#include "orders/detail/OrderHeading.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormZoom.h"

COrderDetail1::COrderDetail1(Zone zone) : OrderPage(zone) {
  addQuestion(BuildOrdersFeesListSingle, "PUSH_ORD_FIL");
  // The page does not use these answers, but servers expect the questions.
  if (zone.isGlobal()) addQuestion(BuildOrdersFillListByOrders);
  addQuestion(BuildOrdersModifyListByOrders);
}

void COrderDetail1::build() {
  const auto fieldList = [](Qt::AlignmentFlag values) {
    auto* list = new LabelValueGrid(values);
    list->fitToRows();
    list->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    return list;
  };
  fields_ = new QHBoxLayout;
  fields_->setSpacing(8);
  fields_->addWidget(left_ = fieldList(Qt::AlignRight), 1);
  fields_->addWidget(right_ = fieldList(Qt::AlignRight), 1);
  auto* money = new QHBoxLayout;
  money->setSpacing(8);
  money->addLayout(buildFillSummary(), 1);
  money->addLayout(buildFees(), 1);

  auto* sheet = new QWidget;
  auto* column = new QVBoxLayout(sheet);
  column->setContentsMargins(8, 8, 8, 8);
  column->setSpacing(8);
  column->addWidget(heading_ = new OrderHeading(texts));
  column->addLayout(fields_);
  arrangeFields();
  column->addWidget(instructions_ = fieldList(Qt::AlignLeft));
  column->addLayout(money, 1);

  // With large type, the page is longer than its window.
  auto* scroller = new QScrollArea;
  scroller->setFrameShape(QFrame::NoFrame);
  scroller->setWidgetResizable(true);
  scroller->setWidget(sheet);
  scroller->setFocusPolicy(Qt::NoFocus);  // its lists have the keyboard: screen readers read out their rows
  auto* whole = new QVBoxLayout(this);
  whole->setContentsMargins({});
  whole->addWidget(scroller);
  texts.add([this] {
    for (GridView* list : {left_, right_, instructions_}) list->setAccessibleName(textOf(Text::GeneralTab));
    for (GridView* list : {levels_, totals_}) list->setAccessibleName(textOf(Text::ExecutionTab));
    fees_->setAccessibleName(textOf(Text::Fee));
  });
}

// Puts the two lists of fields side by side, or below each other where their labels would be cut short.
void COrderDetail1::arrangeFields() {
  constexpr int kSideBySideWidth = 560;
  const bool fits = width() >= zoomedWidth(kSideBySideWidth, GetDocument().zoomType);
  fields_->setDirection(fits ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
}

void COrderDetail1::resizeEvent(QResizeEvent* event) {
  OrderPage::resizeEvent(event);
  if (fields_) arrangeFields();
}

QBoxLayout* COrderDetail1::buildFillSummary() {
  using Level = CFillSummary;
  const auto makeList = [](std::function<QString(const Level&)> price, const CellTrait<Level>& trait) {
    auto* list = new RecordGrid<Level>;
    list->setColumns(
        {{0, Text::Price, 90, Qt::AlignRight, price, trait},
         {1, Text::Qty, 90, Qt::AlignRight, [](const Level& level) { return FormatNumberTrimmed(level.quantity); },
          trait},
         {2, Text::Amount, 120, Qt::AlignRight, [](const Level& level) { return FormatAmount(level.amount); }, trait}});
    list->horizontalHeader()->setSectionsMovable(false);
    return list;
  };
  levels_ = makeList([this](const Level& level) { return price(level.price); }, SortAs::Number);
  levels_->horizontalHeader()->setSectionResizeMode(QHeaderView::Stretch);
  totals_ = makeList([](const Level& all) { return FormatNumber(all.price, 5, true); },
                     [](const Level&, CellLook& cell) { inBold(cell); });
  totals_->setRowColours([](const Level&) { return look::kHeader; });
  totals_->horizontalHeader()->hide();
  totals_->horizontalHeader()->setSectionResizeMode(QHeaderView::Fixed);
  totals_->setSelectionMode(QAbstractItemView::NoSelection);
  totals_->setFocusPolicy(Qt::NoFocus);
  totals_->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  totals_->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  totals_->setFixedHeight(zoomedHeight(look::kSizes[0].row, GetDocument().zoomType));
  connect(levels_->horizontalHeader(), &QHeaderView::sectionResized, totals_,
          [this](int column, int, int width) { totals_->setColumnWidth(column, width); });

  auto* lists = new QVBoxLayout;
  lists->setSpacing(0);
  lists->addWidget(levels_, 1);
  lists->addWidget(totals_);
  auto* column = new QVBoxLayout;
  column->setSpacing(4);
  column->addWidget(groupHeading(texts, Text::ExecutionTab));
  column->addLayout(lists, 1);
  return column;
}

QBoxLayout* COrderDetail1::buildFees() {
  const auto totalInBold = [](const FeeLine& line, CellLook& cell) {
    if (line.isTotal) inBold(cell);
  };
  fees_ = new RecordGrid<FeeLine>;
  fees_->setColumns({{0, Text::Description, 120, Qt::AlignLeft, &FeeLine::name, totalInBold},
                     {1, Text::Fee, 100, Qt::AlignRight, [](const FeeLine& line) { return FormatAmount(line.amount); },
                      totalInBold}});
  fees_->setHeaderSorting(false);
  fees_->horizontalHeader()->setSectionResizeMode(0, QHeaderView::Stretch);
  fees_->setMinimumHeight(9 * zoomedHeight(look::kSizes[0].row, GetDocument().zoomType));

  auto* column = new QVBoxLayout;
  column->setSpacing(4);
  column->addWidget(groupHeading(texts, Text::Fee));
  column->addWidget(fees_, 1);
  return column;
}

void COrderDetail1::RefreshPage() {
  heading_->showOrder(order());
  OrderFields fields = orderFields(*this, ShowFees());
  left_->setRows(std::move(fields.left));
  right_->setRows(std::move(fields.right));
  instructions_->setRows(orderInstructions(*this));
  BuildFillSummary();
}

void COrderDetail1::BuildFillSummary() {
  // An order that has left the storage has no fills there any more: the last ones stay on the page.
  if (std::exchange(summedUp_, &order()) == &order() && !order().isLinked()) return;
  std::vector<CFillSummary> levels;  // in the order in which the prices first came
  std::unordered_map<double, size_t> placeOf;
  for (const COrdersFill* fill : order().GetFills()) {
    const auto [place, isNew] = placeOf.try_emplace(fill->Price, levels.size());
    if (isNew) levels.push_back({.price = fill->Price});
    levels[place->second].quantity += fill->FillQty;
  }
  CFillSummary all;
  for (CFillSummary& level : levels) {
    level.amount = level.price * level.quantity;
    all.quantity += level.quantity;
    all.amount += level.amount;
  }
  if (all.quantity > 0) all.price = all.amount / all.quantity;
  levels_->setValues(std::move(levels));
  totals_->setValues({all});
}

std::optional<double> COrderDetail1::ShowFees() {
  std::vector<FeeLine> lines;
  double total = 0;
  std::vector<CApiReplyData> answers = answersTo(BuildOrdersFeesListSingle);
  if (isOutdated(BuildOrdersFeesListSingle)) answers.clear();  // the old fees would contradict the new net amount
  for (const CApiReplyData& answer : answers) {
    COrdersFees fees = COrdersFees::CreateFromXml(answer.element);
    theModel().system.FillFeeNames(fees);
    total += fees.TotalFees;
    for (const COrdersFees::Item& fee : fees.items) {
      if (!fee.FeeNamed) continue;
      const auto line = std::ranges::find(lines, fee.FeeName, &FeeLine::name);
      if (line == lines.end())
        lines.push_back({fee.FeeName, fee.Fee});
      else
        line->amount += fee.Fee;
    }
  }
  if (!answers.empty()) lines.push_back({textOf(Text::TotalFees), total, true});
  fees_->setValues(std::move(lines));
  return answers.empty() ? std::nullopt : std::optional(total);
}
