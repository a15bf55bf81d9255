#include "shell/dialogs/TickLine.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QMouseEvent>

TickLine::TickLine(const QString& caption) : box_(new QCheckBox), caption_(new QLabel) {
  caption_->setTextFormat(Qt::PlainText);
  caption_->setWordWrap(true);
  setCaption(caption);
  caption_->setAlignment(Qt::AlignLeft | Qt::AlignTop);
  caption_->setContentsMargins(0, 1, 0, 0);
  auto* line = new QHBoxLayout(this);
  line->setContentsMargins(0, 0, 0, 0);
  line->setSpacing(5);
  line->addWidget(box_, 0, Qt::AlignTop);
  line->addWidget(caption_, 1);
}

void TickLine::setCaption(const QString& caption) {
  caption_->setText(caption);
  box_->setAccessibleName(caption);
  const int firstLine = QFontMetrics(font()).boundingRect(QRect(), Qt::TextSingleLine, caption).height();
  box_->setFixedHeight(firstLine + 2);
}

void TickLine::mouseReleaseEvent(QMouseEvent* event) {
  if (event->button() == Qt::LeftButton && rect().contains(event->pos())) box_->click();
}
