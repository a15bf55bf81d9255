// Keeps the windows of one kind that may be open a few times. Controllers of quote windows derive from it and add what
// else happens when one opens.
#pragma once

#include "shell/windows/CWindowPool.h"

class CMultiProcessViewController {
 public:
  virtual ~CMultiProcessViewController() = default;

  // Until then, nothing opens.
  virtual void Init(int capacity, WindowKind kind) { pool_.CreateSlotSet(capacity, kind); }
  // Null when all slots are taken; the first window then comes to the front.
  virtual CChildFrame* OpenView() { return pool_.OpenWindow(); }

  CWindowPool& pool() { return pool_; }

 private:
  CWindowPool pool_;
};
