#include "orders/book/FillSummary.h"

#include <QHBoxLayout>
#include <QPainter>

#include <ranges>

#include "controls/combo/CMultiCombo.h"
#include "controls/text/ColourControls.h"
#include "core/Format.h"
#include "look/Look.h"
#include "model/BaseCurrency.h"
#include "orders/change/TurnoverSum.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormTexts.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kShownFills = 10, kColumns = 5, kWidestFills = 280;

int widthOf(const QWidget& part, const QString& text) { return part.fontMetrics().horizontalAdvance(text); }

// A total, or "###" where that has no room, as in lists: the digits that are left of a cut total read as another one.
class TotalFigure : public CColorStatic {
 protected:
  void paintEvent(QPaintEvent* event) override {
    const int room = contentsRect().width();
    if (widthOf(*this, text()) <= room) return CColorStatic::paintEvent(event);
    QPainter(this).drawText(contentsRect(), int(alignment()), QString(room / widthOf(*this, u"#"_s), u'#'));
  }
};

QString brokerName(const QString& id) {
  const CBroker* broker = theModel().system.GetBroker(id);
  return broker ? broker->GetName(theApp().GetLanguage()) : id;
}

}  // namespace

FillSummary::FillSummary(Zone zone, FormTexts& texts) : zone_(zone), fills_(new CMultiCombo) {
  auto* line = new QHBoxLayout(this);
  line->setContentsMargins(4, 2, 4, 2);
  line->setSpacing(6);
  fills_->setMaximumWidth(kWidestFills);
  fills_->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
  line->addStretch(1);
  line->addWidget(fills_, 1000);  // the list takes the free width before the stretch
  bought_ = addTotal(texts, Text::Buy);
  sold_ = addTotal(texts, Text::Sell);
  texts.add([this] {
    constexpr int titles[kColumns] = {Text::BuySell, Text::Symbol, Text::FillQty, Text::FillPrice, Text::BrokerId};
    for (int i = 0; i < kColumns; ++i)
      fills_->SetColumnTitle(i, textOf(titles[i]), i == 2 || i == 3 ? Qt::AlignRight : Qt::AlignLeft);
  });
}

QSize FillSummary::sizeHint() const {
  constexpr int kBetweenFigures = 76;  // the gaps between the columns, and the arrow of the list
  return sizeWith(widthOf(*fills_, u"Sell00700100.0K100.000"_s) + kBetweenFigures);
}

QSize FillSummary::minimumSizeHint() const { return sizeWith(widthOf(*fills_, u"Sell00700"_s)); }

// The size with a list of fills of this width, and with room for large totals, whatever they are now: a trade must not
// change the layout of the book, and a frame that is as small as it can be must still show the totals of a busier day.
QSize FillSummary::sizeWith(int fills) const {
  int width = QWidget::sizeHint().width() + fills;
  for (const QWidget* total : {bought_, sold_})
    width += std::max(0, widthOf(*total, u"-100,000,000.00"_s) - total->sizeHint().width());
  return {width, QWidget::sizeHint().height()};
}

CColorStatic* FillSummary::addTotal(FormTexts& texts, int sideText) {
  auto* caption = new QLabel;
  texts.add([=] {
    const QString gap = theApp().GetLanguage() == 0 ? QStringLiteral(" ") : QString();
    caption->setText(textOf(sideText) + gap + textOf(Text::Total));
  });
  auto* total = new TotalFigure;
  total->SetBkColor(look::kPaper);
  total->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
  total->setFixedHeight(look::kSizes[0].field);
  total->setContentsMargins(4, 0, 4, 0);
  total->setFont(look::font(look::kSizes[0].text, QFont::Medium));
  caption->setMinimumWidth(1);  // a narrow book shortens the captions, not the totals
  layout()->addWidget(caption);
  layout()->addWidget(total);
  return total;
}

void FillSummary::findOrders() {
  COrderStorage& storage = theModel().orders;
  trades_.resize(storage.RecentFills.size());
  auto trade = trades_.rbegin();
  for (const COrdersFill* fill : storage.RecentFills) {
    if (trade->fill != fill || !trade->order) *trade = {fill, storage.GetOrder(fill->OrderNo)};
    ++trade;
  }
}

void FillSummary::FillFillSummary(bool isComplete) {
  findOrders();
  struct Money {
    QString currency;
    double rate;  // to the account's base currency
    double bought = 0, sold = 0;
  };
  std::vector<Money> traded;
  QStringList latest;
  for (const auto& [fill, order] : trades_ | std::views::reverse) {
    if (!fill->isLinked() || fill->Status != u"1" || !order || !order->isLinked() || order->Zone != zone_) continue;
    auto money = std::ranges::find(traded, order->Currency, &Money::currency);
    if (money == traded.end())
      money = traded.insert(money, {order->Currency, baseRate(order->Currency, order->AccountType)});
    (order->IsBuy ? money->bought : money->sold) += fill->FillQty * fill->Price;
    if (latest.size() < kShownFills * kColumns)
      latest << textOf(order->IsBuy ? Text::Buy : Text::Sell) << order->Symbol
             << FormatVolumeShort(qint64(fill->FillQty)) << FormatNumber(fill->Price, zone_.priceDecimals(), true)
             << brokerName(fill->CounterPartyID);
  }
  TurnoverSum turnover;
  for (const Money& money : traded) {
    turnover.add(money.rate, true, money.bought);
    turnover.add(money.rate, false, money.sold);
  }
  const double bought = turnover.bought();
  bought_->SetTextColor(isComplete && bought > 0 ? look::kDown : look::kInk);
  bought_->setText(isComplete ? FormatAmount(bought > 0 ? -bought : 0) : textOf(Text::NotAvailable));
  sold_->setText(isComplete ? FormatAmount(turnover.sold()) : textOf(Text::NotAvailable));

  if (latest == shown_) return;  // the user may have opened the list: it is only filled anew for other fills
  shown_ = latest;
  fills_->ResetColumns(kColumns);
  for (int i = 0; i < latest.size(); ++i) fills_->AddColumnText(i % kColumns, latest[i]);
  fills_->setCurrentIndex(latest.isEmpty() ? -1 : 0);
}
