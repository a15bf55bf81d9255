// A line of texts that moves sideways through its window, over and over. Clicks on it go to the window behind it.
#pragma once

#include <QTimer>

#include "controls/text/CMultiColorStatic.h"

class CMarqueeStatic : public CMultiColorStatic {
 public:
  explicit CMarqueeStatic(QWidget* parent = nullptr);

  // `rate` is in pixels per ten seconds: above 0 to the left, below 0 to the right. 0 stops the line. A rate beyond
  // 1000 or -1000 changes nothing.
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
