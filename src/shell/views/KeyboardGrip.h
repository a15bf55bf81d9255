// Moves or sizes a frame by the arrow keys, with Ctrl by single pixels. Enter ends it, Escape puts the frame back.
#pragma once

#include <QPointer>
#include <QWidget>

#include "platform/windows/KeyTaker.h"

namespace platform {
class MdiFrame;
}

// Lies over the frame and has the focus, so that no key reaches a price or sends an order meanwhile.
class KeyboardGrip : public QWidget, public platform::KeyTaker {
 public:
  enum Purpose { Move, Size };
  static void start(platform::MdiFrame& frame, Purpose purpose);

  bool wantsKey(const QKeyEvent&) const override { return true; }
  bool takeKey(const QKeyEvent& key) override;
  bool repeatsKey(const QKeyEvent&) const override { return true; }

 protected:
  void paintEvent(QPaintEvent* event) override;
  void mousePressEvent(QMouseEvent*) override { end(); }
  void focusOutEvent(QFocusEvent*) override { close(); }

 private:
  KeyboardGrip(platform::MdiFrame& frame, Purpose purpose);
  void step(const QPoint& by);
  void end();

  platform::MdiFrame& frame_;
  const Purpose purpose_;
  const QRect placeBefore_;
  const QPointer<QWidget> focusBefore_;
};
