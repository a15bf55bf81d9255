#include "orders/pad/COrderTicketView.h"

#include <QPainter>

#include "core/AppMessages.h"
#include "model/options/CurrentOptions.h"
#include "orders/pad/InstrumentPicker.h"
#include "orders/pad/OnceFilled.h"
#include "orders/pad/OrderCompleter.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/SideChoice.h"
#include "orders/parts/ExchangeList.h"
#include "orders/parts/HandedOrders.h"
#include "orders/parts/OrderTypeList.h"
#include "orders/parts/PriceKeys.h"
#include "orders/ticket/OrderTypes.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/InSight.h"

using namespace Qt::StringLiterals;

COrderTicketView::COrderTicketView(PadSpec description)
    : description_(std::move(description)),
      ticket_(description_.band),
      fields_(add<PadFields>()),
      focus_(add<PadFocus>()),
      keys_(add<PadKeys>()),
      onceFilled_(add<OnceFilled>()),
      sender_(add<OrderSender>()),
      completer_(add<OrderCompleter>()) {
  captionButtons = {.zoom = true, .help = zone().isHongKong()};
  captionIcon = look::Icon::New;
  setFocusPolicy(Qt::ClickFocus);
  connect(qApp, &QApplication::focusChanged, this, [this](const QWidget*, QWidget* now) {
    const bool isHere = now && isAncestorOf(now);
    if (isHere) lastFocused_ = now;
    // A click beside the fields, as on a label, leaves the keyboard in its field. From elsewhere it leads into them.
    setFocusPolicy(isHere && !qobject_cast<QAbstractButton*>(now) ? Qt::NoFocus : Qt::ClickFocus);
  });
}

COrderTicketView::~COrderTicketView() = default;

QString COrderTicketView::unfinishedWork() const { return sender_.unfinishedWork(); }

InstrumentPicker& COrderTicketView::picker() const { return *find<InstrumentPicker>(); }
SideChoice& COrderTicketView::sides() const { return *find<SideChoice>(); }

// The chosen exchange. While the list is empty, the main one of the zone; none if that is closed to trading.
QString COrderTicketView::exchange() const {
  const auto* list = find<ExchangeList>();
  if (list && !list->chosen().isEmpty()) return list->chosen();
  const QString main = zone().mainExchange();
  const CExchange* known = list ? theModel().system.GetExchange(main) : nullptr;
  return known && !(known->IsActive && known->AllowTrade) ? QString() : main;
}

QString COrderTicketView::orderType() const {
  const auto* list = find<OrderTypeList>();
  return list ? list->chosen() : limitOrderType(zone());
}

QString COrderTicketView::GetSymbolText() const { return picker().code(); }
std::optional<OrderSide> COrderTicketView::side() const { return sides().side(); }

QWidget* COrderTicketView::editorOf(PadField name) const {
  const TicketField* field = fields_.find(name);
  return field ? field->editor : nullptr;
}

QList<const QWidget*> COrderTicketView::mainFields() const {
  QList<const QWidget*> fields{editorOf(PadField::Symbol), editorOf(PadField::Quantity)};
  fields.removeIf([](const QWidget* field) { return !field || !field->isVisible(); });  // not every pad shows both
  return fields;
}

OrderDraft COrderTicketView::draft(OrderSide side) const {
  OrderDraft order;
  order.side = side;
  order.account = account();
  order.symbolText = GetSymbolText();
  order.exchangeText = exchange();
  order.symbol = symbol();
  const bool isLookedUp = picker().isLookingUp() || ticket_.hasAskedFor(typedInstrument());  // also if overdue
  if (isLookedUp) order.awaits.symbol = typedInstrument();
  order.orderType = orderType();
  order.price = price().value();
  order.quantity = quantity().value();
  tell(&PadPart::addTo, order);
  if (const auto* orders = find<HandedOrders>()) orders->nameLost(order);
  if (order.symbol && isFreshlyFilled() && !isAsSeen(order)) order.showFor(kFilledInUnseen);
  return order;
}

void COrderTicketView::noteSeen() {
  if (!isFreshlyFilled()) seen_ = {platform::Application::presses(), draft(side().value_or(BuySide))};
}

// True while no key or button has gone down since noteSeen().
bool COrderTicketView::isFreshlyFilled() const { return seen_ && seen_->press == platform::Application::presses(); }

// True when the order is the draft that noteSeen() kept. The side, the instrument of the typed code, and what the order
// still awaits are left out.
bool COrderTicketView::isAsSeen(const OrderDraft& order) const {
  OrderDraft seen = seen_->order;
  const Awaited& awaits = seen.awaits = order.awaits;
  if (awaits.price) seen.price = order.price;
  if (awaits.isForAll()) seen.quantity = order.quantity;
  seen.side = order.side;
  seen.symbol = order.symbol;
  seen.symbolText = order.symbolText;
  return seen == order;
}

void COrderTicketView::SubmitOrder(OrderSide side) {
  if (sender_.isBusy()) return;
  const bool isSeen = currentOptions().confirmPlace || ensureInSight(*this, mainFields());
  if (!isSeen) return;
  tell(&PadPart::lookUpTyped);
  sender_.place(draft(side));
}

void COrderTicketView::ClearPad(bool afterOrder) {
  if (!afterOrder) tell(&PadPart::givenUp);
  emptyFields(afterOrder);
  focus_.moveTo(PadField::Symbol);
  focus_.FocusAfterEntry();
}

void COrderTicketView::emptyFields(bool afterOrder, bool keepsExchange) {
  fields_.clear(afterOrder, keepsExchange);
  ticket_.setPrices(0, 0);
  tell(&PadPart::cleared);
}

void COrderTicketView::OnInitialUpdate() {
  GetParentFrame()->fixSize();
  AttachProcessor(true);
  tell(&PadPart::opened);
  OnLanguageChanged();
  ClearPad();
}

void COrderTicketView::OnLanguageChanged() {
  COrderInputView::OnLanguageChanged();
  sides().showTitle();
  tell(&PadPart::retext);
}

void COrderTicketView::ApplyZoom() {
  fields_.showMarks();
  COrderInputView::ApplyZoom();
  fitFrame();
}

void COrderTicketView::fitFrame() {
  layout()->activate();
  if (CChildFrame* frame = GetParentFrame()) frame->adaptToContent();
}

bool COrderTicketView::takes(const OrderFillRequest& order) const {
  const auto* orders = find<HandedOrders>();
  return orders && orders->takes(order);
}

void COrderTicketView::FillOrder(const OrderFillRequest& order) {
  if (auto* orders = find<HandedOrders>()) orders->FillOrder(order);
}

void COrderTicketView::RequestQuotePrice(const MarketPriceRequestContext& key) {
  // A price key that was pressed in another window places no order while this pad has no code. Without a message, the
  // user would take their order for sent.
  if (key.IsSend && typedInstrument().code.isEmpty()) return CAlertDlg::Show(Text::PriceKeyIsForPads);
  if (auto* priceKeys = find<PriceKeys>()) priceKeys->RequestQuotePrice(key);
}

void COrderTicketView::ActivateOrderPad() {
  if (CChildFrame* frame = GetParentFrame()) frame->activate();
  showInQuotes();
  focus_.FocusAfterEntry();
}

// The quote windows that follow the pads know only the codes of Hong Kong and the mainland.
void COrderTicketView::showInQuotes() const {
  if (const QString code = GetSymbolText(); zone().isHongKong() && !code.isEmpty()) theApp().ShowSymbolInQuotes(code);
}

void COrderTicketView::SetTargetPad(OrderSide side) {
  COrderInputView::SetTargetPad(side);
  tell(&PadPart::targetChanged);
}

void COrderTicketView::ClearTargetPad(OrderSide side) {
  COrderInputView::ClearTargetPad(side);
  tell(&PadPart::targetChanged);
}

bool COrderTicketView::isOpen() const {
  const CChildFrame* frame = GetParentFrame();
  return frame && !frame->isClosed();
}

bool COrderTicketView::isInUse() const { return platform::isUserActing() || GetParentFrame()->isActive(); }

void COrderTicketView::later(std::function<void()> work) {
  platform::post(targetId(), WM_APP_PAD_FULL, 0, 0, std::make_unique<std::function<void()>>(std::move(work)));
}

void COrderTicketView::onceFilled(OrderSide side, double share, std::function<void()> find) {
  tell(&PadPart::lookUpTyped);
  onceFilled_.run(side, share, std::move(find));
}

void COrderTicketView::OnApiReply(const CApiReplyData& reply) {
  if (!completer_.takeAnswer(reply)) tell(&PadPart::onReply, reply);
}

qintptr COrderTicketView::onMessage(platform::Message& message) {
  if (message.id == WM_APP_PAD_FULL) {
    (*message.payload.get<std::function<void()>>())();
  } else if (message.id == WM_APP_API_DISCONNECTED) {
    tell(&PadPart::linkLost);
  }
  return COrderInputView::onMessage(message);
}

QString COrderTicketView::withKey(const QString& caption, const char* action) const {
  const QString key = zone().keyText(QLatin1String(action), description_.bracketsKeys);
  return key.isEmpty() ? caption : caption + u"\r\n"_s + key;
}

void COrderTicketView::focusInEvent(QFocusEvent* event) {
  COrderInputView::focusInEvent(event);
  // A click on a button leaves the keyboard where it was in the pad.
  const bool isOnButton = qobject_cast<QAbstractButton*>(childAt(mapFromGlobal(QCursor::pos())));
  if (event->reason() == Qt::MouseFocusReason && lastFocused_ && isOnButton) return lastFocused_->setFocus();
  focus_.FocusAfterEntry();
}

void COrderTicketView::wear(std::optional<QColor> ground) {
  ground_ = ground;
  update();
}

// Not through the palette: fields that can't be edited would take the colour, too.
void COrderTicketView::paintEvent(QPaintEvent*) {
  if (ground_) QPainter(this).fillRect(rect(), *ground_);
}
