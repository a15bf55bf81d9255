#include "controls/text/CPriceStatic.h"

#include <QPainter>

#include "core/Format.h"

CPriceStatic::CPriceStatic(QWidget* parent) : QLabel(parent) {
  setTextFormat(Qt::PlainText);
  setAutoFillBackground(true);
}

void CPriceStatic::SetPrice(double price) {
  setText(fixedText(price, decimals_ >= 0 && decimals_ <= 8 ? decimals_ : 3));
}

void CPriceStatic::SetColors(const QColor& text, const QColor& background) {
  QPalette colours = palette();
  colours.setColor(QPalette::WindowText, text);
  colours.setColor(QPalette::Window, background);
  setPalette(colours);
}

void CPriceStatic::SetNormalFontWeight() {
  QFont normal = font();
  normal.setWeight(QFont::Normal);
  setFont(normal);
}

void CPriceStatic::paintEvent(QPaintEvent* event) {
  const QString price = text();
  const int point = price.indexOf(u'.');
  if (!(alignment() & Qt::AlignHCenter) || point < 0) return QLabel::paintEvent(event);

  QFont small = font();
  small.setPixelSize(QFontInfo(small).pixelSize() * 9 / 10);
  const QString whole = price.left(point), rest = price.mid(point);
  const int wholeWidth = fontMetrics().horizontalAdvance(whole);
  const int width = wholeWidth + QFontMetrics(small).horizontalAdvance(rest);
  if (width > contentsRect().width()) return;  // a price without its last digits would read as another price
  const int x = contentsRect().left() + (contentsRect().width() - width) / 2;
  const int line =
      contentsRect().top() + (contentsRect().height() - fontMetrics().height()) / 2 + fontMetrics().ascent();
  QPainter p(this);
  p.setPen(palette().color(foregroundRole()));
  p.drawText(x, line, whole);
  p.setFont(small);
  p.drawText(x + wholeWidth, line, rest);
}
