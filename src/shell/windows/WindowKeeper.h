// Who keeps windows of which several may be open: a CWindowPool, or the order pads of a zone.
#pragma once

class CChildFrame;
enum class WindowKind;

class WindowKeeper {
 public:
  virtual ~WindowKeeper() = default;

  // `asTarget`: it takes what is copied from other windows, if none does yet. Null when all slots are taken; the first
  // window then comes to the front.
  virtual CChildFrame* open(WindowKind kind, bool asTarget) = 0;
  // The user has gone to this one: hotkeys go on from there.
  virtual void noteActive(const CChildFrame& frame) = 0;
  // A saved layout has opened, whose windows know which of them were targets.
  virtual void restoreTargets() = 0;
};
