// A line of texts that passes by, over and over. Clicks on it go to the window behind it.
#pragma once

#include <QTimer>

#include "controls/text/CMultiColorStatic.h"

class CMarqueeStatic : public CMultiColorStatic {
 public:
  explicit CMarqueeStatic(QWidget* parent = nullptr);

  // Pixels in ten seconds: to the left, or to the right below 0. 0 stops; more than 1000 either way changes nothing.
  void SetScrollDirection(int rate);
  int period() const { return timer_.interval(); }  // milliseconds for one pixel

 protected:
  void paintEvent(QPaintEvent* event) override;
  void showEvent(QShowEvent* event) override;
  void hideEvent(QHideEvent*) override { timer_.stop(); }

 private:
  void step();

  QTimer timer_;
  int rate_ = 0;
  int x_ = 0;
};
