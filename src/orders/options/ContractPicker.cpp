#include "orders/options/ContractPicker.h"

#include <QLineEdit>

#include "controls/combo/ListSearch.h"
#include "model/ModelHost.h"
#include "model/records/CSymbol.h"
#include "orders/options/OpenListKeys.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrderCompleter.h"
#include "orders/pad/OrderSender.h"
#include "platform/windows/KeyNames.h"
#include "resources/Text.h"

namespace {

constexpr PadField kContractFields[ContractChoice::LevelCount] = {PadField::Symbol, PadField::Maturity,
                                                                  PadField::PutOrCall, PadField::Strike};

}  // namespace

ContractPicker::ContractPicker(COrderTicketView& pad, int longestName)
    : InstrumentPicker(pad),
      longestName_(longestName),
      underlyings_(new CComboBoxExt(&pad)),
      choice_({.send = [this](const QString& request) { return ask(request); },
               .listChanged = [this](Level level) { showList(level); },
               .contractChanged = [this] { showContract(); }}) {
  addList(ContractChoice::Underlying, Text::Symbol, underlyings_);
  addList(ContractChoice::Maturity, Text::Maturity, new QComboBox(&pad));
  addList(ContractChoice::PutOrCall, Text::CallPut, new QComboBox(&pad));
  addList(ContractChoice::Strike, Text::Strike, new QComboBox(&pad));
  connect(underlyings_->lineEdit(), &QLineEdit::textEdited, this, [this](const QString& typed) {
    forgetTyped(ContractChoice::Underlying);
    choice_.search(typed);
    showName();
  });

  pad.keys().clearable << PadField::Maturity << PadField::PutOrCall << PadField::Strike;
  pad.fields().addLock(PadField::Symbol, Text::LockSymbolTip);
  pad.fields().at(PadField::Symbol).editableChanged = [this](bool editable) {
    for (const PadField field : std::span(kContractFields).subspan(1)) pad_.fields().at(field).setUsable(editable);
  };
}

bool ContractPicker::ask(const QString& request) {
  patience_.startOnce(AwaitedAnswer::kPatience, [this] { choice_.onOverdue(); });
  return pad_.SendRequest(request);
}

void ContractPicker::addList(Level level, int caption, QComboBox* list) {
  lists_[level] = list;
  // Its width must not follow what the server puts into it.
  list->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
  list->setMinimumContentsLength(8);
  connect(new OpenListKeys(*list), &OpenListKeys::keyMissed, this,
          [this] { pad_.sender().showNextFor(kListKeyMissed); });
  pad_.fields().add(kContractFields[level], caption, list).clear = [this, level] { clearList(level); };
  connect(list, &QComboBox::activated, this, [this, level](int index) {
    const QString before = choice_.value(level);  // Qt also reports the same choice again
    choice_.choose(level, index);
    if (choice_.value(level) != before) forgetTyped(level);
  });
}

void ContractPicker::clearList(Level level) {
  if (pad_.fields().isLocked(PadField::Symbol)) return;
  forgetTyped(level);
  if (level == ContractChoice::Underlying) return choice_.clear();
  choice_.choose(level, 0);
  lists_[level]->setCurrentIndex(choice_.chosen(level));
}

// Opens a list that has come only if it is in use: an open list takes the keyboard.
void ContractPicker::showList(Level level) {
  QComboBox& list = *lists_[level];
  const bool isInUse = list.hasFocus() || OpenListKeys::isOpen(list);
  list.hidePopup();
  if (level == ContractChoice::Underlying) {
    showUnderlyings();
  } else {
    list.clear();
    for (const ContractChoice::Item& item : choice_.items(level)) list.addItem(item.text);
  }
  if (list.count() > 0) isInUse ? OpenListKeys::drop(list) : chooseTyped(level);
  showName();
}

// Chooses what the user typed in the list before its items had come, and asks for the next list. The user has gone on
// to another field by now.
void ContractPicker::chooseTyped(Level level) {
  const QString typed = std::exchange(typed_[level], QString());
  if (typed.isEmpty()) return;
  if (const int row = ListSearch::of(*lists_[level]).find(typed); row >= 0) {
    lists_[level]->setCurrentIndex(row);
    choice_.choose(level, row);
    choice_.leave(level);
  } else {
    forgetTyped(level);
  }
  if (!awaitsTyped()) completePlaced();
}

// True while a list is still to come in which the user has typed their choice already.
bool ContractPicker::awaitsTyped() const {
  return choice_.awaitsList() && std::ranges::any_of(typed_, std::not_fn(&QString::isEmpty));
}

void ContractPicker::forgetTyped(int from) { std::fill(typed_.begin() + from, typed_.end(), QString()); }

// Gives the contract to an order that was placed before the lists had come, if the pad still shows that order.
void ContractPicker::completePlaced() {
  for (PlacedOrder& placed : pad_.sender().orders().waiting()) {
    OrderDraft& order = placed.draft;
    if (!placed.standsInPad || !order.awaits.symbol || !order.awaits.symbol->code.isEmpty()) continue;
    order.symbol = pad_.symbol();
    order.awaits.symbol.reset();
    if (choice_.isLookingUp()) order.awaits.symbol = pad_.typedInstrument();
    order.showFor(kFilledInUnseen);
    addTo(order);
  }
  pad_.find<OrderCompleter>()->completeAll();
  pad_.sender().sendWholeLater();
}

void ContractPicker::showUnderlyings() {
  const int caret = underlyings_->lineEdit()->cursorPosition();
  underlyings_->clear();
  for (const ContractChoice::Item& item : choice_.items(ContractChoice::Underlying))
    underlyings_->AddItem(item.text, item.name);
  underlyings_->setEditText(underlying());
  underlyings_->lineEdit()->setCursorPosition(caret);
}

void ContractPicker::showContract() {
  const CSymbol* contract = choice_.contract();
  if (contract == pad_.symbol()) return showName();
  if (!contract) return forget();
  // Clears the prices, which were those of another option.
  const CSymbol* before = std::exchange(pricedContract_, contract);
  if (before && before != contract)
    for (const PadField price : {PadField::Price, PadField::StopPrice}) pad_.fields().setNumber(price, 0);
  accept(*contract);
}

void ContractPicker::cleared() { pricedContract_ = pad_.symbol(); }

void ContractPicker::showName() {
  if (choice_.lacksList())
    label(textOf(Text::ListNotLoaded));
  else if (choice_.isUnderlyingUnknown())
    label(textOf(Text::SymbolNotExist), true);
  else
    label(choice_.underlyingName().left(longestName_));
  currency->setText(pad_.symbol() ? pad_.symbol()->Currency : QString());
}

void ContractPicker::retext() {
  exchangeChanged();
  showName();
  choice_.reload();
}

void ContractPicker::exchangeChanged() { choice_.setExchange(pad_.exchange()); }

// Leaving a list asks for the one below it, unless that is there. The focus also goes when the list drops down, when it
// is locked, and to a dialog or another program: none of that is leaving.
void ContractPicker::fieldLeft(PadField field) {
  const auto level = Level(std::ranges::find(kContractFields, field) - kContractFields);
  if (level == ContractChoice::LevelCount || OpenListKeys::isOpen(*lists_[level])) return;
  if (level == ContractChoice::Strike) {
    if (!pad_.symbol()) pad_.ticket().expectProposal(PadField::Quantity);
  } else if (!pad_.isActiveWindow() || pad_.fields().isLocked(PadField::Symbol)) {
    return;
  }
  typed_[level] = lists_[level]->count() > 0 ? QString() : ListSearch::of(*lists_[level]).typed();
  choice_.leave(level);
}

// True when the keyboard is in a list without a choice: Enter stays there. Not when the user has typed a text that no
// entry begins with: Enter then leads on, as it does from an unknown code. Else the price, which is typed next, would
// choose a strike. That text is chosen when the items have come; if they are there already, the order is refused.
bool ContractPicker::lacksChoice() const {
  const auto focused = std::ranges::find(lists_, pad_.focusWidget());
  if (focused == lists_.end() || !choice_.value(Level(focused - lists_.begin())).isEmpty()) return false;
  return !ListSearch::of(**focused).hasFoundNone();
}

void ContractPicker::addTo(OrderDraft& order) {
  order.symbolText = underlying();
  order.isUnderlyingUnknown = choice_.isUnderlyingUnknown();
  order.maturity = choice_.value(ContractChoice::Maturity);
  order.putOrCall = choice_.value(ContractChoice::PutOrCall);
  order.strike = choice_.value(ContractChoice::Strike);
  // The price in the pad may still be that of the contract before. Such an order can't wait for its data: the checks
  // refuse it.
  order.awaits.onlyByFields |= order.awaits.symbol && pricedContract_ && pricedContract_->Symbol != choice_.code();
}

// Drops blanks, which no code has, and per cent signs, which the server would take for any letters.
bool ContractPicker::takeKey(const QKeyEvent& key) {
  return underlyings_->hasFocus() && (key.key() == Qt::Key_Space || key.key() == Qt::Key_Percent);
}

// Characters that are typed at a list without items are no hotkeys: ListSearch keeps them until the items have come.
bool ContractPicker::typesInPart(const QKeyEvent& key) {
  const auto list = std::ranges::find(lists_, pad_.focusWidget());
  if (list != lists_.end() && *list != underlyings_ && !OpenListKeys::hasItems(**list)) return ListSearch::takes(key);
  const int letter = platform::keyCode(key);
  return underlyings_->hasFocus() && letter >= 'A' && letter <= 'Z' &&
         !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier));
}
