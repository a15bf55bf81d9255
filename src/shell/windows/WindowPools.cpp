#include "shell/windows/WindowPools.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"

WindowKeeper* WindowPools::keeper(const WindowRow& row) {
  switch (row.keeper) {
    case WindowRow::Single: return nullptr;
    case WindowRow::OrderPads: return row.zone->pick(m_orderPadsA, m_orderPadsB);
    case WindowRow::OrderBooks: return row.zone->pick(&m_orderBooksHK, &m_orderBooksGlobal);
    case WindowRow::AIOrderInputs: return &m_aiOrderInputs;
    case WindowRow::CashSummaries: return &m_cashSummaries;
    case WindowRow::MiniQuotes: return &m_miniQuotes;
    case WindowRow::OddLots: return &m_oddLots;
    case WindowRow::GreyQuotes: return &m_corvanMartQuotes;
    case WindowRow::SSEQuotes: return &m_quotesSSE;
  }
  return nullptr;
}

void WindowPools::NoteActiveWindow(const CChildFrame& frame) {
  if (WindowKeeper* family = keeper(frame.row())) family->noteActive(frame);
}

void WindowPools::restoreTargets() {
  for (WindowKeeper* family : std::initializer_list<WindowKeeper*>{m_orderPadsA, m_orderPadsB, &m_aiOrderInputs})
    if (family) family->restoreTargets();
}
