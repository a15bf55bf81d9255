#include "controls/button/CButtonToolTip.h"

#include <QContextMenuEvent>
#include <QStyleOptionButton>
#include <QStylePainter>

#include <cmath>

namespace {

constexpr int kPadding = 8;  // left and right of a word
constexpr int kGap = 5;

// The font of the hotkey: small type of the zoom level that the word's font belongs to.
QFont keyFont(QFont font) {
  const int word = QFontInfo(font).pixelSize();
  const auto level = std::find_if(std::rbegin(look::kSizes), std::rend(look::kSizes) - 1,
                                  [word](const look::Sizes& sizes) { return word >= sizes.text; });
  font.setPixelSize(std::min(word, level->small));
  font.setWeight(QFont::Normal);
  return font;
}

}  // namespace

struct CButtonToolTip::Caption {
  QString word, key;
  QFont keyFont;
  QSize wordSize{0, 0}, keySize{0, 0};
  int icon = 0;

  int rowWidth() const {
    const int parts[] = {icon, wordSize.width(), keySize.width()};
    int width = -kGap;
    for (const int part : parts) width += part ? part + kGap : 0;
    return std::max(0, width);
  }
  int stackHeight() const { return wordSize.height() + keySize.height(); }
  bool isStacked(int height) const { return !key.isEmpty() && height >= stackHeight(); }
};

CButtonToolTip::CButtonToolTip(QWidget* parent) : QPushButton(parent) { setAutoDefault(false); }

CButtonToolTip::CButtonToolTip(look::Icon icon, QWidget* parent) : CButtonToolTip(parent) { setIcon(look::icon(icon)); }

void CButtonToolTip::SetToolTipText(const QString& text) {
  setToolTip(look::plainTip(text));
  if (this->text().isEmpty()) setAccessibleName(text);
}

CButtonToolTip::Caption CButtonToolTip::caption() const {
  Caption c;
  const QString text = this->text();
  const int newLine = text.indexOf(u'\n');
  c.word = text.left(newLine).trimmed();
  c.key = newLine < 0 ? QString() : text.mid(newLine + 1).trimmed();
  c.keyFont = keyFont(font());
  if (!c.word.isEmpty()) c.wordSize = fontMetrics().size(Qt::TextShowMnemonic, c.word);
  if (!c.key.isEmpty()) c.keySize = QFontMetrics(c.keyFont).size(0, c.key);
  if (!icon().isNull()) c.icon = int(std::lround(QFontInfo(font()).pixelSize() * 4 / 3.));
  return c;
}

CButtonToolTip::Caption CButtonToolTip::shownCaption() const {
  const Caption whole = caption();
  return isIconAlone_ ? Caption{.icon = whole.icon} : whole;
}

void CButtonToolTip::showIconOnly(bool isAlone) {
  const Caption c = caption();
  const QString word = QString(c.word).replace(QLatin1String("&&"), QLatin1String("&"));
  setToolTip(isAlone ? look::plainTip(c.key.isEmpty() ? word : word + u' ' + c.key) : QString());
  if (std::exchange(isIconAlone_, isAlone) == isAlone) return;
  updateGeometry();
  update();
}

QSize CButtonToolTip::sizeHint() const { return sizeOf(shownCaption()); }
QSize CButtonToolTip::sizeWithWord() const { return sizeOf(caption()); }

QSize CButtonToolTip::sizeOf(const Caption& c) const {
  const int line = fontMetrics().height();
  if (c.word.isEmpty() && c.key.isEmpty()) return {line + 10, line + 10};
  if (c.isStacked(minimumHeight()))
    return {std::max(c.wordSize.width(), c.keySize.width()) + 2 * kPadding, minimumHeight()};
  return {c.rowWidth() + 2 * kPadding, line + 10};
}

QSize CButtonToolTip::minimumSizeHint() const { return text().isEmpty() || isIconAlone_ ? QSize(10, 10) : sizeHint(); }

void CButtonToolTip::paintEvent(QPaintEvent*) {
  QStylePainter p(this);
  QStyleOptionButton option;
  initStyleOption(&option);
  p.drawPrimitive(QStyle::PE_PanelButtonCommand, option);

  const Caption c = shownCaption();
  const QColor ink = option.palette.color(QPalette::ButtonText);
  const auto mode = isEnabled() ? QIcon::Normal : QIcon::Disabled;
  if (c.word.isEmpty()) {
    const int side = std::min(c.icon, std::min(width(), height()) - 4);
    QRect place(0, 0, side, side);
    place.moveCenter(rect().center());
    icon().paint(&p, place, Qt::AlignCenter, mode);
    return;
  }

  p.setPen(ink);
  const QRect inside = rect().adjusted(3, 0, -3, 0);
  if (c.isStacked(height())) {
    const int top = (height() - c.stackHeight()) / 2;
    p.drawText(QRect(inside.left(), top, inside.width(), c.wordSize.height()), Qt::AlignCenter | Qt::TextHideMnemonic,
               c.word);
    p.setFont(c.keyFont);
    p.drawText(QRect(inside.left(), top + c.wordSize.height(), inside.width(), c.keySize.height()), Qt::AlignCenter,
               c.key);
    return;
  }

  const bool hasRoom = c.rowWidth() <= inside.width();  // else the hotkey is left out, and if need be the icon
  int x = hasRoom ? inside.left() + (inside.width() - c.rowWidth()) / 2 : inside.left();
  if (c.icon && (hasRoom || c.icon + kGap + c.wordSize.width() <= inside.width())) {
    icon().paint(&p, QRect(x, (height() - c.icon) / 2, c.icon, c.icon), Qt::AlignCenter, mode);
    x += c.icon + kGap;
  }
  const int left = inside.right() + 1 - x;
  const QString word = fontMetrics().elidedText(c.word, Qt::ElideRight, left, Qt::TextShowMnemonic);
  p.drawText(QRect(x, 0, left, height()),
             (hasRoom ? Qt::AlignLeft : Qt::AlignHCenter) | Qt::AlignVCenter | Qt::TextHideMnemonic, word);
  if (!hasRoom || c.key.isEmpty()) return;
  x += c.wordSize.width() + kGap;
  p.setFont(c.keyFont);
  p.drawText(QRect(x, 0, inside.right() + 1 - x, height()), Qt::AlignLeft | Qt::AlignVCenter, c.key);
}

void CButtonToolTip::contextMenuEvent(QContextMenuEvent* event) {
  emit menuRequested(event->globalPos());
  event->accept();
}

bool CButtonToolTip::focusNextPrevChild(bool next) { return !isEnabled() || QPushButton::focusNextPrevChild(next); }
