#include "controls/grid/CellPainter.h"

#include <QPainter>
#include <QStyleOption>

#include "controls/text/ShapedText.h"

namespace {

constexpr int kPadding = 5;

bool isChinese(const QString& text) {
  return std::any_of(text.begin(), text.end(), [](QChar c) { return c.unicode() >= 0x2E80; });
}

// True for a number. Such a text is never cut: it would read as another number.
bool isFigure(const QString& text) {
  bool digits = false;
  for (const QChar c : text) {
    if (c.isLetter()) return false;
    digits = digits || c.isDigit();
  }
  return digits;
}

}  // namespace

float CellPainter::Face::widthOf(const QString& text) const {
  float width = 0;
  for (const QChar c : text) {
    if (c.unicode() >= widths.size()) return float(ShapedText::of(text, font).width());
    width += widths[c.unicode()];
  }
  return width;
}

// The measured font, shared by all lists: to measure a font takes long, and the lists have the same few.
std::shared_ptr<const CellPainter::Face> CellPainter::sharedFace(const QFont& font) {
  static QHash<QString, std::weak_ptr<const Face>> inUse;
  std::weak_ptr<const Face>& known = inUse[font.families().join(u',') + font.key()];
  if (auto face = known.lock()) return face;
  auto face = std::make_shared<Face>(Face{.font = font, .figures = FigureGlyphs(font)});
  const QFontMetricsF metrics(font);
  for (char16_t c = u' '; c < face->widths.size(); ++c) face->widths[c] = float(metrics.horizontalAdvance(QChar(c)));
  known = face;
  return face;
}

void CellPainter::setFont(const QFont& font) {
  constexpr QFont::Weight kWeights[] = {QFont::Normal, QFont::Medium, QFont::Bold};
  for (size_t i = 0; i < faces_.size(); ++i) {
    QFont weighted = font;
    weighted.setWeight(kWeights[i]);
    faces_[i] = sharedFace(weighted);
  }
  const QFontMetrics metrics(font);
  ascent_ = metrics.ascent();
  height_ = metrics.height();
}

const CellPainter::Face& CellPainter::faceFor(const CellLook& cell) const {
  if (cell.weight == QFont::Normal) return *faces_[0];
  // Small Chinese characters can't be read in bold, so they are bold only in a colour of their own.
  if (faces_[0]->font.pixelSize() < 14 && !cell.ink.isValid() && isChinese(cell.text)) return *faces_[0];
  return *faces_[cell.weight >= QFont::Bold ? 2 : 1];
}

int CellPainter::widthOf(const CellLook& cell) const {
  const int icon = cell.icon || cell.kind == CellLook::Kind::Tick ? look::kSizes[zoom].icon + 2 : 0;
  return int(std::ceil(faceFor(cell).widthOf(cell.text))) + icon + 2 * kPadding;
}

bool CellPainter::canBeCut(const CellLook& cell, int column) const {
  const bool isWord = std::none_of(cell.text.begin(), cell.text.end(), [](QChar c) { return c.isSpace(); });
  const bool isCode = isWord && !isChinese(cell.text);
  const bool isState = cell.icon.has_value();
  return cell.kind != CellLook::Kind::Button && model_.columns()[column].align == Qt::AlignLeft && !isCode &&
         !isState && !isFigure(cell.text);
}

QSize CellPainter::sizeHint(const QStyleOptionViewItem&, const QModelIndex& index) const {
  const void* record = model_.record(index.row());
  return {record ? widthOf(model_.cell(record, index.column())) : 0, look::kSizes[zoom].row};
}

void CellPainter::paintGround(QPainter& p, const QRect& r, const QColor& ground) const {
  p.fillRect(r, ground);
  if (whiteLines) p.fillRect(QRect(r.left(), r.bottom(), r.width(), 1), look::kPaper);
}

void CellPainter::paint(QPainter* p, const QStyleOptionViewItem& option, const QModelIndex& index) const {
  QRect r = option.rect;
  const void* record = model_.record(index.row());
  if (!record) {
    p->fillRect(r, look::kPaper);
    return;
  }
  const bool selected = option.state & QStyle::State_Selected;
  const CellLook cell = model_.cell(record, index.column(), selected);
  const bool dark = selected && !cell.keepsColours;
  const QColor ground = dark ? look::kSelect : cell.ground.isValid() ? cell.ground : rowGround(record, index.row());
  QColor ink = dark ? look::kPaper : cell.ink.isValid() ? cell.ink : look::kInk;
  if (ground == look::kZoneB.band && ink == look::kInkSoft) ink = look::kInk;

  paintGround(*p, r, ground);
  const CellRef ref{record, index.column()};
  if (cell.kind == CellLook::Kind::Button) {
    drawButton(*p, r.adjusted(2, 1, -2, -2), cell, ref);
    return;
  }
  if (whiteLines) r.setBottom(r.bottom() - 1);
  if (ref == marked) {
    p->setPen(ink);
    p->drawRect(r.adjusted(1, 1, -2, -2));
  }

  const int icon = look::kSizes[zoom].icon;
  if (cell.kind == CellLook::Kind::Tick) {
    QStyleOptionButton box;
    box.initFrom(view_);
    const int side = icon - 2;
    box.rect = QRect(r.left() + kPadding, r.center().y() - side / 2 + 1, side, side);
    box.state = QStyle::State_Enabled | (cell.ticked ? QStyle::State_On : QStyle::State_Off);
    view_->style()->drawPrimitive(QStyle::PE_IndicatorCheckBox, &box, p, view_);
    r.setLeft(r.left() + icon + 2);
  }
  if (cell.icon) {
    const bool alone = cell.text.isEmpty();
    const QRectF at(alone ? r.center().x() - icon / 2. + 1 : r.left() + 3, r.top() + (r.height() - icon + 1) / 2, icon,
                    icon);
    drawIcon(*p, at.toRect(), *cell.icon, !dark && cell.iconInk.isValid() ? cell.iconInk : ink);
    r.setLeft(r.left() + icon + 2);
  }
  drawText(*p, r.adjusted(kPadding, 0, -kPadding, 0), cell, index.column(), ink);
}

void CellPainter::drawText(QPainter& p, QRect r, const CellLook& cell, int column, const QColor& ink) const {
  if (cell.text.isEmpty()) return;
  const auto align = cell.kind == CellLook::Kind::Button ? Qt::AlignHCenter : model_.columns()[column].align;
  const Face& face = faceFor(cell);
  QString text = cell.text;
  float width = face.widthOf(text);
  if (width > r.width() + .5f) {
    onCut(column, cell);
    if (isFigure(text))
      text = QString(int(r.width() / face.widths['#']), u'#');
    else
      text = QFontMetrics(face.font).elidedText(text, Qt::ElideRight, r.width());
    width = face.widthOf(text);
  }
  const qreal x = align & Qt::AlignRight     ? r.right() + 1 - width
                  : align & Qt::AlignHCenter ? r.left() + (r.width() - width) / 2
                                             : r.left();
  const QPointF baseline(x, r.top() + (r.height() - height_) / 2 + ascent_);
  p.setPen(ink);
  if (face.figures.canDraw(text)) return face.figures.draw(p, baseline, text);
  ShapedText::of(text, face.font).draw(p, baseline);
}

// Draws each icon once and copies the picture after that: the same few icons stand in every row.
void CellPainter::drawIcon(QPainter& p, const QRect& place, look::Icon icon, const QColor& ink) const {
  const qreal scale = p.device()->devicePixelRatioF();
  QPixmap& picture = icons_[{int(icon), ink.rgba(), place.width(), place.height(), scale}];
  if (picture.isNull()) {
    picture = QPixmap(place.size() * scale);
    picture.setDevicePixelRatio(scale);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    look::drawIcon(painter, QRectF({0, 0}, QSizeF(place.size())), icon, ink);
  }
  p.drawPixmap(place.topLeft(), picture);
}

// Does the same for the faces of buttons.
void CellPainter::drawFace(QPainter& p, const QRect& place, const QColor& colour, QStyle::State state) const {
  const qreal scale = p.device()->devicePixelRatioF();
  constexpr size_t plenty = 64;  // pictures: while the user drags the edge of a column, each width makes a new one
  if (buttonFaces_.size() > plenty) buttonFaces_.clear();
  QPixmap& picture = buttonFaces_[{int(state), colour.rgba(), place.width(), place.height(), scale}];
  if (picture.isNull() && !place.isEmpty()) {
    picture = QPixmap(place.size() * scale);
    picture.setDevicePixelRatio(scale);
    picture.fill(Qt::transparent);
    QStyleOptionButton button;
    button.initFrom(view_);
    button.rect = {{}, place.size()};
    button.state = state;
    button.palette.setColor(QPalette::Button, colour);
    QPainter painter(&picture);
    view_->style()->drawPrimitive(QStyle::PE_PanelButtonCommand, &button, &painter, view_);
  }
  p.drawPixmap(place.topLeft(), picture);
}

void CellPainter::drawButton(QPainter& p, const QRect& face, const CellLook& cell, const CellRef& ref) const {
  if (cell.usable) {
    QStyle::State state = QStyle::State_Enabled;
    if (ref == pressed) state |= QStyle::State_Sunken;
    if (ref == hovered) state |= QStyle::State_MouseOver;
    if (ref == marked) state |= QStyle::State_HasFocus;
    drawFace(p, face, cell.face, state);
  }
  QColor ink = cell.iconInk.isValid() ? cell.iconInk : look::kInk;
  if (!cell.usable) {
    ink = look::kInkOff;
    ink.setAlpha(140);
  }
  if (cell.icon) drawIcon(p, face.adjusted(0, 2, 0, -2), *cell.icon, ink);
  drawText(p, face.adjusted(2, 0, -2, 0), cell, ref.column, cell.usable ? look::kInk : ink);
}
