// The desktop of the main window, with the program's mark and its badges in the lower corners. While it has no windows,
// it says what it is waiting for.
#pragma once

#include "platform/windows/MdiArea.h"

class CMdiBackground : public platform::MdiArea {
 public:
  using MdiArea::MdiArea;

  void say(const QString& lines);

 protected:
  void paintDesktop(QPainter& painter, const QRect& desktop) override;

 private:
  QString lines_;
};
