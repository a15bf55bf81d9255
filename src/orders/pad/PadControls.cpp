#include "orders/pad/PadControls.h"

#include <QCheckBox>
#include <QFocusEvent>
#include <QPainter>

#include "controls/button/CButtonToolTip.h"
#include "controls/edit/SelectAllEdit.h"
#include "look/Look.h"

namespace pad {
namespace {
constexpr int kLargeHeight = 40;
constexpr int kLargeWord = 15;

}  // namespace

QColor colourOf(OrderSide side) { return side == BuySide ? look::kBuy : look::kSell; }

bool isLeaving(const QEvent& event) {
  return event.type() == QEvent::FocusOut && hasMoved(static_cast<const QFocusEvent&>(event).reason());
}

bool isControl(const QWidget& widget) {
  return widget.focusPolicy() != Qt::NoFocus || qobject_cast<const QAbstractButton*>(&widget);
}

NameLabel::NameLabel(QWidget* parent) : QLabel(parent) {
  styleValue(*this, QFont::Bold, Qt::AlignLeft);
  setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
  setFixedHeight(look::kSizes[0].field);
}

// Cuts a long name in the middle, since the name of an option ends with its strike.
void NameLabel::paintEvent(QPaintEvent*) {
  const int indent = field_ ? field_->mapTo(window(), QPoint()).x() - mapTo(window(), QPoint()).x() : 0;
  const int room = width() - fontMetrics().horizontalAdvance(text());
  QRect place = rect();
  place.setLeft(std::clamp(room, 0, std::max(0, indent)));
  const QString shown = fontMetrics().elidedText(text(), Qt::ElideMiddle, place.width());
  QPainter painter(this);
  // An error is red, which is too faint on the colour of a side.
  if (palette().color(QPalette::WindowText) == look::kError)
    painter.fillRect(painter.boundingRect(place, int(alignment()), shown).adjusted(-3, 0, 3, 0), look::kPaper);
  painter.drawText(place, int(alignment()), shown);
}

QCheckBox* makeCheckBox(QWidget* parent) {
  auto* box = new QCheckBox(parent);
  box->setFixedHeight(look::kSizes[0].field);
  return box;
}

QWidget* makeBlank() {
  auto* blank = new QLabel;
  makeSquare(*blank);
  return blank;
}

void makeSquare(QWidget& button) { button.setFixedSize(look::kSizes[0].field, look::kSizes[0].field); }

void makeLarge(CButtonToolTip& button, bool decides) {
  button.setFixedHeight(kLargeHeight);
  button.setFont(decides ? look::font(kLargeWord, QFont::Bold) : look::font(look::kSizes[0].text));
}

void styleValue(QLabel& value, QFont::Weight weight, Qt::Alignment alignment) {
  value.setTextFormat(Qt::PlainText);
  value.setFont(look::font(look::kSizes[0].text, weight));
  look::setTextColour(value, look::kInk);
  value.setAlignment(alignment | Qt::AlignVCenter);
}

}  // namespace pad
