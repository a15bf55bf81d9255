// All windows of which several may be open, by family. Part of the application object.
#pragma once

#include "shell/windows/CMultiProcessViewController.h"
#include "shell/windows/COrderWindowRegistry.h"

struct WindowPools {
  COrderWindowRegistry m_orderWindowsA{"ZoneA"};
  COrderWindowRegistry m_orderWindowsB{"ZoneB"};
  CWindowPool m_orderBooksHK;
  CWindowPool m_orderBooksGlobal;
  CWindowPool m_aiOrderInputs;
  CMultiProcessViewController m_cashSummaries;

  // Null in an unknown zone.
  COrderWindowRegistry* orderWindows(QStringView zone);
  // The user has gone to this window: hotkeys go on from there.
  void NoteActiveWindow(const CChildFrame& frame);
};
