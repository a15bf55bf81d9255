// The windows that ask the server a question, with its answer in them, and the second page of the cash summary.
#include <QLineEdit>

#include "gallery/Pictures.h"
#include "gallery/Scenes.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CProcessorView.h"
#include "shell/windows/WindowKind.h"
#include "support/ListControls.h"
#include "support/Wait.h"

namespace {

void pressIn(const ListControls& window, int textId) { window.button(textOf(textId)).click(); }

void pressRefresh(const ListControls& window) {
  pressIn(window, Text::RefreshButton);
  if (!waitFor([&] { return window.rowCount() > 0; })) qFatal("No rows have come");
}

auto refreshFor(const char* symbol) {
  return [symbol](const ListControls& window) {
    window.field<QLineEdit>(textOf(Text::Symbol)).setText(QLatin1String(symbol));
    pressRefresh(window);
  };
}

// Small and large, once the user has done this in it.
Scene listScene(const Stage& stage, const char* name, WindowKind kind, std::function<void(const ListControls&)> use) {
  return {name, [=, &pictures = stage.pictures] {
            CChildFrame& frame = *theApp().m_windows.open(kind);
            CProcessorView& view = *frame.GetActiveView();
            use(ListControls(view));
            for (const int zoom : {0, 2}) {
              view.SetZoomType(zoom);
              view.ApplyZoom();
              frame.fitContent();
              QCoreApplication::processEvents();
              pictures.take(frame, QLatin1String(name), zoom);
            }
            frame.closeFrame();
          }};
}

}  // namespace

std::vector<Scene> accountScenes(const Stage& stage) {
  using K = WindowKind;
  const auto turnPage = [](const ListControls& window) { pressIn(window, Text::DetailButton); };
  const auto insertOffset = [](const ListControls& window) {
    refreshFor("941")(window);
    pressIn(window, Text::InsertOffsetButton);
  };
  return {listScene(stage, "cash-summary-currencies", K::CashSummaryView, turnPage),
          listScene(stage, "history-orders", K::OrdersHistoryView, pressRefresh),
          listScene(stage, "history-orders-global", K::OrdersHistoryGlobalView, pressRefresh),
          listScene(stage, "history-transactions", K::TxnHistoryView, pressRefresh),
          listScene(stage, "history-transactions-global", K::TxnHistoryGlobalView, pressRefresh),
          listScene(stage, "profit-enquiry", K::PLEnquiryView, pressRefresh),
          listScene(stage, "profit-enquiry-global", K::PLEnquiryViewGlobal, pressRefresh),
          listScene(stage, "profit-detail", K::PLDetailView, refreshFor("700")),
          listScene(stage, "profit-detail-global", K::PLDetailViewGlobal, refreshFor("OAKT")),
          listScene(stage, "profit-offset", K::PLDetailView, insertOffset)};
}
