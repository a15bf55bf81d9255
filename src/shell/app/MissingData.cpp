#include "shell/app/MissingData.h"

#include <QAbstractItemView>

#include <algorithm>
#include <ranges>
#include <set>

#include "controls/grid/GridView.h"
#include "model/routing/ReplyTable.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LogonChain.h"
#include "shell/app/SessionStart.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/frame/CMainFrame.h"

namespace {

// The names that users know the data by. 0: nothing on the screen depends on it.
constexpr struct {
  const char* request;
  int text;
} kNeededAnswers[] = {
    {"ORDERS_LISTBYACCOUNTID", Text::MissingOrders},
    {"ORDERS_FILL_LISTBYACCOUNTID", Text::MissingFills},
    {"ORDERS_ALGO_LISTBYACCOUNTID", Text::MissingConditions},
    {"CASHBALANCE_LISTSEARCH", Text::MissingCash},
    {"CASH_PORTFOLIO", Text::MissingCash},
    {"INSTRUMENTBALANCE_LISTSEARCH", Text::MissingHoldings},
    {"INSTRUMENTBALANCE_LISTBYACCOUNTID", Text::MissingHoldings},
    {"ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID", Text::MissingAlerts},
    {"PUSH_REGISTER", Text::MissingUpdates},
    {"PUSH_UNREGISTER", 0},
    {"NEW_VERSION_GET_INFO", 0},
};

// The name of the data that a request is for. Requests without a row above are for details.
int textOfMissing(const QString& request) {
  for (const auto& needed : kNeededAnswers)
    if (request == QLatin1String(needed.request)) return needed.text;
  return Text::MissingDetails;
}

QStringList keyOf(const XmlNode& request) {
  return {request.name(), request.attr("AccountID"), request.attr("AccountType"), request.attr("RegisterType")};
}

bool asksForList(const XmlNode& request) {
  const QString name = request.name();
  return name.contains(u"LIST") && !name.endsWith(u"LISTSINGLE");
}

bool isUsable(const XmlNode& request, const XmlNode& answer) {
  if (request.is("CASH_PORTFOLIO")) return answer.is("ANSWER") && answer.attr("AccountID") == request.attr("AccountID");
  return answer.is(asksForList(request) ? "ANSWERS" : "ANSWER");
}

}  // namespace

void MissingData::note(const CApiReplyData& reply) {
  if (!reply.requestText) return;
  const XmlNode request = XmlNode::parse(*reply.requestText);
  if (isUsable(request, reply.element)) {
    const auto come = missing_.extract(keyOf(request));
    if (!come) return;
    areListsNew_ |= come.mapped().text == Text::MissingDetails;
    return tell();
  }
  // Ignores what windows report themselves, and refusals of a single record, which may not exist.
  const bool isOfModel = reply.requester.lock() == theModel().weak().lock();
  const int text = textOfMissing(request.name());
  const bool isToldByWindows = text == Text::MissingDetails || text == Text::MissingAlerts;
  if (isToldByWindows && !(isOfModel && asksForList(request))) return;
  add(*reply.requestText);
  tell();
}

// This push has all data of the account's portfolio, so that is no longer missing.
void MissingData::notePush(const CApiReplyData& push) {
  if (push.API != u"PUSH_CSH_ALL") return;
  const XmlNode& cash = push.element;
  if (missing_.erase({QStringLiteral("CASH_PORTFOLIO"), cash.attr("AccountID"), cash.attr("AccountType"), {}})) tell();
}

void MissingData::noteUnanswered(const QStringList& requests) {
  for (const QString& request : requests) add(request);
}

void MissingData::add(const QString& request) {
  const XmlNode element = XmlNode::parse(request);
  if (const int text = textOfMissing(element.name()))
    hasNews_ |= missing_.insert_or_assign(keyOf(element), Missing{text, request}).second;
}

// The dialog comes by a message: this may run while a reply is being delivered, or before the windows have opened.
void MissingData::tell() {
  if (theModel().isAwaiting()) return;
  app_.mainFrame().statusPanes().setDataMissing(!missing_.empty());
  repaintLists();
  if (hasNews_ || areListsNew_) platform::post(targetId(), 1);
}

// Repaints each list, since an update of the frame does not: an empty list explains why it is empty.
void MissingData::repaintLists() const {
  for (QAbstractItemView* list : app_.mainFrame().findChildren<QAbstractItemView*>()) {
    list->viewport()->update();
    // Painting a list calls this, too. A hidden list is not painted, but its totals need the signal `completed`.
    if (auto* grid = qobject_cast<GridView*>(list)) grid->whyIncomplete();
  }
}

qintptr MissingData::onMessage(platform::Message&) {
  // Renews all windows: their lists of order types and the like may have been empty until now.
  if (std::exchange(areListsNew_, false)) {
    readUserLevel(app_);
    app_.mainFrame().RefreshLanguage();
  }
  if (hasNews_) offerToAskAgain();
  return 0;
}

void MissingData::offerToAskAgain() {
  if (app_.m_bClosing || std::exchange(isOffering_, true)) return;
  bool isWanted = false;
  // Asks again if more data went missing while the question was open.
  do {
    hasNews_ = false;
    std::set<int> texts;
    for (const auto& [key, missing] : missing_) texts.insert(missing.text);
    if (texts.empty()) break;
    QStringList lines;
    for (const int text : texts) lines << QStringLiteral("• ") + textOf(text);
    CMessageDlg question;
    question.SetTitleAndText(Text::ProductName,
                             QString(textOf(Text::DataMissing)).replace(QLatin1String("%s"), lines.join(u'\n')));
    question.m_bWarningIcon = true;
    question.m_nCancelCaption = CMessageDlg::Later;
    isWanted = question.DoModal();
  } while (!isWanted && hasNews_);
  isOffering_ = false;
  if (isWanted) askAgain();
}

// Requests all data of the accounts: without pushes, the lists that did come are out of date.
void MissingData::askAgain() {
  if (theModel().isAwaiting()) return;
  if (!app_.isConnected()) return CAlertDlg::Show(Text::NotConnected);
  const auto missing = std::exchange(missing_, {});
  theModel().RequestAccountData();
  for (const auto& [key, list] : missing) {
    areListsNew_ |= list.text == Text::MissingDetails;
    if (list.text != Text::MissingUpdates) theModel().Ask(list.request);
  }
  repaintLists();
}

QString MissingData::awaited() const {
  QStringList names;
  for (const QString& request : theModel().awaitedRequests())
    if (const int text = textOfMissing(XmlNode::parse(request).name())) names << textOf(text);
  names.removeDuplicates();
  return names.join(u'\n');
}

QString MissingData::whyIncomplete(const char* request, const QString& accountId, const QString& accountType) const {
  const QStringList list{QLatin1String(request), accountId, accountType};
  const auto isKeyOfList = [&](const QStringList& key) { return key.first(list.size()) == list; };
  const auto asksForIt = [&](const QString& awaited) { return isKeyOfList(keyOf(XmlNode::parse(awaited))); };
  const CMainStorage& model = theModel();
  if (!model.AllLoaded || std::ranges::any_of(model.awaitedRequests(), asksForIt)) return textOf(Text::ListLoading);
  return std::ranges::any_of(missing_ | std::views::keys, isKeyOfList) ? textOf(Text::ListNotLoaded) : QString();
}

void explainWhileEmpty(GridView& list, const char* request, const QString& accountId, const QString& accountType,
                       std::function<QString()> whyNone) {
  const auto whyIncomplete = [=] {
    return theApp().logon().missingData().whyIncomplete(request, accountId, accountType);
  };
  list.explainGaps(whyIncomplete);
  list.explainEmptiness([=] {
    const QString missing = whyIncomplete();
    if (!missing.isEmpty()) return missing;
    return whyNone ? whyNone() : textOf(Text::NoRecords);
  });
}
