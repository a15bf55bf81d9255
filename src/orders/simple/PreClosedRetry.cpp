#include "orders/simple/PreClosedRetry.h"

#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrderSender.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CMessageDlg.h"

PreClosedRetry::PreClosedRetry(COrderTicketView& pad)
    : PadPart(pad), notice(pad.texts.caption(new QLabel(&pad), Text::WaitsForOpening)) {
  notice->setWordWrap(true);
  notice->hide();
}

void PreClosedRetry::setWaiting(bool waits) {
  if (waits == pad_.sender().isReserved()) return;
  pad_.sender().setReserved(waits);
  notice->setVisible(waits);
  pad_.fitFrame();
}

void PreClosedRetry::orderSent(const QString& request) {
  if (theApp().m_nOrderRetryDelay > 0) unanswered_ << request;
}

bool PreClosedRetry::takeOrderAnswer(const CApiReplyData& reply) {
  if (!reply.requestText || !unanswered_.removeOne(*reply.requestText)) return false;
  if (!preClosedReason(reply.element)) {
    end();
    return false;
  }
  refused_ << *reply.requestText;
  setWaiting(true);
  delay_.startOnce(std::chrono::milliseconds(theApp().m_nOrderRetryDelay),
                   [this] { pad_.later([this] { sendAgain(); }); });
  return true;
}

void PreClosedRetry::sendAgain() {
  if (isAsking_) return;
  for (const QString& request : std::exchange(refused_, {}))
    if (!pad_.isOpen() || !pad_.sender().sendRequest(request)) return end();
}

// Tells the user of refused orders only: OrderSender tells of those without an answer.
void PreClosedRetry::linkLost() {
  const bool waits = !refused_.isEmpty();
  end();
  if (waits) WatchedRequests::tellNothingWasSent();
}

bool PreClosedRetry::keepsPadOpen() {
  if (!pad_.sender().isReserved()) return false;
  isAsking_ = true;
  const bool goesOn = CMessageDlg::Ask(Text::ProductName, Text::KeepWaitingForOpening);
  isAsking_ = false;
  goesOn ? sendAgain() : end();
  return goesOn;
}

void PreClosedRetry::end() {
  unanswered_.clear();
  refused_.clear();
  delay_.stop();
  setWaiting(false);
}
