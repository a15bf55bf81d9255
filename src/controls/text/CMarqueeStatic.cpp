#include "controls/text/CMarqueeStatic.h"

#include <QPainter>

#include <cstdlib>

CMarqueeStatic::CMarqueeStatic(QWidget* parent) : CMultiColorStatic(parent) {
  timer_.setTimerType(Qt::PreciseTimer);
  timer_.setInterval(100);
  QObject::connect(&timer_, &QTimer::timeout, this, &CMarqueeStatic::step);
}

void CMarqueeStatic::SetScrollDirection(int rate) {
  if (rate < -1000 || rate > 1000) return;
  rate_ = rate;
  timer_.stop();
  if (rate == 0) return;
  timer_.setInterval(10000 / std::abs(rate));
  if (isVisible()) timer_.start();
}

void CMarqueeStatic::step() {
  if (isEmpty()) return;
  const int text = runsWidth();
  x_ += rate_ > 0 ? -1 : 1;
  if (rate_ > 0 && x_ + text < 0) x_ = width();
  if (rate_ < 0 && x_ > width()) x_ = -text;
  update();
}

void CMarqueeStatic::paintEvent(QPaintEvent*) {
  QPainter p(this);
  paintRuns(p, x_);
}

void CMarqueeStatic::showEvent(QShowEvent*) {
  if (rate_) timer_.start();
}
