// The caption of a child frame: icon, title and buttons, all painted, and the handle by which the frame is moved.
#pragma once

#include <QWidget>

#include <optional>
#include <utility>
#include <vector>

namespace platform {

struct CaptionLook;
class MdiFrame;

class FrameCaption : public QWidget {
 public:
  explicit FrameCaption(MdiFrame& frame);

  int smallestWidth() const;
  int wantedWidth() const;  // with the whole title
  // Ends the drag of the frame. False when there was none.
  bool endDrag() { return std::exchange(heldAt_, std::nullopt).has_value(); }

 protected:
  void paintEvent(QPaintEvent* event) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseMoveEvent(QMouseEvent* event) override;
  void mouseReleaseEvent(QMouseEvent* event) override;
  void mouseDoubleClickEvent(QMouseEvent* event) override;
  void leaveEvent(QEvent* event) override;

 private:
  enum Part { None, Small, Medium, Large, Help, Minimise, Maximise, Close };
  struct Button {
    Part part;
    QRect place;
  };

  std::vector<Button> buttons() const;
  Part HitTestCaptionButton(const QPoint& position) const;
  void point(Part part);
  void press(Part part);
  void DrawCaptionButton(QPainter& painter, const Button& button, const CaptionLook& style) const;

  MdiFrame& frame_;
  Part pointed_ = None, pressed_ = None;
  std::optional<QPoint> heldAt_;  // while the frame is moved
};

}  // namespace platform
