// The large button with the main action of a dialog, such as "Log in".
#pragma once

#include "controls/button/CButtonToolTip.h"

class CAdvancedButton : public CButtonToolTip {
 public:
  explicit CAdvancedButton(QWidget* parent = nullptr) : CButtonToolTip(parent) {
    setFont(look::font(17, QFont::Bold));
    look::setFace(*this, look::kAction, look::kPaper);
  }
  void SetFaceColor(const QColor& face) {
    look::setFace(*this, face, palette().color(QPalette::Active, QPalette::ButtonText));
  }
  void SetTextColor(const QColor& text) {
    look::setFace(*this, palette().color(QPalette::Active, QPalette::Button), text);
  }
};
