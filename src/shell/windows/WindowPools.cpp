#include "shell/windows/WindowPools.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"

COrderWindowRegistry* WindowPools::orderWindows(QStringView zone) {
  if (zone == u"ZoneA") return &m_orderWindowsA;
  return zone == u"ZoneB" ? &m_orderWindowsB : nullptr;
}

CWindowPool* WindowPools::pool(const WindowRow& row) {
  switch (row.keeper) {
    case WindowRow::OrderBooks: return row.isInZone(u"ZoneB") ? &m_orderBooksGlobal : &m_orderBooksHK;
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
    orderWindows(QString::fromLatin1(frame.row().zone))->noteActive(frame);
}

void SelectTargetPad(OrderTarget& pad, OrderSide side, const QString& zone) {
  if (COrderWindowRegistry* pads = theApp().orderWindows(zone)) pads->SetTargetWindow(pad, side);
}
