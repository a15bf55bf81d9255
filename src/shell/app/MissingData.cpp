#include "shell/app/MissingData.h"

#include "model/requests/Requests.h"
#include "model/routing/ReplyTable.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/frame/CMainFrame.h"

namespace {

constexpr struct {
  const char* request;
  int text;
} kNeededAnswers[] = {
    {"ORDERS_LISTBYACCOUNTID", Text::MissingOrders},
    {"ORDERS_FILL_LISTBYACCOUNTID", Text::MissingFills},
    {"CASHBALANCE_LISTSEARCH", Text::MissingCash},
    {"CASH_PORTFOLIO", Text::MissingCash},
    {"INSTRUMENTBALANCE_LISTSEARCH", Text::MissingHoldings},
    {"INSTRUMENTBALANCE_LISTBYACCOUNTID", Text::MissingHoldings},
    {"PUSH_REGISTER", Text::MissingUpdates},
};

}  // namespace

void MissingData::beginLoad() {
  isLoading_ = true;
  missing_.clear();
}

void MissingData::endLoad() {
  isLoading_ = false;
  tell();
}

void MissingData::note(const CApiReplyData& reply) {
  if (!isRefusal(reply)) return;
  const bool wasWhole = missing_.empty();
  for (const auto& needed : kNeededAnswers)
    if (reply.API == QLatin1String(needed.request)) missing_.insert(needed.text);
  if (wasWhole && !isLoading_) tell();
}

// The dialog comes by a message: this may run while a reply is handed out, or before the windows have opened.
void MissingData::tell() {
  app_.mainFrame().statusPanes().setDataMissing(!missing_.empty());
  if (!missing_.empty()) platform::post(targetId(), 1);
}

qintptr MissingData::onMessage(platform::Message&) {
  offerToAskAgain();
  return 0;
}

void MissingData::offerToAskAgain() {
  if (missing_.empty() || app_.m_bClosing || std::exchange(isOffering_, true)) return;
  QStringList lines;
  for (const int text : missing_) lines << QStringLiteral("• ") + textOf(text);
  CMessageDlg question;
  question.SetTitleAndText(Text::ProductName,
                           QString(textOf(Text::DataMissing)).replace(QLatin1String("%s"), lines.join(u'\n')));
  question.m_bWarningIcon = true;
  question.m_nCancelCaption = CMessageDlg::Later;
  const bool isWanted = question.DoModal();
  isOffering_ = false;
  if (!isWanted || isLoading_) return;
  if (!app_.isConnected()) return CAlertDlg::Show(Text::NotConnected);
  // All of it: without the reports, the lists that did come are old by now. The last request only marks the end.
  beginLoad();
  app_.m_mainStorage.RequestAccountData();
  SendRequest(BuildNewVersionRequest(GetAppClass()));
}

void MissingData::OnApiReply(const CApiReplyData&) { endLoad(); }
