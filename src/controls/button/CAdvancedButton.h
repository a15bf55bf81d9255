// The one big button that a dialog is about, such as "Log in".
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
