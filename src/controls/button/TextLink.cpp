#include "controls/button/TextLink.h"

#include <QPainter>

#include "look/Look.h"

TextLink::TextLink(QWidget* parent) : QAbstractButton(parent) {
  setAttribute(Qt::WA_Hover);
  setCursor(Qt::PointingHandCursor);
  setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

QSize TextLink::sizeHint() const {
  return fontMetrics().size(Qt::TextSingleLine | Qt::TextHideMnemonic, text()) + QSize(4, 4);
}

void TextLink::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  QFont shown = font();
  shown.setUnderline(isEnabled() && underMouse() && !hasFocus());
  painter.setFont(shown);
  painter.setPen(!isEnabled() ? look::kInkOff : isDown() ? look::kSelect : look::kFocus);
  painter.drawText(rect(), Qt::AlignVCenter | Qt::AlignLeft | Qt::TextHideMnemonic, text());
  if (!hasFocus()) return;
  // The focus shows as a line under the words, since a frame would touch the first letter. It is as long as the words,
  // not as the control.
  painter.fillRect(0, height() - 2, std::min(width(), sizeHint().width()) - 4, 2, look::kFocus);
}
