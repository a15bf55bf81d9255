#include "orders/detail/COrderDetailFrm.h"

#include "controls/tab/CTabWnd.h"
#include "orders/detail/COrderDetail1.h"
#include "orders/detail/HistoryPages.h"
#include "resources/Text.h"
#include "shell/windows/WindowKind.h"

namespace {

TabFrameSpec detailPages(Zone zone) {
  TabFrameSpec frame{.title = Text::OrderDetailTitle, .icon = look::Icon::Queued, .closesOnEscape = true};
  frame.pages = {tabOf<COrderDetail1>(Text::GeneralTab, zone), tabOf<COrderDetailP2>(Text::MovementTab, zone)};
  if (zone.isHongKong()) frame.pages.push_back(tabOf<COrderDetailP4>(Text::Movement2Tab));
  frame.pages.push_back(tabOf<COrderDetailP3>(Text::GoodTillTab, zone));
  return frame;
}

}  // namespace

COrderDetailFrm::COrderDetailFrm(platform::MdiArea& area, const WindowRow& row)
    : TabFrame(area, row, detailPages(*row.zone)) {}

void COrderDetailFrm::provide(WindowCatalogue& windows) {
  for (const WindowKind kind : {WindowKind::OrderDetailView, WindowKind::OrderDetailGlobalView})
    windows.provide(kind, {},
                    [](platform::MdiArea& area, const WindowRow& row) { return new COrderDetailFrm(area, row); });
}

void COrderDetailFrm::ShowOrder(const COrders& order, int) {
  CHalvexClientDoc document = GetActiveView()->GetDocument();
  if (document.order == &order) return;
  document.order = &order;
  for (CProcessorView* page : GetPages()) page->SetDocument(document);
  tabs().ActivateAllViews();
}
