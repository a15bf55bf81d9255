#include "orders/parts/PriceSources.h"

#include "model/MarketTime.h"
#include "model/ModelChanges.h"
#include "model/requests/PadRequests.h"
#include "model/storages/CMainStorage.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadControls.h"
#include "orders/pad/PadTrace.h"
#include "orders/parts/NumberFields.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"

namespace {

bool SendMarketPriceQuery(const QString& exchange, const QString& symbol, CProcessorView& view) {
  PadTrace::note(view, "API SYMBOL_GET_MARKETPRICE", PadTrace::symbol(symbol));
  return view.SendRequest(BuildMarketPriceQueryRequest(symbol, exchange));
}

// The prices in a quote, unless a price key has asked for it.
std::optional<MarketPrices> takePlainQuote(COrderTicketView& pad, const CApiReplyData& reply) {
  return isForPriceKey(reply) ? std::nullopt : takeMarketPrices(pad, reply);
}

}  // namespace

std::optional<MarketPrices> takeMarketPrices(COrderTicketView& pad, const CApiReplyData& reply) {
  if (reply.API != u"SYMBOL_GET_MARKETPRICE" || !reply.element.is("ANSWER")) return {};
  const InstrumentKey instrument = InstrumentKey::of(reply.element);
  PadTrace::note(pad, "API SYMBOL_GET_MARKETPRICE Reply", PadTrace::symbol(instrument.code));
  if (instrument != pad.typedInstrument() || !pad.ticket().shows(instrument)) return {};
  const MarketPrices prices = MarketPrices::of(reply.element);
  pad.ticket().setPrices(prices.nominal, prices.closing);
  pad.tell(&PadPart::nominalArrived, prices.nominal);
  return prices;
}

bool isBalanceOf(const COrderTicketView& pad, const CApiReplyData& reply) {
  return reply.API == u"BALANCESFORNEWORDERS" && reply.element.is("ANSWER") &&
         InstrumentKey::of(reply.element) == pad.typedInstrument();
}

bool askBalances(COrderTicketView& pad, const InstrumentKey& instrument, qintptr callerTag) {
  const CAccountType* own = pad.account();
  if (!own) return false;
  const BalanceRequestParams params{own->AccountID, own->AccountType, instrument.exchange, instrument.code};
  return pad.SendRequestWithContext(BuildBalancesForNewOrdersRequest(params), callerTag);
}

bool PriceSource::proposes() const {
  return pad_.fields().at(PadField::Price).isEditable() && (whom_ == Everybody || !isFastTrader());
}

// Clears the price: the new instrument must not be bought at that of the old one.
void PriceSource::codeTyped() {
  if (pad_.symbol() && proposes()) pad_.price().SetValue(0);
}

void PriceSource::opened() { day_ = tradingDayOf(pad_.zone()); }

void PriceSource::modelChanged(const ModelChanges& changes) {
  const QDate today = tradingDayOf(pad_.zone());
  if (changes.days && std::exchange(day_, today) != today && pad_.symbol()) dayBegun();
  if (isDue_) askPrices(pad_.typedInstrument());
}

// Forgets the market's prices of the day before, and asks for new ones. A typed price stays.
void PriceSource::dayBegun() {
  pad_.ticket().setPrices(0, 0);
  pad_.tell(&PadPart::nominalArrived, 0);
  colourByBand(pad_.price(), pad_.ticket());
  isDue_ = true;
}

void PriceSource::linkLost() { pad_.ticket().marketPrice.end(); }

void PriceSource::addTo(OrderDraft& order) { order.awaits.price |= proposes() && pad_.ticket().awaitsPrice(); }

void PriceSource::priceWanted(const InstrumentKey& instrument) {
  pad_.ticket().expectProposal(PadField::Price);
  askPrices(instrument);
}

void PriceSource::askPrices(const InstrumentKey& instrument) {
  isDue_ = !instrument.code.isEmpty() && !ask(instrument);
  if (!isDue_ && pad_.ticket().takesProposal(PadField::Price)) pad_.ticket().marketPrice.begin();
}

// The order brings its own price. The market's is needed to tell whether that is far off.
void PriceSource::orderHandedIn(const OrderFillRequest& order) {
  if (order.price != 0) askPrices(pad_.typedInstrument());
}

void PriceSource::noteAnswer(const CApiReplyData& reply) {
  if (InstrumentKey::askedBy(reply) == pad_.typedInstrument()) pad_.ticket().marketPrice.end();
}

void PriceSource::propose(double price) {
  if (!proposes() || !pad_.ticket().takesProposal(PadField::Price)) return;
  CFloatEdit& edit = pad_.price();
  edit.SetValue(price);
  colourByBand(edit, pad_.ticket());
  if (hasKeyboard(edit)) edit.selectAll();
}

bool PriceFromBalances::ask(const InstrumentKey& instrument) { return askBalances(pad_, instrument); }

std::optional<double> PriceFromBalances::priceIn(const CApiReplyData& reply, const InstrumentKey& instrument) const {
  if (reply.API != u"BALANCESFORNEWORDERS" || InstrumentKey::askedBy(reply) != instrument) return {};
  if (!reply.element.is("ANSWER")) return 0;
  return startingPrice(CBalanceForNewOrder::CreateFromXml(reply.element), pad_.zone(), seesUsQuotesLate()).value_or(0);
}

void PriceFromBalances::onReply(const CApiReplyData& reply) {
  if (reply.API == u"BALANCESFORNEWORDERS") noteAnswer(reply);
  if (!isBalanceOf(pad_, reply)) return;
  if (!pad_.symbol() && pad_.typedInstrument().loaded()) return;  // an instrument that the pad does not accept
  const CBalanceForNewOrder balance = CBalanceForNewOrder::CreateFromXml(reply.element);
  pad_.ticket().setPrices(balance.CurNom, balance.ClosingPrice);
  pad_.tell(&PadPart::nominalArrived, balance.CurNom);
  colourByBand(pad_.price(), pad_.ticket());  // also a price that was typed yesterday
  if (const auto price = startingPrice(balance, pad_.zone(), seesUsQuotesLate())) propose(*price);
  pad_.tell(&PadPart::balancesArrived, balance);
}

bool PriceFromQuote::ask(const InstrumentKey& instrument) {
  return SendMarketPriceQuery(instrument.exchange, instrument.code, pad_);
}

// Asks for another quote: one that came before its instrument was ignored.
void PriceFromQuote::instrumentShown(const CSymbol& symbol) {
  const OrderTicket& ticket = pad_.ticket();
  if (ticket.takesProposal(PadField::Price) && !ticket.marketPrice.isOut()) priceWanted(InstrumentKey::of(symbol));
}

std::optional<double> PriceFromQuote::priceIn(const CApiReplyData& reply, const InstrumentKey& instrument) const {
  const bool isQuote = reply.API == u"SYMBOL_GET_MARKETPRICE" && !isForPriceKey(reply);
  if (!isQuote || InstrumentKey::askedBy(reply) != instrument) return {};
  return reply.element.is("ANSWER") ? MarketPrices::of(reply.element).latest() : 0;
}

void PriceFromQuote::onReply(const CApiReplyData& reply) {
  if (reply.API == u"SYMBOL_GET_MARKETPRICE" && !isForPriceKey(reply)) noteAnswer(reply);
  if (const auto prices = takePlainQuote(pad_, reply)) propose(prices->latest());
}

PriceRefresh::PriceRefresh(COrderTicketView& pad)
    : PadPart(pad), button(new CButtonToolTip(look::Icon::Refresh, &pad)) {
  pad::makeSquare(*button);
  pad.texts.tip(button, Text::RefreshTip);
  pad.fields().at(PadField::Price).editableChanged = [this](bool editable) { button->setEnabled(editable); };
  connect(button, &QPushButton::clicked, this, [this] {
    OnRefreshPrice();
    pad_.focus().moveTo(PadField::Price);  // now, since the user may be elsewhere when the answer comes
  });
}

void PriceRefresh::OnRefreshPrice() { isWanted_ = askMarket(); }

bool PriceRefresh::askMarket() const {
  const CSymbol* symbol = pad_.symbol();
  return symbol && SendMarketPriceQuery(symbol->Exchange, symbol->Symbol, pad_);
}

void PriceRefresh::onReply(const CApiReplyData& reply) {
  const auto prices = takePlainQuote(pad_, reply);
  if (!prices || !pad_.fields().at(PadField::Price).isEditable()) return;
  CFloatEdit& price = pad_.price();
  const bool isTaken = std::exchange(isWanted_, false) && platform::mayRefill(price);  // false: another was entered
  if (isTaken) price.SetValue(prices->latest());
  colourByBand(price, pad_.ticket());
  if (isTaken && hasKeyboard(price)) pad_.focus().selectFocusedText();
}
