#include "controls/text/ColourControls.h"

#include "controls/edit/SelectAllEdit.h"
#include "look/Look.h"

namespace {

void setGround(QWidget& w, const QColor& colour) {
  QPalette p = w.palette();
  for (const auto group : {QPalette::Active, QPalette::Inactive})
    for (const auto role : {QPalette::Base, QPalette::Window}) p.setColor(group, role, colour);
  w.setPalette(p);
}

}  // namespace

CColorStatic::CColorStatic(QWidget* parent) : QLabel(parent) { setTextFormat(Qt::PlainText); }
void CColorStatic::SetTextColor(const QColor& colour) { look::setTextColour(*this, colour); }
void CColorStatic::SetBkColor(const QColor& colour) {
  setGround(*this, colour);
  setAutoFillBackground(true);
  setContentsMargins(4, 0, 4, 0);
}

CColorEdit::CColorEdit(QWidget* parent) : QLineEdit(parent) {}
void CColorEdit::SetTextColor(const QColor& colour) { look::setTextColour(*this, colour); }
void CColorEdit::SetBkColor(const QColor& colour) { setGround(*this, colour); }

void CColorEdit::focusInEvent(QFocusEvent* event) {
  QLineEdit::focusInEvent(event);
  selectOnFocus(*this, *event);
}

void ApplyLargeBoldFont(QWidget& control) {
  QFont font = control.font();
  font.setPixelSize(15);
  font.setWeight(QFont::Bold);
  control.setFont(font);
}
