// The state of an order pad's fields: side, exchange and order type, locks, clearing, and where the focus goes.
#include "orders/entry/COrderTicketView.h"

#include <QComboBox>
#include <QPainter>

#include "controls/button/CLinkButton.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "core/AppMessages.h"
#include "orders/entry/OrderButton.h"
#include "orders/entry/OrderTypeBox.h"
#include "orders/entry/PadParts.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/views/CChildFrame.h"

using namespace Qt::StringLiterals;

namespace {

constexpr Zone kZone = Zone::HongKong;
const QString kHongKong = u"HKG"_s;

}  // namespace

const CAccountType* COrderTicketView::account() { return theApp().m_mainStorage.accounts.GetTradingAccountType(kZone); }

bool COrderTicketView::isOpen() const {
  const CChildFrame* frame = GetParentFrame();
  return frame && !frame->isClosed();
}

void COrderTicketView::OnInitialUpdate() {
  GetParentFrame()->setSizable(false);
  GetParentFrame()->setBoxes({.minimise = false, .maximise = false});
  AttachProcessor(true);
  keepWheelFromLists();
  FillExchangeCombo();
  OnLanguageChanged();
  ClearPad();
}

void COrderTicketView::ApplyZoom() {
  for (auto& [name, field] : fields_) field.label->setKept(*field.kept);
  COrderInputView::ApplyZoom();
  if (CChildFrame* frame = GetParentFrame()) frame->fitContent();
}

// Also comes after a new logon, which has dropped all instruments.
void COrderTicketView::OnLanguageChanged() {
  COrderInputView::OnLanguageChanged();
  clearButton_->setText(withKey(theApp().GetText(Text::ClearButton), "ORDERCLEAR"));
  UpdateSideCaptions();
  if (orderTypeBox_) orderTypeBox_->retext();
  if (shownSymbol() || !nameLabel_->text().isEmpty()) showName();
  reloadSymbol();
}

qintptr COrderTicketView::onMessage(platform::Message& message) {
  if (message.id == WM_APP_PAD_FULL) {
    OnPadMessage(message);
  } else if (message.id == WM_APP_API_DISCONNECTED) {
    pendingFill_.reset();
    ticket_.setAsked({});
  }
  return COrderInputView::onMessage(message);
}

void COrderTicketView::OnPadMessage(platform::Message& message) {
  if (message.wParam == FocusQuantity) focusField(PadField::Quantity);
  if (message.wParam == PlaceDraft) place(*message.payload.get<OrderDraft>());
}

void COrderTicketView::SetTargetPad(OrderSide side) {
  COrderInputView::SetTargetPad(side);
  if (targetButtons_[side]) targetButtons_[side]->setChecked(true);
}

void COrderTicketView::ClearTargetPad(OrderSide side) {
  COrderInputView::ClearTargetPad(side);
  if (targetButtons_[side]) targetButtons_[side]->setChecked(false);
}

std::optional<OrderSide> COrderTicketView::side() const {
  if (sideBox_)
    return sideBox_->currentIndex() > 0 ? std::optional(OrderSide(sideBox_->currentIndex() - 1)) : std::nullopt;
  if (enabled_[BuySide] == enabled_[SellSide]) return std::nullopt;
  return enabled_[BuySide] ? BuySide : SellSide;
}

bool COrderTicketView::isEnabled(OrderSide which) const { return sideBox_ ? side() == which : enabled_[which]; }

void COrderTicketView::chooseSide(std::optional<OrderSide> side) {
  if (sideBox_) {
    sideBox_->setCurrentIndex(side ? int(*side) + 1 : 0);
    OnBuySellChanged();
  } else if (side && spec_.narrowsToSide) {
    enableSides(*side == BuySide, *side == SellSide);
  }
}

void COrderTicketView::OnBuySellChanged() {
  const auto chosen = side();
  update();
  orderButtons_[BuySide]->SetGradientColors(chosen ? pad::colourOf(*chosen) : look::kButton);
  UpdateSideCaptions();
  sideShown();
}

// Not through the palette: fields that can't be edited would take the colour, too.
void COrderTicketView::paintEvent(QPaintEvent*) {
  if (sideBox_ && side()) QPainter(this).fillRect(rect(), pad::colourOf(*side()));
}

void COrderTicketView::UpdateSideCaptions() {
  const auto caption = [this](OrderSide side) {
    return side == BuySide ? withKey(theApp().GetText(Text::Buy), "ORDERBUY")
                           : withKey(theApp().GetText(Text::Sell), "ORDERSELL");
  };
  if (sideBox_)
    return orderButtons_[BuySide]->setText(side() ? caption(*side()) : theApp().GetText(Text::ConfirmButton));
  for (const OrderSide side : {BuySide, SellSide}) orderButtons_[side]->setText(caption(side));
}

void COrderTicketView::enableSides(bool buy, bool sell) {
  enabled_[BuySide] = buy;
  enabled_[SellSide] = sell;
  for (const OrderSide side : {BuySide, SellSide}) orderButtons_[side]->setEnabled(enabled_[side]);
}

bool COrderTicketView::isLocked(PadField field) const {
  const auto found = fields_.find(field);
  return found != fields_.end() && found->second.isLocked();
}

void COrderTicketView::OnLock(PadField name) {
  TicketField& field = fields_.at(name);
  const bool locked = field.isLocked();
  if (locked) field.keep(false);
  if (name == PadField::Price)
    SetPriceEditable(!locked && takesPrice());
  else
    field.setEditable(!locked);
}

void COrderTicketView::unlock(PadField field) {
  if (!isLocked(field)) return;
  fields_.at(field).lock->setChecked(false);
  OnLock(field);
}

void COrderTicketView::OnLabelDoubleClick(PadField name) {
  TicketField& field = fields_.at(name);
  if (spec_.marksKept && theApp().m_nUserLevel == 2 && !field.isLocked()) field.keep(!*field.kept);
}

bool COrderTicketView::takesPrice() const { return !orderTypeBox_ || orderTypeBox_->takesPrice(); }

void COrderTicketView::SetPriceEditable(bool editable) {
  fields_.at(PadField::Price).setEditable(editable);
  refreshButton_->setEnabled(editable);
}

void COrderTicketView::ClearPad(bool afterOrder) {
  if (exchangeBox_ && !fields_.at(PadField::Exchange).survives(afterOrder)) selectExchange(kHongKong);
  clearFields(afterOrder);
}

// All but the exchange.
void COrderTicketView::clearFields(bool afterOrder) {
  const auto clears = [&](PadField field) {
    const auto found = fields_.find(field);
    return found != fields_.end() && !found->second.survives(afterOrder);
  };
  if (!afterOrder) pendingFill_.reset();
  unmarkRefused();
  if (clears(PadField::Symbol)) {
    symbolEdit_->clear();
    forgetSymbol();
  }
  if (clears(PadField::Side)) chooseSide({});
  if (clears(PadField::Price)) price_.edit->SetValue(0);
  if (clears(PadField::Quantity)) quantity_.edit->SetValue(0);
  if (clears(PadField::OrderType)) resetOrderType();
  price_.edit->SetTextColor(look::kInk);
  ticket_.setPrices(0, 0);
  enableSides(true, true);
  resetExtras();
  focusField(PadField::Symbol);
  FocusAfterEntry();
}

// Another exchange has been chosen: nothing of the old one is left.
void COrderTicketView::UnlockAll() {
  for (auto& [name, field] : fields_) {
    field.keep(false);
    unlock(name);
  }
  clearFields(false);
}

void COrderTicketView::FillExchangeCombo() {
  if (!exchangeBox_) return;
  for (const CExchange& exchange : theApp().m_mainStorage.system.GetExchangeMap())
    if (exchange.Zone == kZone && exchange.IsActive && exchange.AllowTrade) exchangeBox_->addItem(exchange.Exchange);
}

// The first one, when it is not there.
void COrderTicketView::selectExchange(const QString& exchange) {
  if (!exchangeBox_) return;
  exchangeBox_->setCurrentIndex(exchangeBox_->count() ? std::max(exchangeBox_->findText(exchange), 0) : -1);
  chosenExchange_ = exchangeBox_->currentText();
  exchangeShown();
}

void COrderTicketView::OnExchangeChanged() {
  const bool isAnother = exchangeBox_->currentText() != chosenExchange_;
  selectExchange(exchangeBox_->currentText());
  isAnother ? UnlockAll() : clearFields(false);
}

void COrderTicketView::FillOrderTypeCombo() {
  orderTypeBox_->fill(shownSymbol() ? shownSymbol()->Exchange : typedInstrument().exchange);
}

void COrderTicketView::resetOrderType() {
  FillOrderTypeCombo();
  OnOrderTypeChanged();
}

void COrderTicketView::OnOrderTypeChanged() {
  const bool priced = takesPrice();
  if (!priced) price_.edit->SetValue(0);
  SetPriceEditable(priced && !isLocked(PadField::Price));
  orderTypeShown();
}

void COrderTicketView::ActivateOrderPad() {
  COrderInputView::ActivateOrderPad();
  FocusAfterEntry();
}

void COrderTicketView::focusInEvent(QFocusEvent* event) {
  COrderInputView::focusInEvent(event);
  FocusAfterEntry();
}

// To the first field that is not locked, from the one on that the user has chosen; else to the order button.
void COrderTicketView::FocusAfterEntry(bool afterMaximum) {
  const OptionValues& options = theApp().m_mainStorage.options.current();
  const QString& choice = afterMaximum ? options.focusMaxBuySell : options.focus;
  constexpr PadField kWay[] = {PadField::Symbol, PadField::Price, PadField::Quantity};
  for (const PadField field : std::span(kWay).subspan(choice == u"FOCQTY" ? 2 : choice == u"FOCPRICE" ? 1 : 0))
    if (!isLocked(field)) return focusField(field);
  if (sideBox_ || side()) moveFocus(*orderButtons_[side().value_or(BuySide)]);
}

QWidget* COrderTicketView::editorOf(PadField field) const {
  const auto found = fields_.find(field);
  return found == fields_.end() ? nullptr : found->second.editor;
}

void COrderTicketView::focusField(PadField field) {
  QWidget* editor = editorOf(field);
  if (!editor) return;
  moveFocus(*editor);
  if (auto* text = qobject_cast<QLineEdit*>(editor); text && focusWidget() == text) text->selectAll();
}

// An answer must not fetch the keyboard back from the window where the user has gone on typing.
void COrderTicketView::moveFocus(QWidget& to) {
  if (isOpen() && (GetParentFrame()->isActive() || GetParentFrame()->isHidden())) to.setFocus();
}

void COrderTicketView::refuseField(PadField field, bool select) {
  QWidget* editor = editorOf(field);
  if (!editor) return;
  unmarkRefused();
  refused_ = editor;
  look::setInvalid(*editor, true);
  editor->setFocus();
  if (auto* text = qobject_cast<QLineEdit*>(editor)) {
    if (select) text->selectAll();
    connect(text, &QLineEdit::textChanged, this, &COrderTicketView::unmarkRefused, Qt::UniqueConnection);
  } else if (auto* list = qobject_cast<QComboBox*>(editor)) {
    connect(list, &QComboBox::currentIndexChanged, this, &COrderTicketView::unmarkRefused, Qt::UniqueConnection);
  }
}

void COrderTicketView::unmarkRefused() {
  if (refused_) look::setInvalid(*refused_, false);
  refused_.clear();
}
