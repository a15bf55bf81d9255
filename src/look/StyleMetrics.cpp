// The sizes and distances of the style.
#include <QStyleOption>
#include <QTextFormat>

#include "look/WidgetState.h"

namespace look {

int Style::pixelMetric(PixelMetric m, const QStyleOption* o, const QWidget* w) const {
  switch (m) {
    case PM_ScrollBarExtent:
      return 12;
    case PM_ScrollBarSliderMin:
      return 24;
    case PM_DefaultFrameWidth:
      return w && w->inherits("QAbstractScrollArea") ? 1 : 2;
    case PM_ButtonMargin:
      return 6;
    case PM_ButtonShiftHorizontal:
    case PM_ButtonShiftVertical:
      return 0;
    case PM_IndicatorWidth:
    case PM_IndicatorHeight:
    case PM_ExclusiveIndicatorWidth:
    case PM_ExclusiveIndicatorHeight:
      return textSize(w) + 2;
    case PM_CheckBoxLabelSpacing:
    case PM_RadioButtonLabelSpacing:
      return 5;
    case PM_TabBarTabHSpace:
      return 20;
    case PM_TabBarTabVSpace:
      return 6;
    case PM_TabBarBaseOverlap:
      return 0;
    case PM_HeaderMargin:
      return 5;
    case PM_HeaderMarkSize:
      return 8;
    case PM_SmallIconSize:
    case PM_ButtonIconSize:
      return 16;
    case PM_MenuBarItemSpacing:
      return 0;
    case PM_MenuBarVMargin:
      return 0;
    case PM_MenuBarHMargin:
      return 4;
    default:
      return QProxyStyle::pixelMetric(m, o, w);
  }
}

int Style::styleHint(StyleHint h, const QStyleOption* o, const QWidget* w, QStyleHintReturn* r) const {
  switch (h) {
    case SH_Table_GridLineColor:
      return int(kHair.rgb());
    case SH_EtchDisabledText:
    case SH_DitherDisabledText:
      return 0;
    case SH_ScrollBar_LeftClickAbsolutePosition:
      return 0;
    case SH_ComboBox_Popup:
      return 0;
    case SH_ComboBox_AllowWheelScrolling:
    case SH_TabBar_AllowWheelScrolling:
      return 0;  // the wheel must not change an order, or leave its form, when the mouse passes over a list or tab
    case SH_MenuBar_AltKeyNavigation:
      return 0;  // a tap on Alt must not take the keyboard from a number that is being typed; Alt+F opens its menu
    case SH_LineEdit_PasswordCharacter:
      return 0x25CF;
    case SH_TextControl_FocusIndicatorTextCharFormat:  // around a link in a sentence
      if (auto* answer = qstyleoption_cast<QStyleHintReturnVariant*>(r)) {
        QTextCharFormat format;
        format.setProperty(QTextFormat::OutlinePen, QPen(kFocus, 2));
        answer->variant = format;
      }
      return 1;
    default:
      return QProxyStyle::styleHint(h, o, w, r);
  }
}

QIcon Style::standardIcon(StandardPixmap which, const QStyleOption* o, const QWidget* w) const {
  // Every menu bar asks for this icon. For Qt's own, all image plug-ins would be loaded before the first window opens.
  if (which == SP_ToolBarHorizontalExtensionButton) return icon(Icon::More);
  return QProxyStyle::standardIcon(which, o, w);
}

QRect Style::subControlRect(ComplexControl c, const QStyleOptionComplex* o, SubControl s, const QWidget* w) const {
  const QRect r = o->rect;
  const int arrow = textSize(w) + 2;
  const QRect edit = visualRect(o->direction, r, r.adjusted(isInvalid(w) ? 7 : 3, 1, -arrow - 2, -1));
  if (c == CC_ComboBox && s == SC_ComboBoxArrow)
    return visualRect(o->direction, r, QRect(r.right() - arrow - 1, r.top(), arrow, r.height()));
  if (c == CC_ComboBox && s == SC_ComboBoxEditField) return edit;
  if (c == CC_SpinBox) {
    const QRect arrows(r.right() - arrow - 1, r.top() + 1, arrow, r.height() - 2);
    switch (s) {
      case SC_SpinBoxEditField:
        return edit;
      case SC_SpinBoxUp:
        return visualRect(o->direction, r, arrows.adjusted(0, 0, 0, -arrows.height() / 2));
      case SC_SpinBoxDown:
        return visualRect(o->direction, r, arrows.adjusted(0, arrows.height() / 2, 0, 0));
      default:
        return r;
    }
  }
  if (c == CC_ScrollBar) {
    const auto* b = static_cast<const QStyleOptionSlider*>(o);
    const bool across = b->orientation == Qt::Horizontal;
    const int length = across ? r.width() : r.height(), range = b->maximum - b->minimum;
    const int handle =
        range ? std::clamp(int(qint64(length) * b->pageStep / (range + b->pageStep)), std::min(24, length), length)
              : length;
    const int at = sliderPositionFromValue(b->minimum, b->maximum, b->sliderPosition, length - handle, b->upsideDown);
    const auto part = [&](int from, int size) {
      return across ? QRect(r.left() + from, r.top(), size, r.height())
                    : QRect(r.left(), r.top() + from, r.width(), size);
    };
    switch (s) {
      case SC_ScrollBarSlider:
        return part(at, handle);
      case SC_ScrollBarGroove:
        return r;
      case SC_ScrollBarSubPage:
        return part(0, at);
      case SC_ScrollBarAddPage:
        return part(at + handle, length - at - handle);
      default:
        return {};
    }
  }
  return QProxyStyle::subControlRect(c, o, s, w);
}

QRect Style::subElementRect(SubElement e, const QStyleOption* o, const QWidget* w) const {
  if (e == SE_LineEditContents) {
    const auto* f = qstyleoption_cast<const QStyleOptionFrame*>(o);
    if (f && f->lineWidth <= 0) return o->rect.adjusted(-1, 0, 0, 0);  // the edit inside a list or date field
    return o->rect.adjusted(isInvalid(w) ? 6 : 2, 0, -2, -1);
  }
  return QProxyStyle::subElementRect(e, o, w);
}

}  // namespace look
