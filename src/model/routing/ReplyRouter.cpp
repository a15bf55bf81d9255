#include "model/routing/ReplyRouter.h"

#include <QDebug>

#include "model/ModelHost.h"
#include "model/requests/Requests.h"
#include "model/routing/ReplyTable.h"
#include "model/storages/CMainStorage.h"
#include "platform/UsersTurn.h"
#include "resources/Text.h"

namespace {

// Catches exceptions, so that the next window still gets the message. Does nothing for a window that has closed.
void DeliverApiReply(const CApiReplyData& data, const std::weak_ptr<CApiProcessor*>& to) {
  const auto processor = to.lock();
  if (!processor) return;
  const platform::Turn turn(data.askedAt);
  try {
    (*processor)->receive(data);
  } catch (const std::exception& error) {
    qWarning() << "A window has failed over" << data.API << ":" << error.what();
  } catch (...) {
    qWarning() << "A window has failed over" << data.API;
  }
}

// Logs every refusal: windows show only those that concern them.
void log(const CApiReplyData& refusal) {
  const XmlNode row = refusal.element.firstChild("ROW");
  const XmlNode& error = row ? row : refusal.element;
  qWarning() << "The server has refused" << refusal.API << "with" << error.attr("ErrNo") << error.attr("ErrDesc");
}

}  // namespace

void ReplyRouter::OnApiReplyMessage(const CApiReplyData& reply) {
  if (isRefusal(reply)) log(reply);
  model_.RouteApiMessage(reply);
  tellChanges(reply);  // first: the requester may open a dialog, which delays all that follows
  DeliverApiReply(reply, reply.requester);
}

void ReplyRouter::OnApiPushMessage(const CApiReplyData& push) {
  model_.RouteApiMessage(push);
  tellChanges(push);
  if (handleHere(push)) return;
  std::erase_if(m_mapPushSubscribers, [](const auto& listener) { return listener.expired(); });
  // A copy: windows open and close while they handle the push.
  const auto listeners = m_mapPushSubscribers;
  for (const auto& listener : listeners) DeliverApiReply(push, listener);
}

void ReplyRouter::tellChanges(const CApiReplyData& filed) {
  const platform::Turn turn(filed.askedAt);
  model_.tellChanges();
}

void ReplyRouter::RegisterProcessor(const CApiProcessor& listener) {
  // Closed windows are also removed with each push, but there may be none for hours.
  std::erase_if(m_mapPushSubscribers, [](const auto& other) { return other.expired(); });
  const auto known = [&](const auto& other) { return other.lock() == listener.weak().lock(); };
  if (std::none_of(m_mapPushSubscribers.begin(), m_mapPushSubscribers.end(), known))
    m_mapPushSubscribers.push_back(listener.weak());
}

bool ReplyRouter::handleHere(const CApiReplyData& push) {
  if (push.API == u"PUSH_MON_KICKOUT") {
    ModelHost::current().ForceLogoff(Text::LoggedOnElsewhere);
  } else if (push.API == u"PUSH_MON_FORCELOGOFF") {
    ModelHost::current().ForceLogoff(Text::LoggedOffByServer);
  } else if (push.API == u"PUSH_DAYEND") {
    onDayEnd(push.element.attr("Zone"));
  } else if (push.API == u"PUSH_NEW_VER") {
    application_.SendRequest(BuildNewVersionRequest(GetAppClass()));
  } else if (push.API == u"PUSH_PL_STATUS_CHANGED") {
    for (const QString& accountId : model_.accounts.GetAccountIds())
      application_.SendRequest(BuildInstrumentBalanceByAccountRequest(accountId));
  } else {
    return false;
  }
  return true;
}

void ReplyRouter::onDayEnd(const QString& zone) {
  if (zone == ModelHost::current().GetZone()) return ModelHost::current().ForceLogoff(Text::SystemDateChanged);
  model_.balances.ClearZone(zone);
  model_.orders.ClearZone(zone);
  model_.ReloadZone(zone);
  model_.tellChanges();
}
