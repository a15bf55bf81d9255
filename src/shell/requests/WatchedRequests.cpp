#include "shell/requests/WatchedRequests.h"

#include "resources/Text.h"
#include "shell/app/AccountLogon.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/requests/RequestWatch.h"

QString WatchedRequests::accountLeftBehind(const QString& text) {
  const XmlNode request = XmlNode::parse(text);
  const QString id = request.attr("AccountID"), type = request.attr("AccountType");
  const auto isSameAccount = [&](const CEAccount& account) {  // both zones' accounts may have the same number
    return account.AccountID == id && (type.isEmpty() || account.AccountType == type);
  };
  const std::vector<CEAccount>& inUse = theApp().GetEAccountList();
  const bool isInUse = inUse.empty() || std::ranges::any_of(inUse, isSameAccount);
  return id.isEmpty() || isInUse ? QString() : textOf(Text::AccountId) + u' ' + id;
}

QString WatchedRequests::withRequest(const QString& request, const QString& sentence) {
  QStringList lines{accountLeftBehind(request), requestInWords(request), sentence};
  lines.removeAll(QString());
  return lines.join(u'\n');
}

bool WatchedRequests::send(const QStringList& requests) {
  if (theApp().accounts().isSwitching()) {
    // A note, since the switch closes this window and its dialogs.
    CInformationDlg::TellAside(Text::Alert, textOf(Text::AccountsInBetween), look::Icon::Warning);
    return false;
  }
  RequestWatch& watch = theApp().mainFrame().requestWatch();
  const auto sent = std::ranges::count_if(requests, [&](const QString& request) { return watch.send(*this, request); });
  if (sent == 0) {
    if (!requests.isEmpty()) tellNothingWasSent();
    return false;
  }
  doubt_ = Doubt::None;
  changed();
  return true;
}

void WatchedRequests::tellNothingWasSent() { CAlertDlg::Show(Text::NotConnected); }

// Tells what was carried out. Not for orders, which the order book shows.
void WatchedRequests::tellSuccess(const CApiReplyData& reply) {
  const int text = successText(reply);
  if (!text || theApp().m_bForcedOff || theApp().m_bClosing) return;
  CInformationDlg::TellAside(Text::ProductName, withRequest(*reply.requestText, textOf(text).trimmed()));
}

bool WatchedRequests::isAnsweredBy(const CApiReplyData& reply) const {
  return reply.requester.lock() == theApp().mainFrame().requestWatch().weak().lock();
}

bool WatchedRequests::isWaitingFor(const QString& request) const {
  return isWaiting() && theApp().mainFrame().requestWatch().isWaitingFor(request, *this);
}

bool WatchedRequests::wasJustAccepted(const QString& request) const {
  return theApp().mainFrame().requestWatch().wasJustAccepted(request, *this);
}

QString WatchedRequests::doubtAbout(const QString& payment) {
  return theApp().mainFrame().requestWatch().doubtAbout(payment);
}

QString WatchedRequests::doubt() const { return sentence(subject_, doubt_); }

QString WatchedRequests::sentence(RequestSubject subject, Doubt doubt) {
  if (doubt == Doubt::None) return {};
  if (subject == RequestSubject::Record) return textOf(Text::ChangeInDoubt);
  const auto about = [subject](int cash, int aiOrder, int order) {
    return textOf(subject == RequestSubject::Cash ? cash : subject == RequestSubject::AIOrder ? aiOrder : order);
  };
  if (doubt == Doubt::Overdue) return about(Text::CashOverdue, Text::AIOrderOverdue, Text::OrderOverdue);
  if (doubt == Doubt::Unclear) return about(Text::CashUnclear, Text::AIOrderUnclear, Text::OrderUnclear);
  const bool isChange = subject == RequestSubject::OrderChange;
  return about(Text::CashInDoubt, Text::AIOrderInDoubt, isChange ? Text::OrderChangeInDoubt : Text::OrderInDoubt);
}

void WatchedRequests::changed() const {
  if (onChange) onChange();
}

void WatchedRequests::hear(CApiReplyData reply) const {
  reply.callerTag = 0;  // the tag is RequestWatch's: the owner could take it for one of its own
  if (reply.requestText) reply.API = XmlNode::parse(*reply.requestText).name();  // not every server repeats it
  changed();
  owner_.receive(reply);
}
