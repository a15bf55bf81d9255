#include "quotes/panels/BookPanels.h"

#include <QBoxLayout>
#include <QLabel>

#include <span>

#include "model/ModelHost.h"
#include "shell/views/FormTexts.h"

namespace {

constexpr int kHouseBrokers[] = {1799, 1800};
constexpr size_t kLongestQueue = 40;

QLabel* panelHeading(FormTexts& texts, int textId) {
  auto* heading = texts.caption(new QLabel, textId);
  QPalette colours = heading->palette();
  colours.setColor(QPalette::Window, look::kHeader);
  colours.setColor(QPalette::WindowText, look::kInkSoft);
  heading->setPalette(colours);
  heading->setAutoFillBackground(true);
  QFont font;
  font.setWeight(QFont::Medium);
  heading->setFont(font);
  heading->setAlignment(Qt::AlignCenter);
  heading->setFixedHeight(look::kSizes[0].row);
  return heading;
}

}  // namespace

QColor inkOf(BookSide side) { return side == BookSide::Bid ? look::kBuyText : look::kSellText; }

QBoxLayout* bookColumn(FormTexts& texts, int headingId, std::initializer_list<QWidget*> panels) {
  auto* column = new QVBoxLayout;
  column->setSpacing(0);
  column->addWidget(panelHeading(texts, headingId));
  for (QWidget* panel : panels) {
    column->addWidget(panel, panel == *std::rbegin(panels));
    texts.add([=] { panel->setAccessibleName(textOf(headingId)); });
  }
  return column;
}

BestPrice::BestPrice(BookSide side) : QuoteTable(1, {{106, Qt::AlignHCenter}}), side_(side) {
  QFont large;
  large.setPixelSize(18);
  setFont(large);
  setFixedHeight(30);
  setFocusPolicy(Qt::TabFocus);
}

void BestPrice::display(const StockQuote& stock, bool isStale) {
  const PriceTrend& trend = stock.best(side_);
  QuoteCell price{stock.quote ? quotedPrice(fromThousandths(trend.last)) : QString(), inkOf(side_), look::kPaper, true};
  if (trend.direction != PriceTrend::None) std::swap(price.ink, price.ground);
  setStale(isStale);
  setCell(0, 0, std::move(price));
}

DepthTable::DepthTable(BookSide side, int levels)
    : QuoteTable(levels, {{62, Qt::AlignRight}, {44, Qt::AlignLeft}}), side_(side) {
  setFocusPolicy(Qt::TabFocus);
}

void DepthTable::display(const StockQuote& stock, bool isStale) {
  setStale(isStale);
  for (int row = 0; row < rowCount(); ++row) {
    QuoteCell shares, orders{.ink = look::kInkSoft};
    if (stock.quote) {
      const QuoteRecord::Level& level = (side_ == BookSide::Bid ? stock.quote->bids : stock.quote->asks)[size_t(row)];
      shares.text = FormatQuantityShort(level.quantity);
      orders.text = u'(' + QString::number(level.orders) + u')';
    }
    setCell(row, 0, std::move(shares));
    setCell(row, 1, std::move(orders));
  }
}

void FormatBrokerCell(QueueCell& cell) {
  cell.text = QString::number(cell.broker);
  cell.isOwn = std::ranges::count(kHouseBrokers, cell.broker) > 0;
}

QueueTable::QueueTable(BookSide side, int rows, int columns, int ownNameId)
    : QuoteTable(rows, std::vector<Column>(size_t(columns), {ownNameId ? 48 : 42, Qt::AlignHCenter})),
      side_(side),
      ownNameId_(ownNameId) {}

QuoteCell QueueTable::cellOf(const QuoteRecord::Queued& entry) const {
  const bool isBid = side_ == BookSide::Bid;
  QueueCell queued{.broker = entry.number, .isSpread = entry.isSpread()};
  if (queued.isSpread)
    return {.text = (isBid ? u'-' : u'+') + QString::number(entry.number) + u's',
            .ground = isBid ? look::kBuy : look::kSell};
  FormatBrokerCell(queued);
  if (!queued.isOwn) return {.text = queued.text};
  return {.text = ownNameId_ ? textOf(ownNameId_) : queued.text, .ink = inkOf(side_), .isBold = true};
}

void QueueTable::display(const StockQuote& stock, bool isStale) {
  setStale(isStale);
  std::span<const QuoteRecord::Queued> queue;
  if (stock.quote) queue = side_ == BookSide::Bid ? stock.quote->bidQueue : stock.quote->askQueue;
  const int shown = int(std::min(queue.size(), kLongestQueue));
  for (int place = 0; place < rowCount() * columnCount(); ++place)
    setCell(place % rowCount(), place / rowCount(), place < shown ? cellOf(queue[size_t(place)]) : QuoteCell());
}
