// Plain text that wraps to a width and scrolls when it is long; then the keyboard reaches it, too. `width`: at level S.
#pragma once

#include <QLabel>
#include <QScrollArea>

class WrappedText : public QScrollArea {
 public:
  WrappedText(int width, int zoom);

  void setText(const QString& text);
  // Screen readers tell this in place of the text.
  void setSpoken(const QString& words) { label_->setAccessibleName(words); }

  QSize sizeHint() const override;
  QSize minimumSizeHint() const override { return {width_ / 2, fontMetrics().height()}; }

 protected:
  void resizeEvent(QResizeEvent* event) override;

 private:
  QLabel* label_;
  const int width_, lowest_;
};
