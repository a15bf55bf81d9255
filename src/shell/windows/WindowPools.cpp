#include "shell/windows/WindowPools.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"

COrderWindowRegistry* WindowPools::orderWindows(Zone zone) { return zone.pick(&m_orderWindowsA, &m_orderWindowsB); }

CWindowPool* WindowPools::pool(const WindowRow& row) {
  switch (row.keeper) {
    case WindowRow::OrderBooks:
      return row.isInZone(Zone::Global) ? &m_orderBooksGlobal : &m_orderBooksHK;
    case WindowRow::AIOrderInputs: return &m_aiOrderInputs;
    case WindowRow::CashSummaries: return &m_cashSummaries.pool();
    case WindowRow::MiniQuotes: return &m_miniQuotes;
    case WindowRow::OddLots: return &m_oddLots;
    case WindowRow::GreyQuotes: return &m_corvanMartQuotes;
    case WindowRow::SSEQuotes: return &m_quotesSSE;
    default: return nullptr;
  }
}

void WindowPools::NoteActiveWindow(const CChildFrame& frame) {
  if (CWindowPool* family = pool(frame.row()))
    family->noteActive(frame);
  else if (frame.row().keeper == WindowRow::OrderPads)
    orderWindows(*frame.row().zone)->noteActive(frame);
}

void SelectTargetPad(OrderTarget& pad, OrderSide side, Zone zone) {
  theApp().orderWindows(zone)->SetTargetWindow(pad, side);
}
