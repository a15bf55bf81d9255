#include "orders/ticket/ContractChoice.h"

#include "core/Format.h"
#include "core/OptionSymbol.h"
#include "model/InstrumentKey.h"
#include "model/records/CSymbol.h"
#include "model/requests/Requests.h"
#include "net/CApiReplyData.h"

namespace {

using ContractItem = ContractChoice::Item;

ContractItem underlyingItem(const XmlNode& row) {
  return {row.attr("UnderlyingSymbol"), row.attr("UnderlyingSymbol"), row.attr("UnderlyingName")};
}

ContractItem maturityItem(const XmlNode& row) {
  const QDate date = QDate::fromString(row.attr("MaturityDate").left(8), u"yyyyMMdd");
  return {date.toString(Qt::ISODate), date.toString(u"yyyyMMdd")};
}

ContractItem putOrCallItem(const XmlNode& row) { return {row.attr("PutOrCall"), row.attr("PutOrCall")}; }

ContractItem strikeItem(const XmlNode& row) {
  const double strike = row.attr("StrikePrice").toDouble();
  return {FormatNumber(strike, 2, true), fixedText(strike, 2)};
}

constexpr struct {
  QString (*request)(const OptionTerms&);  // for its list
  ContractItem (*item)(const XmlNode& row);
} kContractLevels[ContractChoice::LevelCount] = {
    {BuildSymbolOptionsListSearch, underlyingItem},
    {BuildSymbolOptionsListByMaturityDate, maturityItem},
    {BuildSymbolOptionsListByPutOrCall, putOrCallItem},
    {BuildSymbolOptionsListByStrikePrice, strikeItem},
};

}  // namespace

QString ContractChoice::value(Level level) const {
  if (level == Underlying) return typed_;
  return chosen(level) < 0 ? QString() : items(level)[size_t(chosen(level))].value;
}

// What the user does

void ContractChoice::setExchange(const QString& exchange) {
  if (std::exchange(exchange_, exchange) != exchange) clear();
}

void ContractChoice::search(const QString& typed) {
  typed_ = typed.trimmed();
  underlyingName_.clear();
  isUnknown_ = false;
  hasLeftUnderlying_ = false;
  List& list = lists_[Underlying];
  list.chosen = -1;
  list.awaited.clear();
  if (!typed_.isEmpty()) askFor(Underlying, {exchange_, typed_});
}

void ContractChoice::choose(Level level, int index) {
  if (index < 0 || index >= int(items(level).size()) || std::exchange(lists_[level].chosen, index) == index) return;
  if (level != Underlying) return emptyBelow(level);
  const Item& item = items(level)[size_t(index)];
  lists_[level].awaited.clear();
  typed_ = item.value;
  underlyingName_ = item.name;
  isUnknown_ = false;
  if (std::exchange(underlying_, typed_) != typed_) emptyBelow(level);
  owner_.contractChanged();
}

void ContractChoice::leave(Level level) {
  constexpr void (ContractChoice::*steps[LevelCount])() = {
      &ContractChoice::RequestMaturities, &ContractChoice::RequestPutOrCall, &ContractChoice::RequestStrikePrices,
      &ContractChoice::OnStrikeKillFocus};
  const auto step = steps[level];  // in one expression with the call, GCC's check of bounds reads a wrong index
  (this->*step)();
}

void ContractChoice::clear() {
  typed_ = underlying_ = underlyingName_ = QString();
  isUnknown_ = false;
  lists_[Underlying] = {};
  owner_.listChanged(Underlying);
  emptyBelow(Underlying);
  owner_.contractChanged();
}

// Asking

void ContractChoice::RequestMaturities() {
  hasLeftUnderlying_ = true;
  const auto& found = items(Underlying);
  const auto match = std::ranges::find_if(
      found, [this](const Item& item) { return item.value.compare(typed_, Qt::CaseInsensitive) == 0; });
  if (match == found.end()) {
    // While the list of shares is still to come, the user is not told that there is no such share.
    if (typed_.isEmpty() || awaits(lists_[Underlying].awaited)) return;
    if (lists_[Underlying].isMissing) return askFor(Underlying, {exchange_, typed_});
    isUnknown_ = true;
    return owner_.contractChanged();
  }
  choose(Underlying, int(match - found.begin()));
  if (items(Maturity).empty() && !awaits(lists_[Maturity].awaited)) requestBelow(Underlying);
}

void ContractChoice::requestBelow(Level level) {
  // The list below has more than its blank item: the user has only looked. Another choice would have emptied it.
  if (items(Level(level + 1)).size() > 1) return;
  emptyBelow(level);
  if (!value(level).isEmpty()) askFor(Level(level + 1), terms());
}

void ContractChoice::OnStrikeKillFocus() {
  if (value(Strike).isEmpty() || contract_ || awaits(awaitedContract_)) return;
  code_ = BuildOptionSymbolCode(underlying_, value(Maturity), value(PutOrCall), value(Strike));
  if (!ShowContract()) ask(awaitedContract_, BuildSymbolListSingleRequest(code_, exchange_));
}

void ContractChoice::reload() {
  if (contract_ && !contract_->isLinked()) ask(awaitedContract_, BuildSymbolListSingleRequest(code_, exchange_));
}

OptionTerms ContractChoice::terms() const {
  return {exchange_, underlying_, value(Maturity), value(PutOrCall), value(Strike)};
}

void ContractChoice::askFor(Level level, const OptionTerms& terms) {
  lists_[level].isMissing = false;
  ask(lists_[level].awaited, kContractLevels[level].request(terms));
  if (lists_[level].awaited.isEmpty()) miss(level);
}

void ContractChoice::ask(QString& awaited, const QString& request) {
  awaited = owner_.send(request) ? request : QString();
  latest_.begin();
}

// Answers

void ContractChoice::onReply(const CApiReplyData& reply) {
  if (!reply.requestText) return;
  if (*reply.requestText == awaitedContract_) return onContractAnswer(reply);
  for (int level = 0; level < LevelCount; ++level)
    if (*reply.requestText == lists_[level].awaited) return fill(Level(level), reply);
}

void ContractChoice::onLinkLost() {
  onOverdue();
  for (List& list : lists_) list.awaited.clear();
  awaitedContract_.clear();
}

void ContractChoice::onOverdue() {
  for (int level = 0; level < LevelCount; ++level)
    if (!lists_[level].awaited.isEmpty()) miss(Level(level));
}

void ContractChoice::miss(Level level) {
  lists_[level].isMissing = true;
  owner_.contractChanged();
}

bool ContractChoice::awaitsList() const {
  return std::ranges::any_of(lists_, [this](const List& list) { return awaits(list.awaited); });
}

bool ContractChoice::lacksList() const { return std::ranges::any_of(lists_, &List::isMissing); }

void ContractChoice::fill(Level level, const CApiReplyData& reply) {
  List& list = lists_[level];
  list.awaited.clear();
  if (!reply.element.is("ANSWERS")) return miss(level);
  list = level == Underlying ? List() : List{.items = {Item()}, .chosen = 0};
  for (const XmlNode& row : reply.element.children())
    if (Item item = kContractLevels[level].item(row); !item.value.isEmpty()) list.items.push_back(std::move(item));
  owner_.listChanged(level);
  if (level == Underlying && hasLeftUnderlying_) RequestMaturities();
}

// If the server doesn't know the contract by its code, asks for it by its terms, once.
void ContractChoice::onContractAnswer(const CApiReplyData& reply) {
  awaitedContract_.clear();
  if (!reply.element.is("ANSWER") || ShowContract()) return;
  if (reply.API == u"SYMBOL_LISTSINGLE" && reply.element.attr("Symbol").isEmpty())
    ask(awaitedContract_, BuildSymbolOptionsListSingle(terms()));
}

bool ContractChoice::ShowContract() {
  const CSymbol* stored = InstrumentKey{code_, exchange_}.loaded();
  if (!stored) return false;
  contract_ = stored;
  owner_.contractChanged();
  return true;
}

void ContractChoice::emptyBelow(Level level) {
  for (int below = level + 1; below < LevelCount; ++below) {
    lists_[below] = {};
    owner_.listChanged(Level(below));
  }
  dropContract();
}

void ContractChoice::dropContract() {
  code_.clear();
  awaitedContract_.clear();
  if (std::exchange(contract_, nullptr)) owner_.contractChanged();
}
