// The narrow pads of Hong Kong, made for the keyboard: one button, a side that keys turn, and the largest quantities
// below. They have keep marks in place of locks.
#pragma once

#include "orders/pad/COrderTicketView.h"

class CompactPad : public COrderTicketView {
 protected:
  explicit CompactPad(int title);
};

// The only one that takes no orders from other windows.
class COrderInputS1 : public CompactPad {
 public:
  COrderInputS1();
};

class COrderInputS2 : public CompactPad {
 public:
  COrderInputS2();
};

class COrderInputS3 : public CompactPad {
 public:
  COrderInputS3();
};

class COrderInputS4 : public CompactPad {
 public:
  COrderInputS4();
};

class COrderInputS5 : public CompactPad {
 public:
  COrderInputS5();
};

class COrderInputS6 : public CompactPad {
 public:
  COrderInputS6();
};
