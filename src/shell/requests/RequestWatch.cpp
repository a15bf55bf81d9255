#include "shell/requests/RequestWatch.h"

#include <QDebug>
#include <QRegularExpression>

#include <ranges>

#include "controls/edit/CFloatEdit.h"
#include "model/records/COrders.h"
#include "platform/windows/Application.h"
#include "platform/windows/InsideDialog.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/MessageText.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/views/FormTexts.h"

using namespace std::chrono_literals;

namespace {

constexpr int kOverdueAlarm = 1;
// Requests that left within this time of each other were one action of the user, and get one notice.
constexpr auto kOneAction = 1s;

// Never the whole request: some carry a password.
QString forLog(const XmlNode& message) {
  QString line = message.name();
  for (const char* fact : {"OrderNo", "OrderNoList", "BuySell", "Symbol", "Qty", "Price", "Currency", "Amount", "ErrNo",
                           "ErrDesc", "Code", "Status", "Result", "ReturnCode"})
    if (message.has(fact)) line += QStringLiteral(" %1=%2").arg(QLatin1String(fact), message.attr(fact));
  return line;
}
QString forLog(const QString& request) { return forLog(XmlNode::parse(request)); }

// The numbers of the orders that the request cancels.
QStringList cancelledBy(const QString& request) {
  const XmlNode asked = XmlNode::parse(request);
  if (asked.is("ORDERS_REQUEST_BULKCANCEL")) return asked.attr("OrderNoList").split(u',', Qt::SkipEmptyParts);
  return asked.is("ORDERS_REQUEST_CANCEL") ? QStringList(asked.attr("OrderNo")) : QStringList();
}

// The request without what may differ for the same payment: rate, comment, and the date, which the form changes by
// itself.
QString paymentOf(QString request) {
  static const QRegularExpression beside(QStringLiteral(" (Comment|XRate|ToAmt|DepositDate|WithdrawDate)=\"[^\"]*\""));
  return request.remove(beside);
}

const COrders* orderOf(const XmlNode& request) { return theModel().orders.GetOrder(request.attr("OrderNo")); }

// Closes the open question with this text. A note with the same text stays.
void endQuestion(const QString& text) {
  for (auto* box : platform::dialogsOf<MessageDialog>(theApp().mainFrame())) {
    auto* question = dynamic_cast<CMessageDlg*>(box);
    if (!question || question->GetPlainText() != text) continue;
    question->SetPlainText({});  // `saying` must find the note
    question->reject();
  }
}

}  // namespace

WatchedRequests* RequestWatch::Request::livingSender() const {
  const auto living = sender.lock();
  return living ? *living : nullptr;
}

bool RequestWatch::send(WatchedRequests& sender, const QString& request) {
  if (!SendRequestWithContext(request, ++lastTag_)) return false;
  qInfo().noquote() << "Sent:" << forLog(request);
  paymentsInDoubt_.remove(paymentOf(request));
  // What was refused before may be granted now.
  for (const QString& topic : cancelledBy(request) + QStringList(topicOf(request))) CInformationDlg::EndAside(topic);
  if (sender.subject_ == RequestSubject::NewOrder) ownOrders_.sent(lastTag_, request);
  for (const QString& number : cancelledBy(request)) ownOrders_.cancelled(number);
  if (sender.subject_ == RequestSubject::OrderChange) CInformationDlg::EndAside(textOf(Text::LastOrderOnItsWay));
  const auto now = platform::steadyNow();
  std::erase_if(requests_, [now](const Request& old) { return old.state == Request::Answered && old.due < now; });
  requests_.push_back({.tag = lastTag_,
                       .text = request,
                       .sender = sender.self_,
                       .subject = sender.subject_,
                       .due = now + kPatience,
                       .presses = platform::isUserActing() ? platform::Application::presses() : -1,
                       .afterwards = sender.afterClosing});
  ++sender.waiting_;
  if (!alarm_.isActive()) setAlarm();
  return true;
}

void RequestWatch::OnApiReply(const CApiReplyData& reply) {
  const auto request = std::ranges::find(requests_, reply.callerTag, &Request::tag);
  if (request == requests_.end()) return;
  const RequestOutcome answer = outcomeOf(reply);
  if (answer == RequestOutcome::Unclear) {
    qWarning() << "An answer says neither yes nor no:" << reply.API << reply.element.name().left(40);
    return giveUp(Doubt::Unclear, [&](const Request& one) { return one.tag == reply.callerTag; });
  }
  // The answer settles the question whether to send this payment again.
  const QString doubt = doubtAbout(request->text);
  if (!doubt.isEmpty()) endQuestion(doubt);
  const bool wasWaiting = std::exchange(request->state, Request::Answered) == Request::Waiting;
  endDoubt(*request);
  paymentsInDoubt_.remove(paymentOf(request->text));
  request->isGranted = answer == RequestOutcome::Done;
  request->answeredAt = platform::steadyNow();
  if (const COrders* order = orderOf(XmlNode::parse(request->text))) request->orderVersion = order->VersionNo;
  const QString placed = reply.element.attr("OrderNo");  // an order that waits for a condition has none yet
  if (answer == RequestOutcome::Refused)
    qInfo().noquote() << "Refused:" << forLog(request->text) << forLog(reply.element)
                      << forLog(reply.element.firstChild());
  else
    qInfo().noquote() << "Accepted:" << forLog(request->text) << placed;
  if (request->subject == RequestSubject::NewOrder) ownOrders_.answered(request->tag, placed);
  WatchedRequests* sender = request->livingSender();
  const bool tellsRefusal = answer == RequestOutcome::Refused && !(sender && sender->tellsRefusals);
  if (!sender) {
    if (tellsRefusal) return tellRefusal(reply);
    const auto afterwards = request->afterwards;  // a copy, since other requests may be sent while the message is open
    WatchedRequests::tellSuccess(reply);
    return afterwards ? afterwards(reply) : void();
  }

  if (wasWaiting) --sender->waiting_;
  const auto isStillOverdue = [sender](const Request& other) {
    return other.state == Request::Overdue && other.livingSender() == sender;
  };
  if (std::ranges::none_of(requests_, isStillOverdue)) sender->doubt_ = Doubt::None;
  sender->hear(reply);
  if (tellsRefusal) tellRefusal(reply);  // last: a change of the focused field would break off a screen reader
}

bool RequestWatch::isWaiting() const {
  return std::ranges::find(requests_, Request::Waiting, &Request::state) != requests_.end();
}

// Ignores the priority, which may be lower when a request is repeated.
bool RequestWatch::isWaitingFor(const QString& text, const WatchedRequests& sender) const {
  static const QRegularExpression urgency(QStringLiteral(" Priority=\"\\d*\""));
  const auto meaning = [](QString request) { return request.remove(urgency); };
  return std::ranges::any_of(requests_, [&](const Request& request) {
    return request.state == Request::Waiting && request.livingSender() == &sender &&
           meaning(request.text) == meaning(text);
  });
}

bool RequestWatch::wasJustAccepted(const QString& text, const WatchedRequests& sender) const {
  return std::ranges::any_of(requests_, [&](const Request& request) {
    return request.isGranted && request.text == text && request.livingSender() == &sender &&
           platform::pressedAt() - request.answeredAt < platform::kTimeToSee;
  });
}

bool RequestWatch::isCancelling(const COrders& order) const {
  return bool(latestFor(order, "ORDERS_REQUEST_CANCEL",
                        [](const Request& request) { return request.isUnderWay(&COrders::IsCancelPending); }));
}

XmlNode RequestWatch::awaitedFor(const COrders& order, const char* name) const {
  return latestFor(order, name, [](const Request& request) { return request.state == Request::Waiting; });
}

XmlNode RequestWatch::underWayFor(const COrders& order, const char* name) const {
  return latestFor(order, name, [](const Request& request) {
    if (request.state == Request::Waiting) return true;
    return request.isUnderWay(&COrders::IsModifyPending) && XmlNode::parse(request.text).is("ORDERS_REQUEST_MODIFY");
  });
}

// True until the order shows the result: after granting a request, the exchange takes a moment, or may still refuse it.
bool RequestWatch::Request::isUnderWay(bool COrders::*isPending) const {
  if (state == Waiting) return true;
  const bool isRecent = isGranted && platform::steadyNow() < due;
  const COrders* order = isRecent ? orderOf(XmlNode::parse(text)) : nullptr;
  return order && (order->VersionNo == orderVersion || order->*isPending);
}

XmlNode RequestWatch::latestFor(const COrders& order, const char* name,
                                const std::function<bool(const Request&)>& isUnderWay) const {
  for (const Request& request : requests_ | std::views::reverse) {
    const bool counts = isUnderWay(request) || request.isGranted;
    const XmlNode asked = counts ? XmlNode::parse(request.text) : XmlNode();
    if (!asked.name().startsWith(QLatin1StringView(name)) || asked.attr("OrderNo") != order.OrderNo) continue;
    return isUnderWay(request) ? asked : XmlNode();  // a granted request has replaced those before it
  }
  return {};
}

QString RequestWatch::doubtAbout(const QString& payment) const {
  const QString wanted = paymentOf(payment);
  const auto isOnItsWay = [&wanted](const Request& request) {
    return request.state == Request::Waiting && paymentOf(request.text) == wanted;
  };
  if (std::ranges::any_of(requests_, isOnItsWay))
    return requestInWords(payment) + u'\n' + textOf(Text::SamePaymentOnItsWay);
  return paymentsInDoubt_.value(wanted);
}

QStringList RequestWatch::doubts() {
  told_.removeIf([](const QString& sentence) { return !MessageDialog::saying(sentence); });  // read by now
  QStringList sentences = told_;
  for (const Request& request : requests_)
    if (request.state == Request::Waiting && !isSeenDone(request))
      sentences << WatchedRequests::sentence(request.subject, Doubt::LinkLost);
  if (!std::ranges::all_of(expected_, &std::weak_ptr<const Zone>::expired))
    sentences << WatchedRequests::sentence(RequestSubject::NewOrder, Doubt::LinkLost);
  return sentences;
}

bool RequestWatch::isOrderExpected(Zone zone) const {
  return std::ranges::any_of(expected_, [zone](const std::weak_ptr<const Zone>& order) {
    const auto kept = order.lock();
    return kept && *kept == zone;
  });
}

std::shared_ptr<const Zone> RequestWatch::expectOrder(Zone zone) {
  std::erase_if(expected_, [](const auto& order) { return order.expired(); });
  auto order = std::make_shared<const Zone>(zone);
  expected_.push_back(order);
  return order;
}

void RequestWatch::onLinkLost() {
  giveUp(Doubt::LinkLost, [](const Request&) { return true; });
}

// Posts a message when the next request is overdue, since handling it opens a dialog.
void RequestWatch::setAlarm() {
  const auto next = std::ranges::find(requests_, Request::Waiting, &Request::state);
  if (next == requests_.end()) return alarm_.stop();
  alarm_.startOnce(std::max(next->due - platform::steadyNow(), 1ms),
                   [this] { platform::post(targetId(), kOverdueAlarm); });
}

qintptr RequestWatch::onMessage(platform::Message&) {
  const auto now = platform::steadyNow();
  const auto next = std::ranges::find(requests_, Request::Waiting, &Request::state);
  if (next == requests_.end() || next->due > now)
    setAlarm();
  else if (gate() && gate()->isConnected())
    giveUp(Doubt::Overdue, [now](const Request& request) { return request.due <= now + kOneAction; });
  else
    onLinkLost();
  return 0;
}

void RequestWatch::giveUp(Doubt why, const std::function<bool(const Request&)>& isGivenUp) {
  QStringList sentences, besideWork;
  QMap<QString, QStringList> asked;  // the requests that each sentence is about
  bool hasGoneOn = false;            // the user is at something else: the message names the requests
  std::vector<std::weak_ptr<WatchedRequests*>> senders;
  std::vector<Request*> lost;
  // Forgets messages that the user has closed: if the same text is shown again, it is about other requests.
  for (Request& request : requests_)
    if (!MessageDialog::saying(request.told)) request.told.clear();
  for (Request& request : requests_) {
    if (request.state != Request::Waiting || !isGivenUp(request)) continue;
    request.state = Request::Overdue;
    ownOrders_.givenUp(request.tag);
    lost.push_back(&request);
    qWarning().noquote() << "No answer:" << forLog(request.text);
    if (request.subject == RequestSubject::Cash)
      paymentsInDoubt_[paymentOf(request.text)] =
          requestInWords(request.text) + u'\n' + WatchedRequests::sentence(request.subject, why);
    WatchedRequests* sender = request.livingSender();
    if (!isSeenDone(request) && (!sender || !sender->showsDoubtItself)) {
      const bool isAtWork = request.presses != platform::Application::presses();
      const bool interrupts = request.subject == RequestSubject::Cash && isAtWork;
      const QString sentence = WatchedRequests::sentence(request.subject, why);
      (interrupts ? besideWork : sentences) << sentence;
      const QString account = WatchedRequests::accountLeftBehind(request.text);
      asked[sentence] << account << requestInWords(request.text);
      hasGoneOn |= isAtWork || !account.isEmpty();
    }
    if (!sender) continue;
    --sender->waiting_;
    sender->doubt_ = why;
    senders.push_back(request.sender);
  }
  const auto named = [&](const QString& sentence) {
    QStringList lines = hasGoneOn ? asked[sentence] : QStringList();
    lines.removeAll(QString());
    return (lines << sentence).join(u'\n');
  };
  for (Request* request : lost) request->told = named(WatchedRequests::sentence(request->subject, why));
  if (why == Doubt::LinkLost) requests_.clear();
  setAlarm();

  // An order in doubt is told in a dialog, to stop the user before the next one; while they are typing, in a note: a
  // dialog would take the rest of a number. `isTyping` comes first, as `changed()` may move the keyboard.
  const bool isTyping = isBeingFilled(QApplication::focusWidget());
  for (const auto& sender : senders)
    if (const auto living = sender.lock()) (*living)->changed();
  sentences.removeDuplicates();
  besideWork.removeDuplicates();
  for (const QString& sentence : besideWork) tell(named(sentence), true);
  for (const QString& sentence : sentences) tell(named(sentence), isTyping);
}

// True when the order book shows that the request was carried out, whether or not an answer comes.
bool RequestWatch::isSeenDone(const Request& request) {
  if (request.subject == RequestSubject::NewOrder) return ownOrders_.hasCome(request.tag);
  const auto isOver = [](const COrders* order) {
    return order && (orderStatusInfo(order->Status).actions & OrderStatusInfo::Hide);
  };
  const QStringList cancelled = cancelledBy(request.text);
  if (!cancelled.isEmpty())
    return std::ranges::all_of(cancelled, isOver,
                               [](const QString& number) { return theModel().orders.GetOrder(number); });
  const XmlNode asked = XmlNode::parse(request.text);
  const COrders* order = asked.is("ORDERS_REQUEST_MODIFY") ? orderOf(asked) : nullptr;
  if (!order || isOver(order)) return order;
  const bool hasMoreTerms = !(asked.attr("TriggerPx") + asked.attr("OCOPx") + asked.attr("OCOTrigPx")).isEmpty();
  return !hasMoreTerms && !order->IsModifyPending && order->OrderQty == asked.attr("Qty").toDouble() &&
         order->Price == asked.attr("Price").toDouble();
}

void RequestWatch::onOrdersChanged() {
  for (Request& request : requests_)
    if (!request.told.isEmpty() && isSeenDone(request)) endDoubt(request);
}

// Corrects the message that no answer has come, if it is still open. The window that has sent the request tells the
// answer.
void RequestWatch::endDoubt(Request& request) {
  const QString told = std::exchange(request.told, {});
  if (told.isEmpty() || std::ranges::find(requests_, told, &Request::told) != requests_.end()) return;
  MessageDialog* box = MessageDialog::saying(told);
  if (!box) return;
  // Names the request, since a dialog above this one may be about another.
  const QString names = told.first(told.lastIndexOf(u'\n') + 1);
  const QString answered = textOf(Text::AnsweredMeanwhile);
  box->correct(names.isEmpty() ? WatchedRequests::withRequest(request.text, answered) : names + answered);
}

void RequestWatch::tell(const QString& sentence, bool isBesideWork) {
  if (theApp().m_bForcedOff || theApp().m_bClosing) return;
  told_ << sentence;
  if (isBesideWork) return CInformationDlg::TellAside(Text::Alert, sentence, look::Icon::Warning);
  CAlertDlg::ShowOnce(0, sentence);
}

void RequestWatch::tellRefusal(const CApiReplyData& reply, int reason) {
  if (theApp().m_bForcedOff || theApp().m_bClosing) return;
  const QString& request = *reply.requestText;
  const QString text = WatchedRequests::withRequest(request, reason ? textOf(reason) : refusalOf(reply));
  told_ << text;
  CInformationDlg::TellAside(failureText(request), text, look::Icon::Warning, topicOf(request));
}

void RequestWatch::tellMoneyIsDue(const CApiReplyData& reply) {
  const QString& why = textOf(Text::SettlementCurrencyShort);  // also the topic: one note for all such orders
  const QString text = WatchedRequests::withRequest(*reply.requestText, why);
  CInformationDlg::TellAside(Text::Alert, text, look::Icon::Warning, why);
}
