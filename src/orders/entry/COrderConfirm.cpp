#include "orders/entry/COrderConfirm.h"

#include <QHBoxLayout>
#include <QHeaderView>
#include <QScrollBar>
#include <QVBoxLayout>

#include "controls/button/CButtonToolTip.h"
#include "controls/text/ColourControls.h"
#include "core/CRegistry.h"
#include "core/Format.h"
#include "model/records/AccountRecords.h"
#include "model/records/CSymbol.h"
#include "orders/entry/FeeEstimate.h"
#include "orders/entry/OrderTypeBox.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

QString text(int id) { return theApp().GetText(id); }
QString yesNo(bool value) { return text(value ? 104402 : 104403); }

CRegEntry savedZoom() {
  return CRegistry::profile(theApp().m_strUserID + QStringLiteral("-Grid Size"))
      .GetEntry(QStringLiteral("Order Confirm-ZoneA"));
}

}  // namespace

COrderConfirm::COrderConfirm(const OrderDraft& order)
    : order_(order),
      details_(new RecordGrid<Line>(this)),
      fees_(new RecordGrid<Line>(this)),
      disclaimer_(new QLabel(text(103262), this)),
      side_(new CColorStatic(this)),
      confirm_(new CButtonToolTip(this)),
      cancel_(new CButtonToolTip(this)) {
  setWindowTitle(text(400050));
  const bool isBuy = order.side == BuySide;
  const QColor face = isBuy ? look::kBuy : look::kSell;

  const auto weight = [](const Line& line, CellLook& cell) {
    if (line.isBold) cell.weight = QFont::Bold;
  };
  details_->setColumns(
      {{.id = 0, .title = 103213, .width = 180, .text = &Line::name},
       {.id = 1, .title = 104301, .width = 150, .align = Qt::AlignRight, .text = &Line::value, .trait = weight}});
  fees_->setColumns(
      {{.id = 0, .title = 103213, .width = 130, .text = &Line::name},
       {.id = 1, .title = 103261, .width = 90, .align = Qt::AlignRight, .text = &Line::value},
       {.id = 2, .title = 103015, .width = 110, .align = Qt::AlignRight, .text = &Line::amount, .trait = weight}});
  for (RecordGrid<Line>* list : {details_, fees_}) {
    list->setHeaderSorting(false);
    list->setFocusPolicy(Qt::NoFocus);
    list->setSelectionMode(QAbstractItemView::NoSelection);
    list->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    list->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    list->horizontalHeader()->setStretchLastSection(true);
    list->setRowColours([face](const Line&) { return face; });
  }
  details_->setValues(details());
  fees_->setValues(fees());

  side_->setText(text(isBuy ? 103810 : 103815));
  side_->SetBkColor(look::kPaper);
  side_->SetTextColor(isBuy ? look::kBuyText : look::kSellText);
  side_->setAlignment(Qt::AlignCenter);
  confirm_->setText(text(300006));
  confirm_->setDefault(true);
  look::setFace(*confirm_, face);
  cancel_->setText(text(300001));
  connect(confirm_, &QPushButton::clicked, this, &QDialog::accept);
  connect(cancel_, &QPushButton::clicked, this, &QDialog::reject);
  layOut();
  setZoom(savedZoom().GetString().toInt());
  confirm_->setFocus();
}

void COrderConfirm::layOut() {
  auto* box = new QVBoxLayout(this);
  box->setContentsMargins(8, 8, 8, 8);
  box->setSpacing(8);
  box->addWidget(details_);
  box->addWidget(fees_);
  disclaimer_->setWordWrap(true);
  box->addWidget(disclaimer_);
  auto* buttons = new QHBoxLayout;
  buttons->addWidget(side_);
  buttons->addWidget(confirm_, 1);
  buttons->addWidget(cancel_);
  buttons->addSpacing(4);
  auto* levels = new QHBoxLayout;
  levels->setSpacing(0);
  for (int level = 0; level < 3; ++level) {
    auto*& button = levels_[size_t(level)];
    button = new CButtonToolTip(this);
    button->setText(text(104107 + level));
    button->setCheckable(true);
    button->setFocusPolicy(Qt::NoFocus);
    button->setFixedSize(20, 20);
    levels->addWidget(button);
    connect(button, &QPushButton::clicked, this, [this, level] {
      savedZoom().SetString(QString::number(level));
      setZoom(level);
    });
  }
  buttons->addLayout(levels);
  box->addLayout(buttons);
  box->setSizeConstraint(QLayout::SetFixedSize);
}

void COrderConfirm::setZoom(int level) {
  SetZoomType(level);
  const int zoom = zoomType();
  for (int i = 0; i < 3; ++i) levels_[size_t(i)]->setChecked(i == zoom);
  const look::Sizes& sizes = look::kSizes[zoom];
  const double growth = double(sizes.text) / look::kSizes[0].text;
  for (RecordGrid<Line>* list : {details_, fees_}) {
    list->setZoom(zoom);
    list->setFixedWidth(int(332 * growth));
  }
  fit(*details_, details().size(), zoom);
  fit(*fees_, fees().size(), zoom);
  disclaimer_->setFont(look::font(sizes.text));
  disclaimer_->setFixedWidth(int(332 * growth));
  side_->setFont(look::font(int(29 * growth), QFont::Bold));
  side_->setFixedSize(int(82 * growth), int(34 * growth));
  for (CButtonToolTip* button : {confirm_, cancel_}) {
    button->setFont(look::font(sizes.text + 1, button == confirm_ ? QFont::Bold : QFont::Normal));
    button->setFixedHeight(int(34 * growth));
  }
  cancel_->setFixedWidth(int(72 * growth));
}

void COrderConfirm::fit(RecordGrid<Line>& list, size_t rows, int zoom) {
  list.setFixedHeight(int(rows) * look::kSizes[zoom].row + list.horizontalHeader()->sizeHint().height() +
                      2 * list.frameWidth());
}

QString COrderConfirm::triggerText() const {
  if (order_.condition == TriggerCondition::None) return text(104224);
  return text(order_.condition == TriggerCondition::AtOrAbove ? 104217 : 104220) + u' ' +
         FormatNumber(order_.triggerLevel(), 3, true);
}

std::vector<COrderConfirm::Line> COrderConfirm::details() const {
  const CSymbol& symbol = *order_.symbol;
  const bool triggered = order_.condition != TriggerCondition::None;
  const QString notAvailable = text(103711);
  std::vector<Line> lines{
      {text(103251), symbol.Exchange},
      {text(104123), symbol.Symbol, {}, true},
      {text(104124), symbol.GetName(), {}, true},
      {text(103824), order_.needsPrice() ? FormatNumber(order_.price, 3, true) : notAvailable, {}, true},
      {text(103825), FormatNumberTrimmed(order_.quantity), {}, true},
      {text(103826), orderTypeName(order_.orderType)},
      {text(103012), yesNo(order_.allOrNothing)},
  };
  const QString target = order_.triggerName();
  if (!target.isEmpty()) lines.push_back({text(106502), target});
  const QString until = order_.timeInForce == u"GT"
                            ? text(104203) + u' ' + order_.expiry.toString(QStringLiteral("yyyy/MM/dd"))
                            : text(104202);
  lines.insert(lines.end(), {{text(104211), triggerText()},
                             {text(104201), until},
                             {text(104213), triggered ? yesNo(order_.triggersInAuction) : notAvailable},
                             {text(104229), triggered ? yesNo(order_.checkOnTriggered) : notAvailable},
                             {text(103404), yesNo(order_.held)}});
  if (order_.sendTime == SendTime::AtTime)
    lines.push_back({text(106533), order_.time.toString(QStringLiteral("HH:mm:ss"))});
  if (order_.ocoCondition != TriggerCondition::None) {
    QString when = text(order_.ocoCondition == TriggerCondition::AtOrAbove ? 106246 : 106247) + u' ' +
                   FormatNumber(order_.ocoTriggerPrice, 3, true);
    QString then = text(106251) + u' ' + FormatNumber(order_.ocoPrice, 3, true);
    if (theApp().GetLanguage() == 0) std::swap(when, then);
    lines.push_back({text(106245), when});
    lines.push_back({{}, then});
  }
  return lines;
}

std::vector<COrderConfirm::Line> COrderConfirm::fees() const {
  const FeeEstimate estimate(*order_.account, order_.side, order_.symbol->Exchange, order_.symbol->Symbol, order_.price,
                             order_.quantity);
  const auto amount = [](double value) { return FormatNumber(value, 2, true); };
  std::vector<Line> lines{{text(103145), {}, amount(estimate.consideration)}};
  for (const COrdersFees::Item& fee : estimate.fees.items) {
    if (fee.FeeID.isEmpty()) continue;
    // A fee of one side only is not worth a line on the other.
    const CFeeID* definition = theApp().m_mainStorage.system.GetFee(fee.FeeID);
    const bool isOneSided = !definition || definition->ApplySide == u"1" || definition->ApplySide == u"8";
    if (fee.Fee != 0 || !isOneSided) lines.push_back({fee.FeeName, amount(fee.Fee)});
  }
  lines.push_back({text(104206), {}, amount(estimate.fees.TotalFees)});
  lines.push_back({text(103706), {}, amount(estimate.netAmount), true});
  return lines;
}
