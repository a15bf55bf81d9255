#include "orders/book/BookHead.h"

#include "controls/button/ImageButtons.h"
#include "controls/tab/CEnTabCtrl.h"
#include "shell/views/FlowLayout.h"
#include "shell/views/TabOrder.h"

namespace {

constexpr int kSummaryPlace = 2;  // its index in the strip: after the tabs and the stretch
constexpr int kSummaryStretch = 1000;

bool keepsRoom(const QWidget& button) { return button.sizePolicy().retainSizeWhenHidden(); }

}  // namespace

BookHead::BookHead(QWidget& book)
    : tabs(new CEnTabCtrl(&book)),
      actions(new QWidget(&book)),
      book_(book),
      column_(new QVBoxLayout(&book)),
      strip_(new QHBoxLayout) {
  column_->setContentsMargins(0, 0, 0, 0);
  column_->setSpacing(0);
  column_->addLayout(strip_);
  column_->addWidget(actions);
  strip_->setContentsMargins(0, 0, 4, 0);
  strip_->setSpacing(6);
  strip_->addWidget(tabs, 0, Qt::AlignBottom);
  strip_->addStretch(1);
  auto* flow = new FlowLayout(actions);
  flow->setContentsMargins(6, 5, 6, 5);
  flow->setSpacing(4);
}

void BookHead::setSummary(QWidget* summary) {
  summary_ = summary;
  strip_->insertWidget(kSummaryPlace, summary, kSummaryStretch);
}

void BookHead::keepRoomFor(CButtonToolTip& button) {
  QSizePolicy policy = button.sizePolicy();
  policy.setRetainSizeWhenHidden(true);
  button.setSizePolicy(policy);
  button.showIconOnly(true);
}

// The smallest size of a book with its summary below the tabs, also while the summary still stands beside them.
QSize BookHead::atItsNarrowest(const QSize& least) const {
  if (!summary_ || summary_->isHidden() || strip_->indexOf(summary_) < 0) return least;
  const int summary = summary_->minimumSizeHint().width();
  const int others = strip_->minimumSize().width() - summary - strip_->spacing();
  return {std::max({others, summary, actions->minimumSizeHint().width()}), least.height()};
}

void BookHead::arrange() {
  if (summary_) placeSummary();
  shortenActions();
}

void BookHead::placeSummary() {
  const bool isBeside = strip_->indexOf(summary_) >= 0;
  const int others = strip_->sizeHint().width() - (isBeside ? summary_->sizeHint().width() + strip_->spacing() : 0);
  const int neededBelow = column_->minimumSize().height() + (isBeside ? summary_->sizeHint().height() : 0);
  const QSize summary = book_.height() < neededBelow ? summary_->minimumSizeHint() : summary_->sizeHint();
  const bool fits = summary_->isHidden() || others + strip_->spacing() + summary.width() <= book_.width();
  if (fits == isBeside) return;
  (isBeside ? static_cast<QBoxLayout*>(strip_) : column_)->removeWidget(summary_);
  if (fits)
    strip_->insertWidget(kSummaryPlace, summary_, kSummaryStretch);
  else
    column_->insertWidget(1, summary_);
  tabAlongLayout(book_);
}

void BookHead::shortenActions() {
  const auto buttons = actions->findChildren<CButtonToolTip*>(Qt::FindDirectChildrenOnly);  // not the filter's
  int needed = actions->layout()->sizeHint().width();
  for (const CButtonToolTip* button : buttons)
    if (!button->isHidden() && !keepsRoom(*button))
      needed += button->sizeWithWord().width() - button->sizeHint().width();
  for (CButtonToolTip* button : buttons) button->showIconOnly(keepsRoom(*button) || needed > book_.width());
}
