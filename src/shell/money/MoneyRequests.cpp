#include "shell/money/MoneyRequests.h"

#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/money/MoneyWatch.h"

namespace {}

bool MoneyRequests::send(const QStringList& requests) {
  MoneyWatch& watch = theApp().mainFrame().moneyWatch();
  const auto sent = std::ranges::count_if(requests, [&](const QString& request) { return watch.send(*this, request); });
  if (sent == 0) {
    if (!requests.isEmpty()) tellNothingWasSent();
    return false;
  }
  doubt_ = Doubt::None;
  changed();
  return true;
}

void MoneyRequests::tellNothingWasSent() { CAlertDlg::Show(Text::NotConnected); }

bool MoneyRequests::isAnsweredBy(const CApiReplyData& reply) const {
  return reply.requester.lock() == theApp().mainFrame().moneyWatch().weak().lock();
}

QString MoneyRequests::doubt() const { return doubt_ == Doubt::None ? QString() : sentence(subject_, doubt_); }

QString MoneyRequests::sentence(MoneySubject subject, Doubt doubt) {
  const bool isLost = doubt == Doubt::LinkLost;
  if (subject == MoneySubject::Cash) return textOf(isLost ? Text::CashInDoubt : Text::CashOverdue);
  if (!isLost) return textOf(Text::OrderOverdue);
  return textOf(subject == MoneySubject::OrderChange ? Text::OrderChangeInDoubt : Text::OrderInDoubt);
}

void MoneyRequests::changed() const {
  if (onChange) onChange();
}

void MoneyRequests::hear(CApiReplyData reply) const {
  reply.callerTag = 0;  // it was the watch's, and must not be mistaken for one of the owner's
  changed();
  owner_.receive(reply);
}
