#include "controls/button/CLinkButton.h"

CLinkButton::CLinkButton(const QString& mark, const QColor& colour, QWidget* parent)
    : CButtonToolTip(parent), colour_(colour) {
  setCheckable(true);
  setText(mark);
}

void CLinkButton::checkStateSet() { look::setFace(*this, isChecked() ? colour_ : look::kButton); }
