#include "orders/Orders.h"

#include "orders/book/COrderBookHKG.h"
#include "orders/book/OrderHotkeyActions.h"
#include "orders/entry/CFeeCalculatorView.h"
#include "orders/entry/COrderInputHKG.h"
#include "orders/entry/COrderInputLongHKG.h"
#include "orders/entry/COrderInputOCO.h"
#include "orders/entry/COrderInputQuickHKG.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/OrderHotkeys.h"

void registerOrders(CHalvexClientApp& app) {
  app.m_windows.provide<COrderInputHKG>(WindowKind::OrderInputHKG);
  app.m_windows.provide<COrderInputLongHKG>(WindowKind::OrderInputLongHKG);
  app.m_windows.provide<COrderInputQuickHKG>(WindowKind::OrderInputQuickHKG);
  app.m_windows.provide<COrderInputOCO>(WindowKind::OrderInputOCO);
  app.m_windows.provide<CFeeCalculatorView>(WindowKind::FeeCalculatorView);
  app.m_windows.provide<COrderBookHKG>(WindowKind::OrderBookHKG);
  app.mainFrame().orderHotkeys().setOrderBooks(std::make_unique<OrderHotkeyActions>());
}
