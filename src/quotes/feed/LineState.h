#pragma once

// The connection that a window gets its quotes by: the feed or the distributor. A lost one comes back by itself.
enum class LineState { Connecting, Connected, CutOff };
