#include "shell/dialogs/WrappedText.h"

#include <QScrollBar>

#include "shell/views/FormZoom.h"

namespace {

constexpr int kHighest = 420;
constexpr int kLowest = 32;  // the height of the picture beside the text, at level S: a single line is centred in it
constexpr int kLongestWord = 32;

// Allows line breaks within long words, like a server's address: a label only wraps between words, and would cut them
// off.
QString breakable(const QString& text) {
  QString result;
  int run = 0;
  for (const QChar c : text) {
    run = c.isSpace() || c.unicode() > 0xFF ? 0 : run + 1;
    if (run > kLongestWord) {
      result += QChar(0x200B);
      run = 1;
    }
    result += c;
  }
  return result;
}

}  // namespace

WrappedText::WrappedText(int width, int zoom)
    : label_(new QLabel), width_(zoomedWidth(width, zoom)), lowest_(zoomedWidth(kLowest, zoom)) {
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
  connect(verticalScrollBar(), &QScrollBar::rangeChanged, this, [this](int, int most) {
    if (most == 0) return;
    setFocusPolicy(Qt::TabFocus);
    setFrameShape(StyledPanel);  // the frame shows the focus
    label_->setMargin(4);
  });
}

void WrappedText::setText(const QString& text) {
  label_->setText(breakable(text));
  setAccessibleName(text);
  updateGeometry();
}

QSize WrappedText::sizeHint() const {
  const int height = std::max(lowest_, label_->heightForWidth(width_));
  return height <= kHighest ? QSize(width_, height) : QSize(width_ + verticalScrollBar()->sizeHint().width(), kHighest);
}

void WrappedText::resizeEvent(QResizeEvent* event) {
  const bool isShort = label_->heightForWidth(viewport()->width()) < lowest_;
  label_->setAlignment(Qt::AlignLeft | (isShort && height() <= lowest_ ? Qt::AlignVCenter : Qt::AlignTop));
  QScrollArea::resizeEvent(event);
}
