#include "orders/pad/PadQuestions.h"

#include "model/ModelHost.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/OrdersInDoubt.h"
#include "orders/pad/UnsentOrders.h"
#include "orders/parts/HandedOrders.h"
#include "orders/parts/TimeInForceFields.h"
#include "platform/UsersTurn.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/MessageText.h"
#include "shell/requests/RequestOutcome.h"

namespace {

QString whyAnotherMayBeMeant(const OrderDraft& order) {
  if (!order.shownFor || !order.shownFor->mayBeAnother) return {};
  const QString lost =
      order.notCopied.isEmpty() ? QString() : fillIn(textOf(Text::ConditionNotCopied), {order.notCopied});
  return (lost + u'\n' + textOf(Text::IsThisMeant)).trimmed();
}

}  // namespace

PadQuestions::PadQuestions(COrderTicketView& pad, const OrderDraft& order, bool standsInPad)
    : OrderQuestions(pad, pad.zone(), standsInPad ? QString() : inWords(order)),
      pad_(pad),
      whyUncertain_(whyAnotherMayBeMeant(order)),
      exchange_(order.exchangeText),
      isSecond_(order.isSecond),
      standsInPad_(standsInPad) {}

// The user may want the same order twice, or may not know what has become of the first.
bool PadQuestions::isNew(const OrderRequestRecord& order) {
  if (isSecond_) return true;
  auto& inDoubt = theApp().m_features.get<OrdersInDoubt>();
  const PlacedOrder* awaited = pad_.sender().orders().findSent(order);
  const PlacedOrder* same = awaited ? awaited : inDoubt.find(order);
  if (!same) return true;
  const QString request = same->request;
  CMessageDlg question;
  question.SetTitleAndText(Text::PlaceOrderTitle, requestInWords(request) + u'\n' + textOf(Text::SameOrderOnItsWay));
  question.m_bEnterConfirms = false;  // Enter may be the second of two quick presses
  const bool isWantedTwice = question.DoModal();
  if (isWantedTwice) inDoubt.settle(request);
  return isWantedTwice;
}

bool PadQuestions::confirm(const OrderRequestRecord& order, const CSymbol& symbol) {
  if (standsInPad_) pad_.sender().trustNext();  // what comes up during the question is about the next order
  const bool isWanted = OrderQuestions::confirm(order, symbol);
  if (auto* handed = pad_.find<HandedOrders>(); handed && isWanted && standsInPad_) handed->acceptLost();
  return isWanted;
}

void PadQuestions::focus(PadField field) {
  if (pad_.isOpen() && standsInPad_) pad_.focus().refuse(field);
}

void PadQuestions::setNumber(PadField field, double value) {
  if (!standsInPad_) return;
  if (auto* number = qobject_cast<CFloatEdit*>(pad_.editorOf(field))) number->SetValue(value);
}

// An invalid date is told with the days that are possible.
QString PadQuestions::sentence(int textId) const {
  if (textId != Text::InvalidDateRange) return textOf(textId);
  const DayChoice days = orderDays(exchange_);
  return invalidDateText(Text::ExpiryDate, days.first, days.last);
}

bool PadQuestions::isExpected() const { return standsInPad_ && !platform::isUserActing(); }

// The pad only knows the prices of the instrument that it shows: the next order may already stand there.
QString PadQuestions::whyUnusual(double price, const CSymbol& symbol) const {
  return pad_.symbol() == &symbol ? pad_.ticket().whyUnusual(price) : QString();
}
