#include "shell/dialogs/WrappedText.h"

#include <QScrollBar>

namespace {
constexpr int kHighest = 420;
constexpr int kLowest = 32;  // a single line stands beside the middle of its picture
}

WrappedText::WrappedText(int width) : label_(new QLabel), width_(width) {
  label_->setTextFormat(Qt::PlainText);
  label_->setWordWrap(true);
  label_->setTextInteractionFlags(Qt::TextSelectableByMouse);
  label_->setFocusPolicy(Qt::NoFocus);
  setFocusPolicy(Qt::NoFocus);
  setFrameShape(NoFrame);
  setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  setWidgetResizable(true);
  setWidget(label_);
  viewport()->setAutoFillBackground(false);
  label_->setAutoFillBackground(false);
}

void WrappedText::setText(const QString& text) {
  label_->setText(text);
  updateGeometry();
}

QSize WrappedText::sizeHint() const {
  const int height = std::max(kLowest, label_->heightForWidth(width_));
  return height <= kHighest ? QSize(width_, height)
                            : QSize(width_ + verticalScrollBar()->sizeHint().width(), kHighest);
}

void WrappedText::resizeEvent(QResizeEvent* event) {
  const bool isShort = label_->heightForWidth(viewport()->width()) < kLowest;
  label_->setAlignment(Qt::AlignLeft | (isShort && height() <= kLowest ? Qt::AlignVCenter : Qt::AlignTop));
  QScrollArea::resizeEvent(event);
}
