#include "orders/parts/ExchangeList.h"

#include <QApplication>
#include <QComboBox>
#include <QKeyEvent>

#include "controls/combo/ListSearch.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/ticket/Exchanges.h"
#include "platform/windows/Application.h"
#include "resources/Text.h"

ExchangeList::ExchangeList(COrderTicketView& pad) : PadPart(pad), list_(new QComboBox(&pad)) {
  pad.fields().add(PadField::Exchange, Text::Exchange, list_).clear = [this] { select(pad_.zone().mainExchange()); };
  pad.fields().addLock(PadField::Exchange, Text::LockExchangeTip);
  connect(list_, &QComboBox::activated, this, [this] {
    const bool isAnother = chosen() != selected_;
    select(chosen());
    isUsersChoice_ = true;
    OnExchangeSelected(isAnother);
    if (keyPress_ == platform::Application::presses()) list_->setFocus();
  });
  ListSearch::of(*list_);  // before this object, which sees each key first
  list_->installEventFilter(this);
}

// In a closed list, each arrow and letter chooses an exchange at once, perhaps on the way to another one: the list then
// keeps the keyboard. A digit goes to the code field, since no exchange begins with one.
bool ExchangeList::eventFilter(QObject*, QEvent* event) {
  if (event->type() != QEvent::KeyPress) return false;
  keyPress_ = platform::Application::presses();
  const QString typed = static_cast<QKeyEvent*>(event)->text();
  if (typed.isEmpty() || !typed.front().isDigit()) return false;
  pad_.focus().moveTo(PadField::Symbol);
  if (QWidget* next = pad_.focusWidget(); next && next != list_) QApplication::sendEvent(next, event);
  return true;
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
