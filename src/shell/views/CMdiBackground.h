// The desktop of the main window, with the program's mark in its corner.
#pragma once

#include "platform/windows/MdiArea.h"

class CMdiBackground : public platform::MdiArea {
 public:
  using MdiArea::MdiArea;

 protected:
  void paintDesktop(QPainter& painter, const QRect& desktop) override;
};
