#include "quotes/alerts/SpokenAlerts.h"

#include "quotes/alerts/PriceAlert.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/SpokenTip.h"

using namespace std::chrono_literals;

SpokenAlerts::SpokenAlerts() { theApp().RegisterProcessor(*this); }

void SpokenAlerts::OnApiPush(const CApiReplyData& push) {
  if (push.API != u"PUSH_TRIGGER_PX_TRIGGERED") return;
  const auto key = PriceAlert::CreateFromXml(push.element);
  const PriceAlert* alert = theModel().accounts.GetTriggerPrice(key.AccountID, key.Exchange, key.Symbol, key.SeqNo);
  if (!alert) return;
  const Zone zone = isAlertMarket(Zone::Global, alert->Exchange) ? Zone::Global : Zone::HongKong;
  news_ << textOf(Text::PriceAlertTitle) + u' ' + textOf(Text::AlertTriggered) + u' ' + alert->Symbol
        << summaryText(*alert, zone);
  if (pause_.isActive()) return;
  pause_.startOnce(1s, [this] { speak(std::exchange(news_, {}).join(u", "), theApp().mainFrame()); });
}
