// Buttons with a picture of the program, by its resource number, and a word.
//
//   refresh.LoadPngImage(540);
//   refresh.setText(textOf(Text::RefreshButton) + "\r\n" + key);
#pragma once

#include "controls/button/CButtonToolTip.h"

class ImageButton : public CButtonToolTip {
 public:
  using CButtonToolTip::CButtonToolTip;
  // False when there is no such picture; the button then keeps the one it has.
  bool LoadPngImage(int id);
};

class COrderBookButton : public ImageButton {  // the row of actions above a list
 public:
  using ImageButton::ImageButton;
};
class CQuorvinButton : public ImageButton {  // balances and quotes
 public:
  using ImageButton::ImageButton;
};
