#include "controls/text/CScrollerCtrl.h"

#include <QApplication>
#include <QPainter>

CScrollerCtrl::CScrollerCtrl(QWidget* parent) : QWidget(parent) {
  pause_.setSingleShot(true);
  steps_.setTimerType(Qt::PreciseTimer);
  setPeriods(80, 5000);
  connect(&steps_, &QTimer::timeout, this, &CScrollerCtrl::step);
}

void CScrollerCtrl::setPeriods(int stepMs, int pauseMs) {
  steps_.setInterval(std::max(1, stepMs));
  pause_.setInterval(std::max(1, pauseMs));
}

void CScrollerCtrl::SetText(const QString& text) {
  text_ = text;
  setAccessibleName(text);
  update();
}

void CScrollerCtrl::SetTextFont(const QString& face, int points, QFont::Weight weight) {
  QFont chosen(QStringList(face) + font().families(), points, weight);  // the families behind `face` have Chinese
  setFont(chosen);
}

int CScrollerCtrl::textHeight() const {
  return fontMetrics()
      .boundingRect(QRect(0, 0, width(), 1 << 20), Qt::TextWordWrap | Qt::TextExpandTabs, text_)
      .height();
}

void CScrollerCtrl::step() {
  const bool held = underMouse() && QApplication::mouseButtons() & Qt::LeftButton;
  if (held || pause_.isActive()) return;
  const int high = textHeight();
  --top_;
  if (top_ + high < 0) {
    top_ = wrap_ ? 0 : height();
    emit scrolledOut();
  }
  const bool endIsSeen = high > height() && top_ + high == height();
  if ((top_ == 0 || endIsSeen) && steps_.interval() < pause_.interval()) pause_.start();
  update();
}

void CScrollerCtrl::DrawTickerText(QPainter& p, int top) const {
  p.drawText(QRect(0, top, width(), height() - top), Qt::TextWordWrap | Qt::TextExpandTabs, text_);
}

void CScrollerCtrl::paintEvent(QPaintEvent*) {
  QPainter p(this);
  const int high = std::max(1, textHeight());
  int y = top_;
  do {
    DrawTickerText(p, y);
    y += high;
  } while (wrap_ && y < height());
}

void CScrollerCtrl::showEvent(QShowEvent*) {
  steps_.start();
  pause_.start();
}

void CScrollerCtrl::hideEvent(QHideEvent*) {
  steps_.stop();
  pause_.stop();
}
