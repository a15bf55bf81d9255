// Forms have one size: their windows can't be sized, minimised or maximised.
#pragma once

#include "shell/views/CChildFrame.h"

inline void fixFrame(CChildFrame& frame) {
  frame.setSizable(false);
  frame.setBoxes({.minimise = false, .maximise = false});
}
