#include "orders/ai/AIOrders.h"

#include "orders/ai/AIOrderActions.h"
#include "orders/ai/CAIOrdersController.h"
#include "orders/ai/CAIOrdersDetailView.h"
#include "orders/ai/CAIOrdersInput.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/windows/WindowKind.h"

void registerAIOrders(CHalvexClientApp& app) {
  app.m_windows.provide<CAIOrdersInput>(WindowKind::AIOrdersInput);
  app.m_windows.provide<CAIOrdersController>(WindowKind::AIOrdersController);
  app.m_windows.provide<CAIOrdersDetailView>(WindowKind::AIOrdersDetailView);
  app.m_features.keep<AIOrderActions>();
}
