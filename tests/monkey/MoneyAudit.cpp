#include "monkey/MoneyAudit.h"

#include <QCoreApplication>

#include "core/XmlNode.h"
#include "model/requests/PadRequests.h"
#include "model/requests/Requests.h"

namespace {

constexpr int kMostRights = 3, kRoundTrips = 4;

bool isAutomatic(const XmlNode& request) { return request.attr("AIRefNo").toInt() > 0; }

}  // namespace

MoneyAudit::MoneyAudit(QMap<QString, int>& requestsByName) : link_(*gate()), requestsByName_(requestsByName) {
  setGate(this);
}

MoneyAudit::~MoneyAudit() { setGate(&link_); }

bool MoneyAudit::movesMoney(const QString& name) {
  static const QStringList beginnings = {"ORDERS_CREATE",      "ORDERS_REQUEST_",          "ORDERS_HELD_TO_NEW",
                                         "ORDERS_MODIFY_AUTO", "ORDERS_ALGO_INSERT",       "ORDERS_ALGO_CANCEL",
                                         "CASHVOUCHER_INSERT", "CASHVOUCHER_UPDATESTATUS", "CTRF_REQUEST_TRANSFER",
                                         "AIORDERS_INSERT"};
  return std::ranges::any_of(beginnings, [&](const QString& beginning) { return name.startsWith(beginning); });
}

void MoneyAudit::noteInput(bool isPress) {
  witness_.look(isPress);
  rights_ = isConnected() ? std::min(rights_ + 1, kMostRights) : 0;
  roundTripsLeft_ = 0;
}

void MoneyAudit::beginRest() {
  roundTripsLeft_ = kRoundTrips;
  OnApiReply({});
}

void MoneyAudit::OnApiReply(const CApiReplyData&) {
  if (roundTripsLeft_ == 0) return;
  if (--roundTripsLeft_ == 0 || !SendRequest(BuildNewVersionRequest(GetAppClass()))) rights_ = 0;
}

void MoneyAudit::postRequest(const QString& request, CApiProcessor* requester, qintptr callerTag,
                             bool firstElementOnly) {
  const QString name = request.section(u' ', 0, 0).mid(1);
  ++requestsByName_[name];
  if (const auto priceKey = ReadMarketPriceRequest(request); priceKey && priceKey->IsSend) witness_.rememberPriceKey();
  const XmlNode order = movesMoney(name) ? XmlNode::parse(request) : XmlNode();
  if (order && !isAutomatic(order)) {
    if (const QString wrong = witness_.objectionTo(order); !wrong.isEmpty())
      qFatal("The user did not mean %s: %s", qUtf8Printable(request), qUtf8Printable(wrong));
  }
  if (order && !isAutomatic(order) && !*isUsingOne_) {
    if (rights_-- == 0) qFatal("No click or key has asked for %s", qUtf8Printable(request));
    *isUsingOne_ = true;
    QMetaObject::invokeMethod(
        qApp, [flag = isUsingOne_] { *flag = false; }, Qt::QueuedConnection);
  }
  link_.postRequest(request, requester, callerTag, firstElementOnly);
}
