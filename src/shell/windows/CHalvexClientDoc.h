// What a window is told when it is opened.
#pragma once

#include <QString>

class AIOrderRecord;
class COrders;

struct CHalvexClientDoc {
  int side = 0;                            // 0 buy, 1 sell; fractional shares: 2 buy by amount
  const COrders* order = nullptr;          // records live as long as the program
  const AIOrderRecord* aiOrder = nullptr;
  // Notices and promotions: 1 those not yet seen. Hot picks: 1 from the status bar.
  int mode = 0;
  int instance = -1;                       // its slot, when several windows of its kind may be open
  QString text;
  int zoomType = 0;                        // of the window that opens it
};
