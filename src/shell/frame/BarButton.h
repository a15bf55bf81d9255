// A text or an icon in a bar that can be clicked: flat, without a frame, and never in the way of the keyboard.
#pragma once

#include <QAbstractButton>

class BarButton : public QAbstractButton {
  Q_OBJECT

 public:
  explicit BarButton(QWidget* parent = nullptr);

  // Without a ground, the bar shows through.
  void setGround(const QColor& ground);
  const QColor& ground() const { return ground_; }
  void setInk(const QColor& ink);

  QSize sizeHint() const override;

 signals:
  void doubleClicked();

 protected:
  void paintEvent(QPaintEvent* event) override;
  void mouseDoubleClickEvent(QMouseEvent* event) override;

 private:
  QColor ground_;
  QColor ink_;
};
