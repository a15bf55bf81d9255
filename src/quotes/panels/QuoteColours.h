// The colours that quote windows have of their own.
#pragma once

#include "controls/grid/CellLook.h"
#include "look/Look.h"

namespace quoted {

inline constexpr QColor kGain{0, 130, 0};
inline constexpr QColor kIndexGain{82, 112, 46}, kIndexLoss{173, 22, 39};
// Grounds of a price that has just moved: strong under white figures, soft under dark ones.
inline constexpr QColor kRisenStrong{34, 139, 34}, kFallenStrong{255, 0, 0};
inline constexpr QColor kRisenSoft{82, 192, 201}, kFallenSoft{230, 158, 150};
// Bands of odd-lot offers, and the order box of the grey market.
inline constexpr QColor kRose{255, 204, 229};
// Tiles of Shanghai and Shenzhen
inline constexpr QColor kTileRise{70, 158, 165}, kTileFall{165, 70, 113};
inline constexpr QColor kTileBid{189, 245, 180}, kTileAsk{252, 190, 188};

// Figures that no longer follow the market lose their colours.
inline void showAsStale(CellLook& cell) {
  cell.ink = look::kInkOff;
  cell.ground = look::kWindow;
  cell.keepsColours = true;
}

}  // namespace quoted
