// The narrow pads of Hong Kong, made for the keyboard: one button, a side that keys turn, and the largest quantities
// below. They have keep marks in place of locks.
#pragma once

#include "orders/pad/COrderTicketView.h"

class COrderInputS1 : public COrderTicketView {
 public:
  COrderInputS1();
};

// Takes orders from other windows as well.
class COrderInputS2 : public COrderInputS1 {
 public:
  COrderInputS2();
};

// These differ from it in their rows of the window catalogue alone.
using COrderInputS3 = COrderInputS2;
using COrderInputS4 = COrderInputS2;
using COrderInputS5 = COrderInputS2;
using COrderInputS6 = COrderInputS2;
