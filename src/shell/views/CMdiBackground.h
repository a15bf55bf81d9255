// The desktop of the main window, with the program's mark and its badges in the lower corners.
#pragma once

#include "platform/windows/MdiArea.h"

class CMdiBackground : public platform::MdiArea {
 public:
  using MdiArea::MdiArea;

 protected:
  void paintDesktop(QPainter& painter, const QRect& desktop) override;
};
