#include "shell/frame/FrameReplies.h"

#include "core/AppMessages.h"
#include "model/options/CurrentOptions.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"

namespace {

void showUnviewed(int message) { platform::post(theApp().targetId(), message); }

bool hasRows(const CApiReplyData& reply) { return reply.element.is("ANSWERS") && reply.element.firstChild(); }

}  // namespace

// The storages have the notices already; here they are only shown.
void onFrameReply(const CApiReplyData& reply) {
  const QString& name = reply.API;
  if (name == u"NOTICEDETAIL_LISTBYUNVIEWED") {
    if (hasRows(reply)) showUnviewed(WM_APP_SHOW_NOTICES);
  } else if (name == u"ADVERTISEMENTDETAIL_LISTBYUNVIEWED") {
    if (hasRows(reply) && !currentOptions().noAdsPop) showUnviewed(WM_APP_SHOW_ADS);
  } else if (name.startsWith(u"ORDERS_HELD_TO_NEW") && reply.element.attr("SettleNeg") == u"Y") {
    theApp().mainFrame().requestWatch().tellMoneyIsDue(reply);  // for an order that a hotkey has released
  }
}
