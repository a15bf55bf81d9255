#include "orders/detail/HistoryPages.h"

#include "orders/detail/DetailRequests.h"
#include "orders/detail/HistoryColumns.h"
#include "resources/Text.h"

namespace {

std::vector<const COrdersFill*> fillsOfOrder(const COrders& order) { return order.GetFills(); }

std::vector<const COrdersAlgo*> conditionsOfOrder(const COrders& order) {
  const auto conditions = order.Algos.records();
  return {conditions.begin(), conditions.end()};
}

}  // namespace

COrderDetailP2::COrderDetailP2(Zone zone) : ListsPage(zone) {
  addQuestion(BuildOrdersModifyListByOrders, "PUSH_ORD_MOD");
  addAnswered(Text::ModifyDetailTab, zone.pick(3, 4), modificationColumns, BuildOrdersModifyListByOrders);
  addStored(Text::ExecutionDetailTab, zone.pick(4, 6), fillColumns, fillsOfOrder);
  if (zone.isHongKong()) addStored(Text::AlgoDetail, 3, algoColumns, conditionsOfOrder);
}

COrderDetailP3::COrderDetailP3(Zone zone) : ListsPage(zone) {
  addQuestion(BuildOrdersGTFillListByOrders, "PUSH_ORD_FIL");
  addQuestion(BuildOrdersGTModifyListByOrders, "PUSH_ORD_MOD_APP");
  addAnswered(Text::GoodTillModifyHistoryTab, 1, goodTillChangeColumns, BuildOrdersGTModifyListByOrders);
  addAnswered(Text::GoodTillExecutionHistoryTab, 1, goodTillFillColumns, BuildOrdersGTFillListByOrders);
}

COrderDetailP4::COrderDetailP4() : ListsPage(Zone::HongKong) {
  addQuestion(BuildOrdersHitPriceListByOrders, "PUSH_ORD_");
  addQuestion(BuildOrdersAutoAlgoModifyHist, "PUSH_ORD_MOD_AUTO_ALGO");
  addAnswered(Text::ModifyParametersTab, 1, autoAlgoChangeColumns, BuildOrdersAutoAlgoModifyHist);
  addAnswered(Text::TriggerConditionTab, 1, hitColumns, BuildOrdersHitPriceListByOrders);
}
