// Enter and Space press buttons. Whoever presses one of them once more at a button that has closed its window would
// press whatever has the keyboard then, perhaps the one that buys. Such a key is for nobody.
#pragma once

#include <QKeyEvent>
#include <QWidget>

#include <chrono>

namespace platform {

// To be asked of each press once. Knows by itself of frames that have closed; a dialog says so.
bool isStrayKey(const QKeyEvent& key, const QWidget& focus);
// At this window, until another key comes or the hand has rested for that time.
void ignoreButtonKeysFor(std::chrono::milliseconds time, const QWidget& window);

}  // namespace platform
