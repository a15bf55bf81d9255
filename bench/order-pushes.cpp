// 100,000 pushes for 10,000 orders: the time that a thousand take, from their texts to the changed orders.
#include "bench/Report.h"
#include "bench/SampleModel.h"
#include "bench/SampleOrders.h"

int main() {
  constexpr int kOrders = 10000, kPushes = 100000;

  SampleModel sample;
  sample.file(SampleModel::read("ORDERS_LISTBYACCOUNTID", sampleOrders(kOrders)));

  std::vector<QByteArray> pushes;
  for (int push = 0; push < kPushes; ++push)
    pushes.push_back(QStringLiteral("<ANSWER API=\"PUSH_ORD_FIL\" OrderNo=\"%1\" VersionNo=\"%2\" Price=\"12.350\" "
                                    "OrderQty=\"5000\" CumQty=\"%2\" LeaveQty=\"4000\" DayOrderQty=\"5000\" "
                                    "DayCumQty=\"1000\" Status=\"601\" ExecutedPrice=\"12.340\" TotalFees=\"28.54\" "
                                    "NetAmt=\"-12368.54\" LastFillDT=\"20261228101112\"/>")
                         .arg(sampleOrderNo(push * 7919LL % kOrders))
                         .arg(2 + push / kOrders)
                         .toUtf8());

  const WorkWatch watch;
  for (const QByteArray& text : pushes) sample.router.OnApiPushMessage(SampleModel::read("PUSH_ORD_FIL", text));
  const double thousand = watch.milliseconds() * 1000 / kPushes;
  for (const COrders* order : sample.model.orders.GetZoneOrders("ZoneA"))
    if (order->VersionNo != 1 + kPushes / kOrders) return 1;
  return reportTime("thousand-order-pushes-ms", thousand, 20) ? 0 : 1;
}
