#include "orders/ai/AIOrderTexts.h"

#include "model/ModelHost.h"
#include "model/records/AIOrderRecord.h"
#include "resources/Text.h"

InstrumentKey triggerOf(const AIOrderRecord& order) { return {order.Symbol, order.Exchange}; }
InstrumentKey actionOf(const AIOrderRecord& order) { return {order.ActionSymbol, order.ActionExchange}; }

QString aiSideText(const AIOrderRecord& order) { return textOf(order.ActionSide == u"B" ? Text::Buy : Text::Sell); }

QString aiStatusText(const AIOrderRecord& order) {
  static const QHash<QString, int> kTexts = {{"0", Text::AIOrderWaiting},
                                             {"1", Text::AIOrderRunning},
                                             {"2", Text::AIOrderStopped},
                                             {"3", Text::AIOrderCompleted},
                                             {"4", Text::AIOrderCancelled}};
  return kTexts.contains(order.Status) ? textOf(kTexts[order.Status]) : order.Status;
}

QString aiCauseText(const AIOrderRecord& order) {
  static const QHash<QString, int> kTexts = {{"0", Text::Queued},   {"1", Text::Filled},
                                             {"2", Text::Ratio},    {"3", Text::AIOrderQty},
                                             {"4", Text::BrokerId}, {"999", Text::ForceTrigger}};
  return kTexts.contains(order.ActionedBy) ? textOf(kTexts[order.ActionedBy]) : QString();
}
