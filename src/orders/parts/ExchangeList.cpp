#include "orders/parts/ExchangeList.h"

#include "orders/pad/COrderTicketView.h"
#include "orders/ticket/Exchanges.h"
#include "resources/Text.h"

ExchangeList::ExchangeList(COrderTicketView& pad) : PadPart(pad), list_(new QComboBox(&pad)) {
  pad.fields().add(PadField::Exchange, Text::Exchange, list_).clear = [this] { select(pad_.zone().mainExchange()); };
  pad.fields().addLock(PadField::Exchange, Text::LockExchangeTip);
  connect(list_, &QComboBox::activated, this, [this] {
    const bool isAnother = chosen() != selected_;
    select(chosen());
    OnExchangeSelected(isAnother);
  });
}

QStringList ExchangeList::offered() const { return tradableExchanges(pad_.zone()); }

// A pad that is opened while the data are being loaded gets its exchanges when they are there.
void ExchangeList::FillExchangeCombo() {
  if (list_->count() > 0) return;
  list_->addItems(offered());
  select(pad_.zone().mainExchange());
}

void ExchangeList::select(const QString& exchange) {
  list_->setCurrentIndex(list_->count() ? std::max(list_->findText(exchange), 0) : -1);
  selected_ = chosen();
  pad_.tell(&PadPart::exchangeChanged);
}

void ExchangeList::OnExchangeSelected(bool isAnother) {
  isAnother ? pad_.fields().UnlockAll() : pad_.fields().clearAllButExchange();
}
