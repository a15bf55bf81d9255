#include "shell/windows/WindowPools.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"

COrderWindowRegistry* WindowPools::orderWindows(QStringView zone) {
  if (zone == u"ZoneA") return &m_orderWindowsA;
  return zone == u"ZoneB" ? &m_orderWindowsB : nullptr;
}

void WindowPools::NoteActiveWindow(const CChildFrame& frame) {
  const WindowRow& row = frame.row();
  const bool isGlobal = row.isInZone(u"ZoneB");
  switch (row.keeper) {
    case WindowRow::OrderPads: return (isGlobal ? m_orderWindowsB : m_orderWindowsA).noteActive(frame);
    case WindowRow::OrderBooks: return (isGlobal ? m_orderBooksGlobal : m_orderBooksHK).noteActive(frame);
    case WindowRow::AIOrderInputs: return m_aiOrderInputs.noteActive(frame);
    case WindowRow::CashSummaries: return m_cashSummaries.pool().noteActive(frame);
    default: return;
  }
}

void SelectTargetPad(OrderTarget& pad, OrderSide side, const QString& zone) {
  if (COrderWindowRegistry* pads = theApp().orderWindows(zone)) pads->SetTargetWindow(pad, side);
}
