#include "orders/parts/ExchangeList.h"

#include <QApplication>
#include <QComboBox>
#include <QKeyEvent>
#include <QScopedValueRollback>

#include "orders/pad/COrderTicketView.h"
#include "orders/ticket/Exchanges.h"
#include "resources/Text.h"

// In a closed list, each arrow and letter chooses an exchange at once, perhaps on the way to another one: the list then
// keeps the keyboard. A digit goes to the code field, since no exchange begins with one.
class ExchangeList::Box : public QComboBox {
 public:
  explicit Box(COrderTicketView& pad) : QComboBox(&pad), pad_(pad) {}
  bool isHandlingKey() const { return isHandlingKey_; }

 protected:
  void keyPressEvent(QKeyEvent* event) override {
    if (!event->text().isEmpty() && event->text().front().isDigit()) {
      pad_.focus().moveTo(PadField::Symbol);
      if (QWidget* next = pad_.focusWidget(); next && next != this) QApplication::sendEvent(next, event);
      return;
    }
    const QScopedValueRollback handlingKey(isHandlingKey_, true);
    QComboBox::keyPressEvent(event);
  }

 private:
  COrderTicketView& pad_;
  bool isHandlingKey_ = false;
};

ExchangeList::ExchangeList(COrderTicketView& pad) : PadPart(pad), list_(new Box(pad)) {
  pad.fields().add(PadField::Exchange, Text::Exchange, list_).clear = [this] { select(pad_.zone().mainExchange()); };
  pad.fields().addLock(PadField::Exchange, Text::LockExchangeTip);
  connect(list_, &QComboBox::activated, this, [this] {
    const bool isAnother = chosen() != selected_;
    select(chosen());
    isUsersChoice_ = true;
    OnExchangeSelected(isAnother);
    if (list_->isHandlingKey()) list_->setFocus();
  });
}

QString ExchangeList::chosen() const { return list_->currentText(); }

QStringList ExchangeList::offered() const { return tradableExchanges(pad_.zone()); }

// A pad that is opened while the data are being loaded gets its exchanges when they are there.
void ExchangeList::FillExchangeCombo() {
  if (list_->count() > 0) return;
  list_->addItems(offered());
  select(pad_.zone().mainExchange());
}

void ExchangeList::select(const QString& exchange) {
  list_->setCurrentIndex(list_->count() ? std::max(list_->findText(exchange), 0) : -1);
  if (chosen() != selected_) isUsersChoice_ = false;
  selected_ = chosen();
  if (isMainland(selected_)) mainland_ = selected_;
  pad_.tell(&PadPart::exchangeChanged);
}

void ExchangeList::follow(const QString& code) {
  if (code.isEmpty() || pad_.fields().isLocked(PadField::Exchange)) return;
  const bool isOfMainland = code.size() == 6;
  if (isOfMainland && !isMainland(chosen()) && !mainland_.isEmpty())
    select(mainland_);
  else if (!isOfMainland && isMainland(chosen()) && !isUsersChoice_)
    select(pad_.zone().mainExchange());
}

void ExchangeList::OnExchangeSelected(bool isAnother) {
  isAnother ? pad_.fields().UnlockAll() : pad_.fields().clearAllButExchange();
}
