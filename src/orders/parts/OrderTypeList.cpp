#include "orders/parts/OrderTypeList.h"

#include "model/ModelHost.h"
#include "model/records/CSymbol.h"
#include "orders/pad/COrderTicketView.h"
#include "resources/Text.h"

OrderTypeList::OrderTypeList(COrderTicketView& pad, int caption, OrderTypeFilter filter, Lock lock)
    : PadPart(pad), list_(new QComboBox(&pad)), filter_(filter) {
  pad.fields().add(PadField::OrderType, caption, list_).clear = [this] { reset(); };
  if (lock == WithLock) pad.fields().addLock(PadField::OrderType, Text::LockOrderTypeTip);
  connect(list_, &QComboBox::activated, this, [this] {
    notOffered_.clear();
    OnOrderTypeSelected();
  });
  // These keys choose an order type of Hong Kong, and then go on to the list.
  for (const char* word : {"EL", "SL"})
    pad.keys().offer(word, [this, word] {
      if (list_->hasFocus() && zone().isHongKong()) choose(QLatin1String(word));
      return false;
    });
}

Zone OrderTypeList::zone() const { return pad_.zone(); }

QString OrderTypeList::chosen() const {
  return list_->currentIndex() < 0 ? QString() : types_[size_t(list_->currentIndex())].code;
}

void OrderTypeList::FillOrderTypeCombo() {
  exchange_ = pad_.symbol() ? pad_.symbol()->Exchange : pad_.exchange();
  std::vector<OfferedType> offered = offeredOrderTypes(exchange_, filter_, {zone(), pad_.side(), pad_.account()});
  if (offered == types_) return;
  types_ = std::move(offered);
  list_->clear();
  for (const OfferedType& type : types_) list_->addItem(textOf(type.name));
}

void OrderTypeList::choose(const QString& code) {
  int index = indexOfType(types_, code, zone());
  if (index < 0) index = indexOfType(types_, limitOrderType(zone()), zone());
  notOffered_.clear();
  list_->setCurrentIndex(types_.empty() ? -1 : std::max(index, 0));
  OnOrderTypeSelected();
}

void OrderTypeList::reset() {
  FillOrderTypeCombo();
  choose(limitOrderType(zone()));
}

void OrderTypeList::refill() {
  const QSignalBlocker quiet(list_);  // the user has changed nothing about it
  const QString wanted = notOffered_.isEmpty() ? chosen() : notOffered_;
  FillOrderTypeCombo();
  choose(wanted);
  if (!has(wanted)) notOffered_ = wanted;
}

// A pad that was cleared while the data were being loaded has found no types.
void OrderTypeList::retext() {
  if (types_.empty()) return reset();
  for (int i = 0; i < list_->count(); ++i) list_->setItemText(i, textOf(types_[size_t(i)].name));
}

void OrderTypeList::instrumentShown(const CSymbol& symbol) {
  if (exchange_ == symbol.Exchange) return;
  pad_.fields().unlock(PadField::OrderType);
  reset();
}

// Changes to the types of a new exchange at once: an order may be placed before its instrument is known.
void OrderTypeList::followExchange() {
  if (!pad_.symbol() && exchange_ != pad_.exchange() && !pad_.fields().isLocked(PadField::OrderType)) reset();
}

void OrderTypeList::OnOrderTypeSelected() {
  const bool takesPrice = list_->currentIndex() < 0 || types_[size_t(list_->currentIndex())].takesPrice;
  if (!takesPrice) pad_.price().SetValue(0);
  pad_.fields().at(PadField::Price).setUsable(takesPrice);
  pad_.tell(&PadPart::orderTypeChanged);
}
