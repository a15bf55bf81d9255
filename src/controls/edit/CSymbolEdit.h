// The edit for an instrument's code. It takes any text; the order pads check the code.
#pragma once

#include "controls/edit/SelectAllEdit.h"

class CSymbolEdit : public SelectAllEdit {
  Q_OBJECT

 public:
  using SelectAllEdit::SelectAllEdit;
};
