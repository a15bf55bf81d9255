// 100,000 pushes for 10,000 orders: the time that each takes, from its text to the changed order.
#include "bench/SampleOrders.h"
#include "model/records/COrders.h"
#include "model/schema/RecordMap.h"
#include "model/schema/RecordRows.h"

int main() {
  constexpr int kOrders = 10000, kPushes = 100000;
  constexpr double kLimitInMicroseconds = 10;

  RecordMap<COrders, &COrders::OrderNo> orders;
  const auto rows = RecordRows<COrders>::read(XmlNode::parse(sampleOrders(kOrders)));
  for (const auto& row : rows->records) orders.fill(row);

  std::vector<QByteArray> pushes;
  for (int push = 0; push < kPushes; ++push)
    pushes.push_back(QStringLiteral("<ANSWER API=\"PUSH_ORD_FIL\" OrderNo=\"%1\" VersionNo=\"%2\" Price=\"12.350\" "
                                    "OrderQty=\"5000\" CumQty=\"%2\" LeaveQty=\"4000\" DayOrderQty=\"5000\" "
                                    "DayCumQty=\"1000\" Status=\"601\" ExecutedPrice=\"12.340\" TotalFees=\"28.54\" "
                                    "NetAmt=\"-12368.54\" LastFillDT=\"20261228101112\"/>")
                         .arg(sampleOrderNo(push * 7919LL % kOrders))
                         .arg(2 + push / kOrders)
                         .toUtf8());

  const Stopwatch watch;
  int taken = 0;
  for (const QByteArray& text : pushes) {
    const XmlNode push = XmlNode::parse(text);
    COrders* order = orders.find(push.attr("OrderNo"));
    const qint64 version = leadingInt64(push.attr("VersionNo"));
    if (!order || version <= order->VersionNo) continue;
    order->UpdateFromPush(push.attr("API"), push, version);
    ++taken;
  }
  const double each = watch.milliseconds() * 1000 / kPushes;
  if (taken != kPushes) return 1;
  return report("order-push-us", each, kLimitInMicroseconds, 1) ? 0 : 1;
}
