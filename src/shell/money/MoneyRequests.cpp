#include "shell/money/MoneyRequests.h"

#include "resources/Text.h"
#include "shell/app/AccountLogon.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/MessageText.h"
#include "shell/frame/CMainFrame.h"
#include "shell/money/MoneyAnswer.h"
#include "shell/money/MoneyWatch.h"

namespace {

// The user may have gone over to another account since.
QString accountLeftBehind(const XmlNode& request) {
  const QString id = request.attr("AccountID");
  const auto isIt = [&id](const CEAccount& account) { return account.AccountID == id; };
  const bool isInUse = std::ranges::any_of(theApp().GetEAccountList(), isIt);
  return id.isEmpty() || isInUse ? QString() : textOf(Text::AccountId) + u' ' + id;
}

// For those who no longer see what they have asked for.
QString sayWithRequest(const QString& request, const QString& sentence) {
  QStringList lines{accountLeftBehind(XmlNode::parse(request)), moneyRequestText(request), sentence};
  lines.removeAll(QString());
  return lines.join(u'\n');
}

}  // namespace

bool MoneyRequests::send(const QStringList& requests) {
  if (theApp().accounts().isSwitching()) {
    CAlertDlg::Show(Text::AccountsInBetween);
    return false;
  }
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

void MoneyRequests::tellRefusal(const CApiReplyData& reply) {
  if (theApp().m_bForcedOff || theApp().m_bClosing) return;
  const QString text = sayWithRequest(*reply.requestText, refusalReason(reply.element));
  const int failure = moneyFailureText(*reply.requestText);
  if (text.isEmpty()) return CAlertDlg::Show(failure);
  CAlertDlg alert;
  alert.m_nHeadingId = failure;
  alert.SetPlainText(text);
  alert.DoModal();
}

// Orders say so themselves, in the book.
void MoneyRequests::tellSuccess(const CApiReplyData& reply) {
  const int text = moneySuccessText(reply);
  if (!text || theApp().m_bForcedOff || theApp().m_bClosing) return;
  CInformationDlg::TellAside(Text::ProductName, sayWithRequest(*reply.requestText, textOf(text).trimmed()));
}

bool MoneyRequests::isAnsweredBy(const CApiReplyData& reply) const {
  return reply.requester.lock() == theApp().mainFrame().moneyWatch().weak().lock();
}

bool MoneyRequests::isWaitingFor(const QString& request) const {
  return isWaiting() && theApp().mainFrame().moneyWatch().isWaitingFor(request, *this);
}

QString MoneyRequests::doubt() const { return sentence(subject_, doubt_); }

QString MoneyRequests::sentence(MoneySubject subject, Doubt doubt) {
  if (doubt == Doubt::None) return {};
  if (subject == MoneySubject::Record) return textOf(Text::ChangeInDoubt);
  const bool isCash = subject == MoneySubject::Cash;
  switch (doubt) {
    case Doubt::None:
    case Doubt::Overdue:
      return textOf(isCash ? Text::CashOverdue : Text::OrderOverdue);
    case Doubt::Unclear:
      return textOf(isCash ? Text::CashUnclear : Text::OrderUnclear);
    case Doubt::LinkLost:
      break;
  }
  if (isCash) return textOf(Text::CashInDoubt);
  return textOf(subject == MoneySubject::OrderChange ? Text::OrderChangeInDoubt : Text::OrderInDoubt);
}

void MoneyRequests::changed() const {
  if (onChange) onChange();
}

void MoneyRequests::hear(CApiReplyData reply) const {
  reply.callerTag = 0;  // it was the watch's, and must not be mistaken for one of the owner's
  if (reply.requestText) reply.API = XmlNode::parse(*reply.requestText).name();  // not every server repeats it
  changed();
  owner_.receive(reply);
}
