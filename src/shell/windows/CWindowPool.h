// The order books of a zone, or the forms for AI orders: several windows of one kind.
#pragma once

#include <QtGlobal>

#include <optional>

#include "shell/windows/OpenWindows.h"
#include "shell/windows/WindowKeeper.h"
#include "shell/windows/WindowSlots.h"

class AIOrderRecord;

// A form for AI orders. One of them takes the orders that are copied from other windows, and shows that.
class AIOrderTarget {
 public:
  virtual ~AIOrderTarget() = default;
  virtual void FillFromAIOrder(const AIOrderRecord& order) = 0;
  virtual void SetTarget(bool isTarget) { isTarget_ = isTarget; }  // overridden to show it
  bool IsTarget() const { return isTarget_; }

 private:
  bool isTarget_ = false;
};

class CWindowPool : public WindowKeeper {
 public:
  // Called once, before any window can open.
  void CreateSlotSet(int capacity, WindowKind kind) { slots_.emplace(capacity, kind); }

  // Null when all slots are taken; the first window then comes to the front.
  CChildFrame* OpenWindow();
  CChildFrame* open(WindowKind, bool asTarget) override { return OpenWindowAsTarget(asTarget); }
  void noteActive(const CChildFrame& frame) override { open_.noteActive(frame); }
  void restoreTargets() override;
  CChildFrame* GetActiveWindow() const { return open_.GetActiveWindow(); }
  CChildFrame* GetNextWindow() const { return open_.GetNextWindow(); }
  const std::vector<CChildFrame*>& frames() const { return open_.frames(); }

  // Posts WM_APP_REFRESH to every window.
  void Broadcast(qintptr wParam, qintptr lParam = 0) const;

  // Opens an AIOrderTarget. `makeTarget` makes it the target, unless there is one.
  CChildFrame* OpenWindowAsTarget(bool makeTarget);
  CChildFrame* target() const { return target_; }
  void SetTargetWindow(CChildFrame& frame);
  // Makes the latest other window the target. Does nothing while the program closes.
  void PickTargetWindow();
  // Makes the reopened window the target that was one before. False when there is none.
  bool RestoreTargetWindow();

 private:
  void UnregisterTargetWindow(const CChildFrame& closed);

  std::optional<WindowSlotSet> slots_;
  OpenWindows open_;
  CChildFrame* target_ = nullptr;
};

// The name under which the pool of the cash summaries is known.
using CMultiProcessViewController = CWindowPool;
