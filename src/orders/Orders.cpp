#include "orders/Orders.h"

#include "orders/ai/AIOrders.h"
#include "orders/book/COrderBookAlert.h"
#include "orders/book/COrderBookGlobalView.h"
#include "orders/book/COrderBookHKG.h"
#include "orders/book/OrderHotkeys.h"
#include "orders/book/SpokenStatuses.h"
#include "orders/change/OrderActionRequests.h"
#include "orders/compact/CompactPads.h"
#include "orders/confirm/CFeeCalculatorView.h"
#include "orders/counter/PadCounters.h"
#include "orders/detail/COrderDetailFrm.h"
#include "orders/entry/COrderInputHKG.h"
#include "orders/entry/COrderInputLongHKG.h"
#include "orders/entry/COrderInputOCO.h"
#include "orders/entry/COrderInputQuickHKG.h"
#include "orders/global/COrderFractionalShareInputGlobal.h"
#include "orders/global/COrderInputOCOGlobal.h"
#include "orders/global/COrderSimpleAutoGlobal.h"
#include "orders/global/SharePads.h"
#include "orders/grey/GreyPads.h"
#include "orders/options/COrderInputOptions.h"
#include "orders/options/COrderSimpleInputOptions.h"
#include "orders/pad/OrdersInDoubt.h"
#include "orders/simple/SimplePads.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/windows/WindowKind.h"

void registerOrders(CHalvexClientApp& app) {
  app.m_windows.provide<COrderInputHKG>(WindowKind::OrderInputHKG);
  app.m_windows.provide<COrderInputLongHKG>(WindowKind::OrderInputLongHKG);
  app.m_windows.provide<COrderInputQuickHKG>(WindowKind::OrderInputQuickHKG);
  app.m_windows.provide<COrderInputOCO>(WindowKind::OrderInputOCO);
  app.m_windows.provide<COrderInputS1>(WindowKind::OrderInputS1);
  app.m_windows.provide<COrderInputS2>(WindowKind::OrderInputS2);
  app.m_windows.provide<COrderInputS3>(WindowKind::OrderInputS3);
  app.m_windows.provide<COrderInputS4>(WindowKind::OrderInputS4);
  app.m_windows.provide<COrderInputS5>(WindowKind::OrderInputS5);
  app.m_windows.provide<COrderInputS6>(WindowKind::OrderInputS6);
  app.m_windows.provide<COrderSimpleInputHKG>(WindowKind::OrderSimpleInputHKGBuy);
  app.m_windows.provide<COrderSimpleInputHKG>(WindowKind::OrderSimpleInputHKGSell);
  app.m_windows.provide<COrderSimpleAutoHKG>(WindowKind::OrderSimpleAutoHKGBuy);
  app.m_windows.provide<COrderSimpleAutoHKG>(WindowKind::OrderSimpleAutoHKGSell);
  app.m_windows.provide<COrderInputGrey>(WindowKind::OrderInputGreyBuy);
  app.m_windows.provide<COrderInputGrey>(WindowKind::OrderInputGreySell);
  app.m_windows.provide<COrderInputGreyS1>(WindowKind::OrderInputGreyS1);
  app.m_windows.provide<COrderSimpleInputGlobal>(WindowKind::OrderSimpleInputGlobalBuy);
  app.m_windows.provide<COrderSimpleInputGlobal>(WindowKind::OrderSimpleInputGlobalSell);
  app.m_windows.provide<COrderInputGlobal>(WindowKind::OrderInputGlobal);
  app.m_windows.provide<COrderInputGlobalS1>(WindowKind::OrderInputGlobalS1);
  app.m_windows.provide<COrderSimpleAutoGlobal>(WindowKind::OrderSimpleAutoGlobalBuy);
  app.m_windows.provide<COrderSimpleAutoGlobal>(WindowKind::OrderSimpleAutoGlobalSell);
  app.m_windows.provide<COrderInputOCOGlobal>(WindowKind::OrderInputOCOGlobal);
  app.m_windows.provide(WindowKind::OrderFractionalShareInputGlobalBuy,
                        [] { return new COrderFractionalShareInputGlobal(BuySide); });
  app.m_windows.provide(WindowKind::OrderFractionalShareInputGlobalSell,
                        [] { return new COrderFractionalShareInputGlobal(SellSide); });
  app.m_windows.provide<COrderInputOptions>(WindowKind::OrderInputOptions);
  app.m_windows.provide<COrderSimpleInputOptions>(WindowKind::OrderSimpleInputOptionsBuy);
  app.m_windows.provide<COrderSimpleInputOptions>(WindowKind::OrderSimpleInputOptionsSell);
  app.m_windows.provide<CFeeCalculatorView>(WindowKind::FeeCalculatorView);
  app.m_windows.provide<CFeeCalculatorGlobalView>(WindowKind::FeeCalculatorGlobalView);
  app.m_windows.provide<COrderBookHKG>(WindowKind::OrderBookHKG);
  app.m_windows.provide<COrderBookAlert>(WindowKind::OrderBookAlert);
  app.m_windows.provide<COrderBookGlobalView>(WindowKind::OrderBookGlobalView);
  app.m_features.keep<PadCounters>();
  app.m_features.keep<OrderActionRequests>();
  app.m_features.keep<OrderHotkeys>(app);
  app.m_features.keep<NewRefusals>();
  app.m_features.keep<SpokenStatuses>();
  app.m_features.keep<OrdersInDoubt>();
  COrderDetailFrm::provide(app.m_windows);
  registerAIOrders(app);
}
