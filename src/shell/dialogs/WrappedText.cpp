#include "shell/dialogs/WrappedText.h"

#include <QScrollBar>

namespace {
constexpr int kHighest = 420;
}

WrappedText::WrappedText(int width) : label_(new QLabel), width_(width) {
  label_->setTextFormat(Qt::PlainText);
  label_->setWordWrap(true);
  label_->setAlignment(Qt::AlignTop | Qt::AlignLeft);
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
  const int height = label_->heightForWidth(width_);
  return height <= kHighest ? QSize(width_, height)
                            : QSize(width_ + verticalScrollBar()->sizeHint().width(), kHighest);
}
