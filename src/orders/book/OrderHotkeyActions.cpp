#include "orders/book/OrderHotkeyActions.h"

#include "orders/book/OrderBookCore.h"
#include "orders/change/Dialogs.h"
#include "platform/windows/FrameUse.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"

void OrderHotkeyActions::change(Change change, COrders& order) {
  const auto what = change == Price      ? OrderChange::Price
                    : change == Quantity ? OrderChange::Quantity
                                         : OrderChange::Cancel;
  changeOrder(order, {.what = what});
}

void OrderHotkeyActions::invokeShortCutKey(const QString& word) {
  const CChildFrame* frame = orderBooksOf(theApp().GetZone()).GetActiveWindow();
  auto* book = frame ? dynamic_cast<OrderBookCore*>(frame->GetActiveView()) : nullptr;
  if (!book) return;
  const platform::FrameUse use(frame);
  book->InvokeShortCutKey(word);
}
