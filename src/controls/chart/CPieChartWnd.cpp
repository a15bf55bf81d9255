#include "controls/chart/CPieChartWnd.h"

#include <QKeyEvent>
#include <QPainter>
#include <QPainterPath>
#include <QScrollBar>

#include <cmath>

#include "core/Format.h"
#include "look/Look.h"

namespace {

constexpr int kMargin = 16;
constexpr int kFull = 360 * 16;  // Qt counts sixteenths of a degree

QString shownShare(double share) { return fixedText(share * 100, 2) + u'%'; }

template <class Channel>
QColor mapped(const QColor& colour, const Channel& channel) {
  return QColor(channel(colour.red()), channel(colour.green()), channel(colour.blue()));
}

}  // namespace

QColor LightenColor(const QColor& colour, double amount) {
  return mapped(colour, [=](int c) { return int(std::min(255., c + (255 - c) / 255. * amount)); });
}

QColor DarkenColor(const QColor& colour, double amount) {
  return mapped(colour, [=](int c) { return int(std::max(0., c - c / 255. * amount)); });
}

// Where the pie and the legend are painted, worked out from the size of the window.
struct CPieChartWnd::Sizes {
  QRectF face, base;  // of the pie: the disc that is seen, and the one that it stands on
  QRect legend;
  int row = 0;   // height of a legend's row
  int rows = 0;  // how many rows fit, with that of the total
};

CPieChartWnd::CPieChartWnd(QWidget* parent) : QWidget(parent), rows_(new QScrollBar(Qt::Vertical, this)) {
  setFocusPolicy(Qt::StrongFocus);
  setBackgroundRole(QPalette::Base);
  setAutoFillBackground(true);
  rows_->hide();
  connect(rows_, &QScrollBar::valueChanged, this, qOverload<>(&QWidget::update));
}

void CPieChartWnd::setCaption(const QString& caption) {
  caption_ = caption;
  setAccessibleName(caption);
  changed();
}

void CPieChartWnd::SetTitle(const QString& title) {
  title_ = title;
  update();
}

void CPieChartWnd::setTilt(double degrees) {
  tilt_ = std::clamp(degrees, 0., 80.);
  update();
}

bool CPieChartWnd::AddSlice(const QString& name, const QString& label, const QColor& colour, double value) {
  const bool known = std::any_of(slices_.begin(), slices_.end(), [&](const Slice& s) { return s.name == name; });
  if (name.isEmpty() || known || !(value > 0) || !std::isfinite(total_ + value)) return false;
  slices_.push_back({name, label, colour, value});
  total_ += value;
  changed();
  return true;
}

void CPieChartWnd::RemoveAllSlices() {
  slices_.clear();
  total_ = 0;
  changed();
}

CPieChartWnd::Sizes CPieChartWnd::sizes() const {
  Sizes s;
  const int top = kMargin + (caption_.isEmpty() ? 0 : 2 * fontMetrics().height());
  const int high = std::max(60, height() - top - kMargin);
  const double squeeze = 1 - tilt_ / 90, wall = tilt_ > 0 ? .09 : 0;  // of the pie's width
  const double wide = std::max(150., std::min(width() * .45, high / (squeeze + wall)));
  const double thick = wide * wall, discHigh = wide * squeeze;
  s.face = QRectF(kMargin, top + (high - discHigh - thick) / 2, wide, discHigh);
  s.base = s.face.translated(0, thick);
  const int left = int(s.face.right()) + 2 * kMargin;
  s.legend = QRect(left, top, std::max(0, width() - left - kMargin), high);
  s.row = fontMetrics().height() + 8;
  s.rows = std::max(1, high / s.row);
  return s;
}

void CPieChartWnd::changed() {
  QStringList values;
  for (const Slice& slice : slices_)
    values << slice.label + u' ' + FormatAmount(slice.value) + u' ' + shownShare(slice.value / total_);
  setAccessibleDescription(values.join(u'\n'));
  setToolTip(look::plainTip(accessibleDescription()));  // thin slices have no room for their percentage
  const Sizes s = sizes();
  const int all = int(slices_.size()) + 1;
  rows_->setRange(0, std::max(0, all - s.rows));
  rows_->setPageStep(s.rows);
  rows_->setVisible(all > s.rows);
  rows_->setGeometry(width() - rows_->sizeHint().width(), s.legend.top(), rows_->sizeHint().width(), s.legend.height());
  update();
}

void CPieChartWnd::resizeEvent(QResizeEvent*) { changed(); }

void CPieChartWnd::paintEvent(QPaintEvent*) {
  QPainter p(this);
  p.setRenderHint(QPainter::Antialiasing);
  p.setPen(look::kInk);
  QFont heading = font();
  heading.setPixelSize(QFontInfo(heading).pixelSize() * 5 / 4);
  heading.setWeight(QFont::Medium);
  p.setFont(heading);
  p.drawText(QRect(kMargin, kMargin, width() - 2 * kMargin, 2 * fontMetrics().height()), Qt::AlignLeft | Qt::AlignTop,
             caption_);
  p.setFont(font());
  if (total_ > 0) {
    paintPie(p, sizes());
    paintLegend(p, sizes());
  }
  if (!hasFocus()) return;
  p.setRenderHint(QPainter::Antialiasing, false);
  p.setPen(look::kFocus);
  p.drawRect(rect().adjusted(0, 0, -1, -1));
}

void CPieChartWnd::paintPie(QPainter& p, const Sizes& s) const {
  const QRectF &face = s.face, &base = s.base;
  const double thick = base.top() - face.top();
  const auto pointAt = [&](int angle) {  // on the edge of the face
    const double radians = angle * M_PI / (kFull / 2);
    return face.center() + QPointF(std::cos(radians) * face.width() / 2, -std::sin(radians) * face.height() / 2);
  };

  double before = 0;
  for (const Slice& slice : slices_) {  // clockwise from the right, so that the front half comes first
    const int from = -int(std::lround(before / total_ * kFull));
    before += slice.value;
    const int to = -int(std::lround(before / total_ * kFull));
    p.setPen(QPen(look::kPaper, 1));
    if (const int front = std::max(to, -kFull / 2); thick > 0 && from > front) {  // the wall below the slice
      QPainterPath wall(pointAt(from));
      wall.arcTo(face, from / 16., (front - from) / 16.);
      wall.lineTo(pointAt(front) + QPointF(0, thick));
      wall.arcTo(base, front / 16., (from - front) / 16.);
      wall.closeSubpath();
      p.setBrush(DarkenColor(slice.colour, 60));
      p.drawPath(wall);
    }
    p.setBrush(slice.colour);
    if (from - to >= kFull)
      p.drawEllipse(face);
    else
      p.drawPie(face, from, to - from);
  }

  before = 0;
  for (const Slice& slice : slices_) {
    const double part = slice.value / total_, middle = (before + slice.value / 2) / total_;
    before += slice.value;
    if (part < .055) continue;  // the text would cover other slices; the legend has the percentage
    const QPointF edge = pointAt(-int(std::lround(middle * kFull)));
    const QPointF at = slices_.size() == 1 ? face.center() : face.center() + (edge - face.center()) * .68;
    p.setPen(qGray(slice.colour.rgb()) < 140 ? look::kPaper : look::kInk);
    p.drawText(QRectF(at.x() - 40, at.y() - 10, 80, 20), Qt::AlignCenter, shownShare(part));
  }
}

void CPieChartWnd::paintLegend(QPainter& p, const Sizes& s) const {
  const int first = rows_->value(), all = int(slices_.size()) + 1, shown = std::min(all - first, s.rows);
  const int right = s.legend.right() - (rows_->isVisible() ? rows_->width() : 0);
  QFont bold = font();
  bold.setWeight(QFont::Bold);
  const int amounts = QFontMetrics(bold).horizontalAdvance(FormatAmount(total_)) + 12;
  const int shares = fontMetrics().horizontalAdvance(QStringLiteral("100.00%")) + 12;
  const bool hasShares = s.legend.width() > 2 * amounts + shares;
  int y = s.legend.top() + std::max(0, (s.legend.height() - shown * s.row) / 2);
  for (int row = first; row < first + shown; ++row, y += s.row) {
    const bool isTotal = row == all - 1;
    const QString amount = FormatAmount(isTotal ? total_ : slices_[row].value);
    p.setFont(isTotal ? bold : font());
    QRect line(s.legend.left(), y, right - s.legend.left(), s.row);
    if (isTotal)
      p.fillRect(QRect(line.left(), line.top(), line.width(), 1), look::kHair);
    else
      p.fillRect(QRect(line.left(), line.top() + (s.row - 12) / 2, 12, 12), slices_[row].colour);
    p.setPen(look::kInk);
    p.drawText(line, Qt::AlignRight | Qt::AlignVCenter, amount);
    line.setRight(right - amounts);
    if (hasShares && !isTotal) {
      p.setPen(look::kInkSoft);
      p.drawText(line, Qt::AlignRight | Qt::AlignVCenter, shownShare(share(row)));
      p.setPen(look::kInk);
    }
    line.adjust(20, 0, hasShares ? -shares : 0, 0);
    p.drawText(line, Qt::AlignLeft | Qt::AlignVCenter,
               p.fontMetrics().elidedText(isTotal ? title_ : slices_[row].label, Qt::ElideRight, line.width()));
  }
}

void CPieChartWnd::wheelEvent(QWheelEvent* event) {
  if (rows_->isVisible()) QCoreApplication::sendEvent(rows_, event);
}

void CPieChartWnd::keyPressEvent(QKeyEvent* event) {
  const int step = event->key() == Qt::Key_Down ? 1 : event->key() == Qt::Key_Up ? -1 : 0;
  if (step && rows_->isVisible())
    rows_->setValue(rows_->value() + step);
  else
    QWidget::keyPressEvent(event);
}
