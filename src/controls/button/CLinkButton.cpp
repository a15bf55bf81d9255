#include "controls/button/CLinkButton.h"

CLinkButton::CLinkButton(const QString& mark, const QColor& colour, QWidget* parent)
    : CButtonToolTip(parent), colour_(colour) {
  setCheckable(true);
  setFocusPolicy(Qt::TabFocus);  // a click leaves the keyboard in the order that is being typed
  setText(mark);
}

void CLinkButton::checkStateSet() { look::setFace(*this, isChecked() ? colour_ : look::kButton); }
