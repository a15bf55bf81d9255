#include "orders/confirm/COrderConfirm.h"

#include <QHBoxLayout>
#include <QHeaderView>
#include <QScreen>
#include <QScrollBar>
#include <QUrl>

#include "controls/button/CButtonToolTip.h"
#include "controls/text/ColourControls.h"
#include "core/CRegistry.h"
#include "model/ModelHost.h"
#include "orders/pad/PadControls.h"
#include "resources/Text.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/views/FormZoom.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kWidth = 336;

// Encodes the account's id, which must not be able to name another place among the settings.
CRegEntry savedZoom(const QString& accountId, Zone zone) {
  return CRegistry::profile(QString::fromLatin1(QUrl::toPercentEncoding(accountId)) + u"-Grid Size"_s)
      .GetEntry(zone.profileKey("Order Confirm"));
}

int heightOf(const RecordGrid<ConfirmLine>& list, int zoom) {
  return list.model()->rowCount() * look::kSizes[zoom].row + list.horizontalHeader()->height() + 2 * list.frameWidth();
}

// Gives each column the width of its texts. Returns the width that the list needs, with a scroll bar for a low screen.
int fitColumns(RecordGrid<ConfirmLine>& list) {
  const QAbstractItemView& view = list;
  const int last = list.model()->columnCount() - 1;
  for (int column = 0; column < last; ++column)
    list.setColumnWidth(column, std::max(list.columnWidth(column), view.sizeHintForColumn(column)));
  const int bar = list.verticalScrollBar()->sizeHint().width();
  return list.horizontalHeader()->sectionPosition(last) + view.sizeHintForColumn(last) + 2 * list.frameWidth() + bar;
}

}  // namespace

COrderConfirm::COrderConfirm(Zone zone, OrderLines lines)
    : zone_(zone),
      lines_(lines),
      details_(new RecordGrid<Line>(this)),
      fees_(new RecordGrid<Line>(this)),
      disclaimer_(new QLabel(textOf(Text::FeesForReferenceOnly), this)),
      question_(new QLabel(this)),
      side_(new CColorStatic(this)),
      confirm_(new CButtonToolTip(this)),
      cancel_(new CButtonToolTip(this)) {
  setWindowTitle(textOf(Text::OrderConfirmationTitle));
  const auto weight = [](const Line& line, CellLook& cell) {
    if (line.isBold) cell.weight = QFont::Bold;
    if (!line.isUnusual) return;
    cell.ink = look::kDown;
    cell.ground = look::kPaper;
  };
  details_->setColumns(
      {{.id = 0, .title = Text::Description, .width = 140, .text = &Line::name},
       {.id = 1, .title = Text::Value, .width = 100, .align = Qt::AlignRight, .text = &Line::value, .trait = weight}});
  fees_->setColumns(
      {{.id = 0, .title = Text::Description, .width = 140, .text = &Line::name},
       {.id = 1, .title = Text::Fee, .width = 80, .align = Qt::AlignRight, .text = &Line::value},
       {.id = 2, .title = Text::Amount, .width = 80, .align = Qt::AlignRight, .text = &Line::amount, .trait = weight}});
  for (RecordGrid<Line>* list : {details_, fees_}) {
    list->setHeaderSorting(false);
    list->setFocusPolicy(Qt::NoFocus);
    list->setSelectionMode(QAbstractItemView::NoSelection);
    list->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    list->horizontalHeader()->setSectionResizeMode(list->model()->columnCount() - 1, QHeaderView::Stretch);
  }

  side_->SetBkColor(look::kPaper);
  side_->setAlignment(Qt::AlignCenter);
  confirm_->setText(textOf(Text::ConfirmButton));
  confirm_->setDefault(true);
  cancel_->setText(textOf(Text::CancelButton));
  cancel_->setAutoDefault(true);  // Enter on Cancel must not confirm
  connect(confirm_, &QPushButton::clicked, this, &QDialog::accept);
  connect(cancel_, &QPushButton::clicked, this, &QDialog::reject);
  layOut();
  confirm_->setFocus();
}

void COrderConfirm::SetOrderInfo(const OrderRequestRecord& order, const CSymbol& symbol, const QString& whyUnusual) {
  accountId_ = order.AccountID;
  const bool isBuy = order.side != SellSide;
  const QColor face = pad::colourOf(isBuy ? BuySide : SellSide);
  for (RecordGrid<Line>* list : {details_, fees_}) list->setRowColours([face](const Line&) { return face; });
  side_->setText(textOf(isBuy ? Text::Buy : Text::Sell));
  side_->SetTextColor(isBuy ? look::kBuyText : look::kSellText);
  look::setFace(*confirm_, face);
  const QList<Line> details = lines_(order, symbol, whyUnusual), fees = feeLines(order, symbol);
  details_->setValues({details.begin(), details.end()});
  fees_->setValues({fees.begin(), fees.end()});
  QStringList words{orderInWords(isBuy, order.Symbol, order.quantity, order.cashOrderQuantity)};
  for (const auto when : {Line::First, Line::Later})
    for (const Line& line : details + fees)
      if (line.spoken == when) words << (line.name + u' ' + line.value + line.amount).trimmed();
  confirm_->setAccessibleDescription(words.join(u", "));
  setZoom(savedZoom(accountId_, zone_).GetString().toInt());
}

void COrderConfirm::answerEnterWithCancel(const QString& why) {
  question_->setText(why);
  cancel_->setAccessibleDescription(question_->text() + u' ' + confirm_->accessibleDescription());
  question_->show();
  setZoom(zoomType());
  beginWithRefusal(*cancel_);
}

void COrderConfirm::layOut() {
  auto* box = new QVBoxLayout(this);
  box->setContentsMargins(8, 8, 8, 8);
  box->setSpacing(8);
  box->addWidget(details_);
  box->addWidget(fees_);
  disclaimer_->setWordWrap(true);
  disclaimer_->setBuddy(fees_);  // without an owner, screen readers would read it before the order
  box->addWidget(disclaimer_);
  question_->setTextFormat(Qt::PlainText);
  question_->setWordWrap(true);
  question_->hide();
  look::setTextColour(*question_, look::kError);
  box->addWidget(question_);
  auto* buttons = new QHBoxLayout;
  buttons->addWidget(side_);
  buttons->addWidget(confirm_, 1);
  buttons->addWidget(cancel_);
  auto* levels = new QHBoxLayout;
  levels->setSpacing(0);
  for (int level = 0; level < 3; ++level) {
    auto*& button = levels_[size_t(level)];
    button = new CButtonToolTip(this);
    button->setText(textOf(Text::SizeSmall + level));
    button->SetToolTipText(textOf(Text::SmallLettersTip + level));
    button->setCheckable(true);
    button->setFocusPolicy(Qt::NoFocus);
    button->setFixedSize(20, 20);
    levels->addWidget(button);
    connect(button, &QPushButton::clicked, this, [this, level] {
      savedZoom(accountId_, zone_).SetString(QString::number(level));
      const QPoint middle = geometry().center();
      setZoom(level);
      setGeometry(geometry().translated(middle - geometry().center()));
    });
  }
  buttons->addLayout(levels);
  box->addLayout(buttons);
  box->setSizeConstraint(QLayout::SetFixedSize);
}

void COrderConfirm::setZoom(int level) {
  SetZoomType(level);
  const int zoom = zoomType();
  const auto grown = [zoom](int pixels) { return zoomedWidth(pixels, zoom); };
  for (int i = 0; i < 3; ++i) levels_[size_t(i)]->setChecked(i == zoom);
  for (RecordGrid<Line>* list : {details_, fees_}) list->setZoom(zoom);
  // Nothing that the user confirms is cut short: the dialog grows for a long name, or the sentence about a second leg.
  const int needed = std::max(fitColumns(*details_), fitColumns(*fees_));
  const int width = std::clamp(needed, grown(kWidth), 2 * grown(kWidth));
  for (RecordGrid<Line>* list : {details_, fees_}) list->setFixedSize(width, heightOf(*list, zoom));
  const int textSize = look::kSizes[zoom].text;
  disclaimer_->setFont(look::font(textSize));
  disclaimer_->setFixedWidth(width);
  question_->setFont(look::font(textSize));
  question_->setFixedWidth(width);
  side_->setFont(look::font(grown(29), QFont::Bold));
  side_->setFixedSize(grown(82), grown(34));
  confirm_->setFont(look::font(textSize + 1, QFont::Bold));
  confirm_->setFixedHeight(grown(34));
  cancel_->setFont(look::font(textSize + 1));
  cancel_->setFixedSize(grown(72), grown(34));
  layout()->activate();

  // On a low screen, the buttons stay in sight: the disclaimer gets a smaller font, then the lists become lower and
  // scroll.
  const int room = highest();
  if (height() > room) disclaimer_->setFont(look::font(look::kSizes[0].text));
  layout()->activate();
  int excess = height() - room;
  for (RecordGrid<Line>* list : {fees_, details_}) {
    const int taken = std::clamp(excess, 0, std::max(0, list->height() - 3 * look::kSizes[zoom].row));
    list->setFixedHeight(list->height() - taken);
    list->setVerticalScrollBarPolicy(taken ? Qt::ScrollBarAlwaysOn : Qt::ScrollBarAlwaysOff);
    excess -= taken;
  }
  layout()->activate();
  fees_->scrollToBottom();
}
