// All windows of which several may be open, by family. Part of the application object.
#pragma once

#include "shell/windows/CWindowPool.h"

struct WindowRow;

struct WindowPools {
  CWindowPool m_orderBooksHK;
  CWindowPool m_orderBooksGlobal;
  CWindowPool m_aiOrderInputs;
  CMultiProcessViewController m_cashSummaries;
  CWindowPool m_miniQuotes, m_oddLots, m_corvanMartQuotes, m_quotesSSE;
  // The order pads of Hong Kong and the global zone, set by the feature that keeps them. Null in tests without it.
  WindowKeeper *m_orderPadsA = nullptr, *m_orderPadsB = nullptr;

  // The family that keeps the windows of this kind. Null where there is only one window.
  WindowKeeper* keeper(const WindowRow& row);

  // Called when the user activates a window.
  void NoteActiveWindow(const CChildFrame& frame);
  // Called when a saved layout has opened.
  void restoreTargets();
};
