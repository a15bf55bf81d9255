// All windows of which several may be open, by family. Part of the application object.
#pragma once

#include "shell/windows/CMultiProcessViewController.h"
#include "shell/windows/COrderWindowRegistry.h"

struct WindowRow;

struct WindowPools {
  COrderWindowRegistry m_orderWindowsA{Zone::HongKong};
  COrderWindowRegistry m_orderWindowsB{Zone::Global};
  CWindowPool m_orderBooksHK;
  CWindowPool m_orderBooksGlobal;
  CWindowPool m_aiOrderInputs;
  CMultiProcessViewController m_cashSummaries;
  CWindowPool m_miniQuotes, m_oddLots, m_corvanMartQuotes, m_quotesSSE;

  // The family that keeps the windows of this kind. Null for order pads, and where there is only one window.
  CWindowPool* pool(const WindowRow& row);

  COrderWindowRegistry* orderWindows(Zone zone);
  // The user has gone to this window: hotkeys go on from there.
  void NoteActiveWindow(const CChildFrame& frame);
};
