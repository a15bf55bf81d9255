#include "controls/button/CLinkButton.h"

CLinkButton::CLinkButton(const QString& mark, const QColor& colour, QWidget* parent)
    : CButtonToolTip(parent), colour_(colour) {
  setCheckable(true);
  setFocusPolicy(Qt::TabFocus);  // a click leaves the keyboard in the field that the user is typing in
  setText(mark);
}

void CLinkButton::checkStateSet() { look::setFace(*this, isChecked() ? colour_ : look::kButton); }
