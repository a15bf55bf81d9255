#include "practice/alerts/PriceAlerts.h"

#include <algorithm>

#include "practice/PracticeMarket.h"

using namespace Qt::StringLiterals;

namespace {

constexpr auto kWaiting = "0"_L1;
constexpr auto kTriggered = "1"_L1;
constexpr auto kAcknowledged = "2"_L1;

bool isReached(const Fields& alert, const Instrument& instrument) {
  const double last = toDouble(instrument.quote.last);
  if (alert["Type"] == "0"_L1) {
    const double price = alert["Price"].toString().remove(u',').toDouble();
    return alert["TriggerCondition"] == "1"_L1 ? last <= price : last >= price;
  }
  const double wanted = alert["Percentage"].toString().toDouble();
  const double change = (last / toDouble(instrument.close) - 1) * 100;
  return wanted < 0 ? change <= wanted : change >= wanted;
}

}  // namespace

const Fields& PriceAlerts::add(Fields alert) {
  int last = 0;
  for (const Fields& other : alerts_) last = std::max(last, other["SeqNo"].toString().toInt());
  const auto flag = [&](const char* name) { return alert[QLatin1StringView(name)] == "Y"_L1 ? u"Y"_s : u"N"_s; };
  alert["SeqNo"] = QString::number(last + 1);
  alert["Status"] = kWaiting;
  alert["StatusFlag"] = flag("NotifyByEmail") + flag("NotifyByGoogleGCM");
  alerts_.push_back(std::move(alert));
  market_.changed();
  return alerts_.back();
}

std::deque<Fields>::iterator PriceAlerts::find(const Fields& alert) {
  return std::find_if(alerts_.begin(), alerts_.end(), [&](const Fields& one) {
    return one["AccountID"] == alert["AccountID"] && one["Exchange"] == alert["Exchange"] &&
           one["Symbol"] == alert["Symbol"] && one["SeqNo"] == alert["SeqNo"];
  });
}

bool PriceAlerts::remove(Fields& alert) {
  const auto at = find(alert);
  if (at == alerts_.end()) return false;
  alert = *at;
  alerts_.erase(at);
  market_.changed();
  return true;
}

bool PriceAlerts::acknowledge(Fields& alert) {
  const auto at = find(alert);
  if (at == alerts_.end()) return false;
  (*at)["Status"] = kAcknowledged;
  (*at)["AcknowledgedDateTime"] = market_.calendar.nowText();
  alert = *at;
  tell("PUSH_TRIGGER_PX_ACK", *at);
  return true;
}

void PriceAlerts::tell(const char* name, const Fields& alert) {
  XmlElement push = TradingServer::push(name);
  market_.trading.pushToAccount(alert["AccountID"].toString(), describe(push, alert));
  market_.changed();
}

void PriceAlerts::onTrade(const Instrument& instrument) {
  const QString today = Calendar::text(market_.tradeDateOf(instrument.exchange));
  for (Fields& alert : alerts_) {
    if (alert["Status"] != kWaiting || alert["Symbol"] != instrument.symbol ||
        alert["Exchange"] != instrument.exchange || alert["EffectiveDateTo"].toString().left(8) < today ||
        !isReached(alert, instrument)) {
      continue;
    }
    alert["Status"] = kTriggered;
    alert["TriggeredDateTime"] = market_.calendar.nowText();
    tell("PUSH_TRIGGER_PX_TRIGGERED", alert);
  }
}

QJsonArray PriceAlerts::save() const {
  QJsonArray saved;
  for (const Fields& alert : alerts_) saved.append(alert);
  return saved;
}

void PriceAlerts::load(const QJsonArray& saved) {
  for (const QJsonValue& alert : saved) alerts_.push_back(alert.toObject());
}
