// The edit for an instrument's code. The pads read and check what is typed.
#pragma once

#include "controls/edit/SelectAllEdit.h"

class CSymbolEdit : public SelectAllEdit {
  Q_OBJECT

 public:
  using SelectAllEdit::SelectAllEdit;
};
