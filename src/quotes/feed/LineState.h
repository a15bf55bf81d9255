#pragma once

// Of the line by which a window gets its quotes: the feed or the distributor. A lost one comes back by itself.
enum class LineState { Connecting, Connected, CutOff };
