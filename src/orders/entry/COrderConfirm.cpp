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
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormZoom.h"

using namespace Qt::StringLiterals;

namespace {

using Line = COrderConfirm::Line;

constexpr int kWidth = 336;

QString text(int id) { return theApp().GetText(id); }
QString yesNo(bool value) { return text(value ? Text::Yes : Text::No); }
QString price(double value) { return FormatNumber(value, 3, true); }
QString amount(double value) { return FormatNumber(value, 2, true); }
Line bold(int name, const QString& value) { return {text(name), value, {}, true}; }

// An account's id must not be able to name another place among the settings.
CRegEntry savedZoom(const QString& accountId) {
  return CRegistry::profile(QString::fromLatin1(QUrl::toPercentEncoding(accountId)) + u"-Grid Size"_s)
      .GetEntry(Zone::HongKong.profileKey("Order Confirm"));
}

QString brokerName(const QString& gmBrk) {
  const CGreyMktBroker* broker = theApp().m_mainStorage.system.GetGreyMarketBroker(gmBrk);
  return broker ? broker->GetName(theApp().GetLanguage()) : text(Text::GreyNotAvailable);
}

QString targetName(const QString& code) {
  for (const TriggerIndex& index : kTriggerIndices)
    if (code == QLatin1String(index.code)) return text(index.name);
  return code;
}

QString timeInForce(const OrderRequestRecord& order) {
  if (order.TimeInForce == u"GT") return text(Text::GoodTill) + u' ' + order.expiry.toString(u"yyyy/MM/dd");
  return text(order.TimeInForce == u"FOK" ? Text::FillOrKill : Text::Today);
}

QList<Line> autoLines(const OrderRequestRecord& order) {
  return {{text(Text::BuySpread), FormatNumberTrimmed(order.BuySpread)},
          {text(Text::SellSpread), FormatNumberTrimmed(order.SellSpread)},
          {text(Text::PartialFill), yesNo(order.partialFill)},
          {text(Text::Loop), order.loop ? FormatNumberTrimmed(order.MaxLoop) : yesNo(false)}};
}

QList<Line> triggerLines(const OrderRequestRecord& order) {
  const bool waits = order.TriggerCondition == u"1" || order.TriggerCondition == u"2";
  const QString condition = text(order.TriggerCondition == u"1" ? Text::SendIfAtOrAbove : Text::SendIfAtOrBelow) +
                            u' ' + price(order.triggerPrice);
  QList<Line> lines;
  if (!order.TriggerSymbol.isEmpty()) lines << Line{text(Text::TriggerTarget), targetName(order.TriggerSymbol)};
  lines << Line{text(Text::TriggerCondition), waits ? condition : text(Text::SendNow)};
  if (const QTime time = sendTimeOf(order); time.isValid()) lines << bold(Text::TimeToSend, time.toString(u"HH:mm:ss"));
  return lines << Line{text(Text::TimeInForce), timeInForce(order)}
               << Line{text(Text::TriggerInAuctionLabel),
                       waits ? yesNo(order.TriggerPxSession == u"1") : text(Text::NotAvailable)}
               << Line{text(Text::UpdateBalancesOption),
                       waits ? yesNo(order.checkOnTriggered) : text(Text::NotAvailable)};
}

// The two lines read as one sentence, which English begins with what is done.
QList<Line> ocoLines(const OrderRequestRecord& order) {
  QString first = text(order.OCOTrigCondition == u"1" ? Text::OcoIfAtOrAbove : Text::OcoIfAtOrBelow) + u' ' +
                  price(order.ocoTriggerPrice);
  QString second = text(Text::ModifyOrderPriceTo) + u' ' + price(order.ocoPrice);
  if (theApp().GetLanguage() == 0) std::swap(first, second);
  return {{text(Text::OcoParameters), first}, {{}, second}};
}

int heightOf(const RecordGrid<Line>& list, int zoom) {
  return list.model()->rowCount() * look::kSizes[zoom].row + list.horizontalHeader()->sizeHint().height() +
         2 * list.frameWidth();
}

}  // namespace

COrderConfirm::COrderConfirm()
    : details_(new RecordGrid<Line>(this)),
      fees_(new RecordGrid<Line>(this)),
      disclaimer_(new QLabel(text(Text::FeesForReferenceOnly), this)),
      side_(new CColorStatic(this)),
      confirm_(new CButtonToolTip(this)),
      cancel_(new CButtonToolTip(this)) {
  setWindowTitle(text(Text::OrderConfirmationTitle));
  const auto weight = [](const Line& line, CellLook& cell) {
    if (line.isBold) cell.weight = QFont::Bold;
  };
  details_->setColumns(
      {{.id = 0, .title = Text::Description, .width = theApp().GetLanguage() == 0 ? 166 : 132, .text = &Line::name},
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
  confirm_->setText(text(Text::ConfirmButton));
  confirm_->setDefault(true);
  cancel_->setText(text(Text::CancelButton));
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
  side_->setText(text(isBuy ? Text::Buy : Text::Sell));
  side_->SetTextColor(isBuy ? look::kBuyText : look::kSellText);
  look::setFace(*confirm_, face);
  FillDetailGrid(order, symbol);
  FillFeeGrid(order);
  setZoom(savedZoom(accountId_).GetString().toInt());
}

void COrderConfirm::FillDetailGrid(const OrderRequestRecord& order, const CSymbol& symbol) {
  QList<Line> lines{{text(Text::Exchange), order.Exchange}};
  if (order.isGrey()) lines << Line{text(Text::GreyMkt), brokerName(order.GMBrk)};
  lines << bold(Text::Symbol, order.Symbol) << bold(Text::SymbolName, symbol.GetName())
        << bold(Text::OrderPrice, hasLimit(order.OrderType) ? price(order.price) : text(Text::NotAvailable))
        << bold(Text::OrderQty, FormatNumberTrimmed(order.quantity))
        << Line{text(Text::OrderType), orderTypeName(order.OrderType)};
  if (order.automated) lines << autoLines(order);
  lines << Line{text(Text::AllOrNothing), yesNo(order.allOrNothing)} << triggerLines(order)
        << Line{text(Text::Held), yesNo(order.held)};
  if (order.oneCancelsOther) lines << ocoLines(order);
  details_->setValues({lines.begin(), lines.end()});
}

void COrderConfirm::FillFeeGrid(const OrderRequestRecord& order) {
  const FeeEstimate estimate(order);
  std::vector<Line> lines{{text(Text::Consideration), {}, amount(estimate.consideration)}};
  for (const COrdersFees::Item& fee : estimate.fees.items) {
    if (fee.FeeID.isEmpty()) continue;
    // A fee of one side only is not worth a line on the other.
    const CFeeID* definition = theApp().m_mainStorage.system.GetFee(fee.FeeID);
    const bool isOneSided = !definition || definition->ApplySide == u"1" || definition->ApplySide == u"8";
    if (fee.Fee != 0 || !isOneSided) lines.push_back({fee.FeeName, amount(fee.Fee)});
  }
  lines.push_back({text(Text::TotalFees), {}, amount(estimate.fees.TotalFees)});
  lines.push_back({text(Text::NetAmount), {}, amount(estimate.netAmount), true});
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
    button->setText(text(Text::SizeSmall + level));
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
