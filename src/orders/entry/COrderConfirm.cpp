#include "orders/entry/COrderConfirm.h"

#include <QHBoxLayout>
#include <QHeaderView>
#include <QScreen>
#include <QUrl>

#include "controls/button/CButtonToolTip.h"
#include "controls/text/ColourControls.h"
#include "core/CRegistry.h"
#include "core/Format.h"
#include "orders/entry/OrderTypeBox.h"
#include "orders/entry/PadParts.h"
#include "orders/ticket/DraftRecords.h"
#include "orders/ticket/FeeEstimate.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormZoom.h"

using namespace Qt::StringLiterals;

namespace {

using Line = COrderConfirm::Line;

constexpr int kWidth = 336;
constexpr int kNotAvailable = 103711;

QString text(int id) { return theApp().GetText(id); }
QString yesNo(bool value) { return text(value ? 104402 : 104403); }
QString price(double value) { return FormatNumber(value, 3, true); }
QString amount(double value) { return FormatNumber(value, 2, true); }
Line bold(int name, const QString& value) { return {text(name), value, {}, true}; }

// An account's id must not be able to name another place among the settings.
CRegEntry savedZoom(const QString& accountId) {
  return CRegistry::profile(QString::fromLatin1(QUrl::toPercentEncoding(accountId)) + u"-Grid Size"_s)
      .GetEntry(u"Order Confirm-ZoneA"_s);
}

QString brokerName(const QString& gmBrk) {
  const CGreyMktBroker* broker = theApp().m_mainStorage.system.GetGreyMarketBroker(gmBrk);
  return broker ? broker->GetName(theApp().GetLanguage()) : text(106021);
}

QString targetName(const QString& code) {
  for (const TriggerIndex& index : kTriggerIndices)
    if (code == QLatin1String(index.code)) return text(index.name);
  return code;
}

QString timeInForce(const OrderRequestRecord& order) {
  if (order.TimeInForce == u"GT") return text(104203) + u' ' + order.expiry.toString(u"yyyy/MM/dd");
  return text(order.TimeInForce == u"FOK" ? 104204 : 104202);
}

QList<Line> autoLines(const OrderRequestRecord& order) {
  return {{text(105550), FormatNumberTrimmed(order.BuySpread)},
          {text(105551), FormatNumberTrimmed(order.SellSpread)},
          {text(105552), yesNo(order.partialFill)},
          {text(105553), order.loop ? FormatNumberTrimmed(order.MaxLoop) : yesNo(false)}};
}

QList<Line> triggerLines(const OrderRequestRecord& order) {
  const bool waits = order.TriggerCondition == u"1" || order.TriggerCondition == u"2";
  const QString condition = text(order.TriggerCondition == u"1" ? 104217 : 104220) + u' ' + price(order.triggerPrice);
  QList<Line> lines;
  if (!order.TriggerSymbol.isEmpty()) lines << Line{text(106502), targetName(order.TriggerSymbol)};
  lines << Line{text(104211), waits ? condition : text(104224)};
  if (const QTime time = sendTimeOf(order); time.isValid()) lines << bold(106531, time.toString(u"HH:mm:ss"));
  return lines << Line{text(104201), timeInForce(order)}
               << Line{text(104213), waits ? yesNo(order.TriggerPxSession == u"1") : text(kNotAvailable)}
               << Line{text(104229), waits ? yesNo(order.checkOnTriggered) : text(kNotAvailable)};
}

// The two lines read as one sentence, which English begins with what is done.
QList<Line> ocoLines(const OrderRequestRecord& order) {
  QString first = text(order.OCOTrigCondition == u"1" ? 106246 : 106247) + u' ' + price(order.ocoTriggerPrice);
  QString second = text(106251) + u' ' + price(order.ocoPrice);
  if (theApp().GetLanguage() == 0) std::swap(first, second);
  return {{text(106245), first}, {{}, second}};
}

int heightOf(const RecordGrid<Line>& list, int zoom) {
  return list.model()->rowCount() * look::kSizes[zoom].row + list.horizontalHeader()->sizeHint().height() +
         2 * list.frameWidth();
}

}  // namespace

COrderConfirm::COrderConfirm()
    : details_(new RecordGrid<Line>(this)),
      fees_(new RecordGrid<Line>(this)),
      disclaimer_(new QLabel(text(103262), this)),
      side_(new CColorStatic(this)),
      confirm_(new CButtonToolTip(this)),
      cancel_(new CButtonToolTip(this)) {
  setWindowTitle(text(400050));
  const auto weight = [](const Line& line, CellLook& cell) {
    if (line.isBold) cell.weight = QFont::Bold;
  };
  details_->setColumns(
      {{.id = 0, .title = 103213, .width = theApp().GetLanguage() == 0 ? 166 : 132, .text = &Line::name},
       {.id = 1, .title = 104301, .width = 100, .align = Qt::AlignRight, .text = &Line::value, .trait = weight}});
  fees_->setColumns(
      {{.id = 0, .title = 103213, .width = 140, .text = &Line::name},
       {.id = 1, .title = 103261, .width = 80, .align = Qt::AlignRight, .text = &Line::value},
       {.id = 2, .title = 103015, .width = 80, .align = Qt::AlignRight, .text = &Line::amount, .trait = weight}});
  for (RecordGrid<Line>* list : {details_, fees_}) {
    list->setHeaderSorting(false);
    list->setFocusPolicy(Qt::NoFocus);
    list->setSelectionMode(QAbstractItemView::NoSelection);
    list->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    list->horizontalHeader()->setSectionResizeMode(list->model()->columnCount() - 1, QHeaderView::Stretch);
  }

  side_->SetBkColor(look::kPaper);
  side_->setAlignment(Qt::AlignCenter);
  confirm_->setText(text(300006));
  confirm_->setDefault(true);
  cancel_->setText(text(300001));
  cancel_->setAutoDefault(true);  // Enter on Cancel must not confirm
  connect(confirm_, &QPushButton::clicked, this, &QDialog::accept);
  connect(cancel_, &QPushButton::clicked, this, &QDialog::reject);
  layOut();
  confirm_->setFocus();
}

void COrderConfirm::SetOrderInfo(const OrderRequestRecord& order, const CSymbol& symbol) {
  accountId_ = order.AccountID;
  const bool isBuy = order.side != SellSide;
  const QColor face = pad::colourOf(isBuy ? BuySide : SellSide);
  for (RecordGrid<Line>* list : {details_, fees_}) list->setRowColours([face](const Line&) { return face; });
  side_->setText(text(isBuy ? 103810 : 103815));
  side_->SetTextColor(isBuy ? look::kBuyText : look::kSellText);
  look::setFace(*confirm_, face);
  FillDetailGrid(order, symbol);
  FillFeeGrid(order);
  setZoom(savedZoom(accountId_).GetString().toInt());
}

void COrderConfirm::FillDetailGrid(const OrderRequestRecord& order, const CSymbol& symbol) {
  QList<Line> lines{{text(103251), order.Exchange}};
  if (order.isGrey()) lines << Line{text(106020), brokerName(order.GMBrk)};
  lines << bold(104123, order.Symbol) << bold(104124, symbol.GetName())
        << bold(103824, hasLimit(order.OrderType) ? price(order.price) : text(kNotAvailable))
        << bold(103825, FormatNumberTrimmed(order.quantity)) << Line{text(103826), orderTypeName(order.OrderType)};
  if (order.automated) lines << autoLines(order);
  lines << Line{text(103012), yesNo(order.allOrNothing)} << triggerLines(order)
        << Line{text(103404), yesNo(order.held)};
  if (order.oneCancelsOther) lines << ocoLines(order);
  details_->setValues({lines.begin(), lines.end()});
}

void COrderConfirm::FillFeeGrid(const OrderRequestRecord& order) {
  const FeeEstimate estimate(order);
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
  fees_->setValues(std::move(lines));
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
      savedZoom(accountId_).SetString(QString::number(level));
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
  for (RecordGrid<Line>* list : {details_, fees_}) {
    list->setZoom(zoom);
    list->setFixedSize(grown(kWidth), heightOf(*list, zoom));
  }
  const int textSize = look::kSizes[zoom].text;
  disclaimer_->setFont(look::font(textSize));
  disclaimer_->setFixedWidth(grown(kWidth));
  side_->setFont(look::font(grown(29), QFont::Bold));
  side_->setFixedSize(grown(82), grown(34));
  confirm_->setFont(look::font(textSize + 1, QFont::Bold));
  confirm_->setFixedHeight(grown(34));
  cancel_->setFont(look::font(textSize + 1));
  cancel_->setFixedSize(grown(72), grown(34));
  layout()->activate();

  // The buttons stay on a low screen: the single fees give way first, and scroll.
  int excess = height() + 2 * look::kCaption - screen()->availableGeometry().height();
  for (RecordGrid<Line>* list : {fees_, details_}) {
    const int taken = std::clamp(excess, 0, std::max(0, list->height() - 3 * look::kSizes[zoom].row));
    list->setFixedHeight(list->height() - taken);
    list->setVerticalScrollBarPolicy(taken ? Qt::ScrollBarAlwaysOn : Qt::ScrollBarAlwaysOff);
    excess -= taken;
  }
  layout()->activate();
  fees_->scrollToBottom();
}
