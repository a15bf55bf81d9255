#include "quotes/oddlot/BoardPrices.h"

#include <QHBoxLayout>
#include <QLabel>

#include "controls/button/ImageButtons.h"
#include "controls/text/ColourControls.h"
#include "quotes/feed/StockQuote.h"
#include "resources/Text.h"
#include "shell/views/FormTexts.h"

BoardPrices::BoardPrices(FormTexts& texts, bool isEntitled) : isEntitled_(isEntitled) {
  auto* row = new QHBoxLayout(this);
  row->setContentsMargins(6, 0, 6, 6);
  row->setSpacing(6);
  const auto add = [&](int labelId, bool isShown) {
    auto* label = texts.caption(new QLabel(this), labelId);
    auto* value = new CColorStatic(this);
    QFont bold;
    bold.setWeight(QFont::Bold);
    value->setFont(bold);
    value->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    value->setFixedSize(76, look::kSizes[0].field);
    value->SetBkColor(look::kPaper);
    for (QWidget* part : std::initializer_list<QWidget*>{label, value}) {
      row->addWidget(part);
      part->setVisible(isShown);
    }
    if (isShown) row->addSpacing(8);
    return value;
  };
  nominal_ = add(Text::Nominal, true);
  bid_ = add(Text::BestBid, isEntitled);
  ask_ = add(Text::BestAsk, isEntitled);
  if (!isEntitled) {
    auto* refresh = texts.caption(actionButton(look::Icon::Refresh), Text::RefreshButton);
    connect(refresh, &QPushButton::clicked, this, &BoardPrices::showNewest);
    row->addWidget(refresh);
  }
  row->addStretch(1);
  showInks(false);
  showNewest();
}

void BoardPrices::take(const BoardPricesRecord& prices) {
  isDue_ |= isEntitled_ || newest_.nominal == 0;
  newest_ = prices;
  isNewestStale_ = false;
}

void BoardPrices::clear() {
  newest_ = {};
  isNewestStale_ = false;
  showNewest();
}

void BoardPrices::markStale() {
  isNewestStale_ = true;
  showInks(true);
}

void BoardPrices::showInks(bool isStale) {
  showsStale_ = isStale;
  nominal_->SetTextColor(isStale ? look::kInkOff : look::kInk);
  bid_->SetTextColor(isStale ? look::kInkOff : look::kBuyText);
  ask_->SetTextColor(isStale ? look::kInkOff : look::kSellText);
}

void BoardPrices::showWhatIsDue() {
  if (isDue_) showNewest();
}

void BoardPrices::showNewest() {
  isDue_ = false;
  shown_ = newest_;
  if (showsStale_ != isNewestStale_) showInks(isNewestStale_);
  nominal_->setText(quotedPrice(fromThousandths(shown_.nominal)));
  bid_->setText(quotedPrice(fromThousandths(shown_.bid)));
  ask_->setText(quotedPrice(fromThousandths(shown_.ask)));
}
