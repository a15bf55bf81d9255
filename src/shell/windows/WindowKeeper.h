// Keeps the windows of kinds of which several may be open: a CWindowPool, or the order pads of a zone.
#pragma once

class CChildFrame;
enum class WindowKind;

class WindowKeeper {
 public:
  virtual ~WindowKeeper() = default;

  // `asTarget`: it becomes the target for what is copied from other windows, unless there is one. Null when all slots
  // are taken; the first window then comes to the front.
  virtual CChildFrame* open(WindowKind kind, bool asTarget) = 0;
  // Called when the user activates a window: hotkeys go on from there.
  virtual void noteActive(const CChildFrame& frame) = 0;
  // Called when a saved layout has opened: its windows know which of them were targets.
  virtual void restoreTargets() = 0;
};
