// The painting of the style.
#include <QPainter>
#include <QStyleOption>

#include "look/WidgetState.h"

namespace look {
namespace {

constexpr double kRadius = 2;

// Fills the rectangle and draws a frame inside it, which is sharp at every whole scale of the screen.
void box(QPainter& p, const QRectF& r, const QColor& fill, const QColor& frame, double width = 1) {
  p.save();
  p.setRenderHint(QPainter::Antialiasing);
  p.setPen(QPen(frame, width));
  p.setBrush(fill);
  const double in = width / 2;
  p.drawRoundedRect(r.adjusted(in, in, -in, -in), kRadius, kRadius);
  p.restore();
}

void triangle(QPainter& p, const QPointF& centre, double half, bool up, const QColor& colour) {
  p.save();
  p.setRenderHint(QPainter::Antialiasing);
  p.setPen(Qt::NoPen);
  p.setBrush(colour);
  const double h = up ? -half / 2 : half / 2;
  const QPointF points[] = {
      {centre.x() - half, centre.y() - h}, {centre.x() + half, centre.y() - h}, {centre.x(), centre.y() + h}};
  p.drawPolygon(points, 3);
  p.restore();
}

double arrowSize(const QWidget* w) { return textSize(w) * .29; }

struct Frame {
  QColor fill, line;
  double width;
};

// The frame of fields and combo boxes by their state: usable, focused, refused, read-only or disabled.
Frame fieldFrame(const QStyleOption& o, const QWidget* w, bool readOnly) {
  const bool on = o.state & QStyle::State_Enabled, focus = o.state & QStyle::State_HasFocus;
  if (!on || readOnly) return {o.palette.color(QPalette::Window), focus ? kFocus : kHair, focus ? 2. : 1.};
  const QColor fill = o.palette.color(QPalette::Base);
  return {fill, focus ? kFocus : isInvalid(w) ? kError : kLine, focus ? 2. : 1.};
}

// The mark of a field whose value was refused. It lies inside the frame, so that a focused field shows it, too.
void invalidMark(QPainter& p, const QRect& r) {
  p.fillRect(QRect(r.left() + 2, r.top() + 2, 4, r.height() - 4), kError);
}

void buttonFace(QPainter& p, const QStyleOption& o, bool strong) {
  const bool on = o.state & QStyle::State_Enabled, focus = o.state & QStyle::State_HasFocus;
  const bool down = o.state & (QStyle::State_Sunken | QStyle::State_On);
  QColor face = o.palette.color(on ? QPalette::Normal : QPalette::Disabled, QPalette::Button);
  if (on && down)
    face = face.darker(114);
  else if (on && (o.state & QStyle::State_MouseOver))
    face = face.lighter(104);
  if (on && focus) {
    box(p, o.rect, face, kFocus, 2);
    box(p, QRectF(o.rect).adjusted(2, 2, -2, -2), Qt::transparent, kPaper);
  } else {
    box(p, o.rect, face, !on ? kHair : strong ? kInk : kLine);
  }
}

}  // namespace

QPalette Style::standardPalette() const {
  QPalette p(kInk, kButton, kPaper, kLine, kHair, kInk, kPaper, kPaper, kWindow);
  p.setColor(QPalette::AlternateBase, kZoneA.band);
  p.setColor(QPalette::Highlight, kSelect);
  p.setColor(QPalette::HighlightedText, kPaper);
  p.setColor(QPalette::Link, kFocus);
  p.setColor(QPalette::LinkVisited, kFocus);
  p.setColor(QPalette::PlaceholderText, kInkOff);
  p.setColor(QPalette::ToolTipBase, kNotice);
  p.setColor(QPalette::ToolTipText, kInk);
  for (auto role : {QPalette::Text, QPalette::WindowText, QPalette::ButtonText})
    p.setColor(QPalette::Disabled, role, kInkOff);
  p.setColor(QPalette::Disabled, QPalette::Button, kWindow);
  p.setColor(QPalette::Disabled, QPalette::Base, kWindow);
  return p;
}

void Style::polish(QWidget* w) {
  QProxyStyle::polish(w);
  if (w->inherits("QAbstractButton") || w->inherits("QComboBox") || w->inherits("QScrollBar"))
    w->setAttribute(Qt::WA_Hover);
  // The wheel takes the keyboard nowhere: the user goes on typing in the same field.
  if (w->focusPolicy() == Qt::WheelFocus) w->setFocusPolicy(Qt::StrongFocus);
  if (w->inherits("QMenu")) {  // a pale bar on the entry under the mouse, so that its icon can be seen
    QPalette p = w->palette();
    p.setColor(QPalette::Highlight, kHair);
    p.setColor(QPalette::HighlightedText, kInk);
    w->setPalette(p);
  }
}

void Style::drawPrimitive(PrimitiveElement e, const QStyleOption* o, QPainter* p, const QWidget* w) const {
  const bool on = o->state & State_Enabled, focus = o->state & State_HasFocus;
  switch (e) {
    case PE_PanelLineEdit: {
      const auto* f = qstyleoption_cast<const QStyleOptionFrame*>(o);
      if (f && f->lineWidth <= 0) return;  // the edit inside a combo box or date field, which paints the ground itself
      const Frame frame = fieldFrame(*o, w, o->state & State_ReadOnly);
      box(*p, o->rect, frame.fill, frame.line, frame.width);
      if (isInvalid(w)) invalidMark(*p, o->rect);
      return;
    }
    case PE_FrameLineEdit:
      return;
    case PE_PanelButtonCommand: {
      const auto* b = qstyleoption_cast<const QStyleOptionButton*>(o);
      if (b && (b->features & QStyleOptionButton::Flat) &&
          !(o->state & (State_MouseOver | State_Sunken | State_On | State_HasFocus)))
        return;
      buttonFace(*p, *o, b && (b->features & QStyleOptionButton::DefaultButton));
      return;
    }
    case PE_PanelButtonTool:
    case PE_PanelButtonBevel:
      if (!(o->state & State_AutoRaise) ||
          (on && o->state & (State_MouseOver | State_Sunken | State_On | State_HasFocus)))
        buttonFace(*p, *o, false);
      return;
    case PE_FrameDefaultButton:
    case PE_FrameFocusRect:
      return;  // every control shows the focus in its own frame
    case PE_IndicatorCheckBox:
    case PE_IndicatorRadioButton: {
      const QColor fill = on ? kPaper : kWindow, mark = on ? kInk : kInkOff,
                   line = !on     ? kHair
                          : focus ? kFocus
                                  : kLine;
      const QRectF r = o->rect;
      if (e == PE_IndicatorCheckBox) {
        box(*p, r, fill, line, focus && on ? 2 : 1);
        if (o->state & State_On) drawIcon(*p, r.adjusted(1, 1, -1, -1), Icon::Done, mark);
        if (o->state & State_NoChange) p->fillRect(r.adjusted(4, 6, -4, -6), mark);
        return;
      }
      p->save();
      p->setRenderHint(QPainter::Antialiasing);
      p->setPen(QPen(line, focus && on ? 2 : 1));
      p->setBrush(fill);
      p->drawEllipse(r.adjusted(1, 1, -1, -1));
      if (o->state & State_On) {
        p->setPen(Qt::NoPen);
        p->setBrush(mark);
        const double in = r.width() * .29;
        p->drawEllipse(r.adjusted(in, in, -in, -in));
      }
      p->restore();
      return;
    }
    case PE_Frame: {
      const QRect r = o->rect;
      const QColor c = focus ? kFocus : w && w->property("readOnly").toBool() ? kHair : kLine;
      for (const int y : {r.top(), r.bottom()}) p->fillRect(QRect(r.left(), y, r.width(), 1), c);
      for (const int x : {r.left(), r.right()}) p->fillRect(QRect(x, r.top(), 1, r.height()), c);
      return;
    }
    case PE_FrameTabBarBase:
    case PE_FrameStatusBarItem:
    case PE_PanelStatusBar:
      return;
    default:
      QProxyStyle::drawPrimitive(e, o, p, w);
  }
}

void Style::drawControl(ControlElement e, const QStyleOption* o, QPainter* p, const QWidget* w) const {
  const QRect r = o->rect;
  switch (e) {
    case CE_Header: {  // the sort arrow stands on the side where the text doesn't begin, so that it moves no text
      const auto* h = qstyleoption_cast<const QStyleOptionHeader*>(o);
      drawControl(CE_HeaderEmptyArea, o, p, w);
      p->fillRect(QRect(r.right(), r.top() + 4, 1, r.height() - 8), kHair.darker(115));
      const bool sorted = h->sortIndicator != QStyleOptionHeader::None, right = h->textAlignment & Qt::AlignRight;
      const QRect text = r.adjusted(sorted && right ? 14 : 5, 0, sorted && !right ? -14 : -5, -1);
      const QString shown = p->fontMetrics().elidedText(h->text, Qt::ElideRight, text.width());
      const bool saysNothing = shown != h->text && shown.size() < 3;  // one letter and dots, above a narrow column
      if (!saysNothing)
        drawItemText(p, text, int(h->textAlignment) | Qt::TextSingleLine, h->palette, true, shown,
                     QPalette::ButtonText);
      if (sorted)
        triangle(*p, {right ? r.left() + 8. : r.right() - 8., r.center().y() + .5}, 3.5,
                 h->sortIndicator == QStyleOptionHeader::SortDown, kInk);
      return;
    }
    case CE_HeaderEmptyArea: {  // the line under the heads is coloured while the list has the focus
      const bool across = o->state & State_Horizontal;
      const bool focus = across && w && w->parentWidget() && w->parentWidget()->hasFocus();
      p->fillRect(r, kHeader);
      p->fillRect(QRect(r.left(), r.bottom() - focus, r.width(), 1 + focus), focus ? kFocus : across ? kLine : kHair);
      return;
    }
    case CE_TabBarTabShape: {
      const bool chosen = o->state & State_Selected;
      p->fillRect(r, chosen ? kPaper : o->state & State_MouseOver ? kButton : kHeader);
      p->fillRect(QRect(r.right(), r.top(), 1, r.height()), kHair.darker(115));
      if (chosen) p->fillRect(QRect(r.left(), r.top(), r.width() - 1, 2), o->state & State_HasFocus ? kFocus : kInk);
      return;
    }
    case CE_MenuBarEmptyArea:
      p->fillRect(r, kWindow);
      return;
    case CE_MenuBarItem: {
      const auto* m = qstyleoption_cast<const QStyleOptionMenuItem*>(o);
      const bool open = o->state & (State_Selected | State_Sunken);
      p->fillRect(r, open ? kHair : kWindow);
      drawItemText(p, r, Qt::AlignCenter | Qt::TextShowMnemonic | Qt::TextSingleLine, o->palette,
                   o->state & State_Enabled, m->text, QPalette::WindowText);
      return;
    }
    default:
      QProxyStyle::drawControl(e, o, p, w);
  }
}

void Style::drawComplexControl(ComplexControl c, const QStyleOptionComplex* o, QPainter* p, const QWidget* w) const {
  const bool on = o->state & State_Enabled;
  if (c == CC_ComboBox) {
    const auto* b = static_cast<const QStyleOptionComboBox*>(o);
    if (b->frame) {
      const Frame f = fieldFrame(*o, w, false);
      box(*p, o->rect, f.fill, f.line, f.width);
      if (isInvalid(w)) invalidMark(*p, o->rect);
    }
    const QRectF arrow = subControlRect(c, o, SC_ComboBoxArrow, w);
    triangle(*p, arrow.center(), arrowSize(w), false, on ? kInkSoft : kHair.darker(120));
    return;
  }
  if (c == CC_SpinBox) {
    const bool readOnly = w && w->property("readOnly").toBool();
    const Frame f = fieldFrame(*o, w, readOnly);
    box(*p, o->rect, f.fill, f.line, f.width);
    if (isInvalid(w)) invalidMark(*p, o->rect);
    if (readOnly) return;
    for (const auto part : {SC_SpinBoxUp, SC_SpinBoxDown})
      triangle(*p, QRectF(subControlRect(c, o, part, w)).center(), arrowSize(w) - .5, part == SC_SpinBoxUp,
               on ? kInkSoft : kHair.darker(120));
    return;
  }
  if (c == CC_GroupBox && !(o->subControls & SC_GroupBoxCheckBox)) {  // a group is a heading with a rule, not a box
    const auto* g = static_cast<const QStyleOptionGroupBox*>(o);
    const int text = g->fontMetrics.horizontalAdvance(g->text), high = g->fontMetrics.height();
    drawItemText(p, QRect(o->rect.left(), o->rect.top(), text + 4, high), Qt::AlignLeft | Qt::AlignVCenter, o->palette,
                 on, g->text, QPalette::WindowText);
    p->fillRect(QRect(o->rect.left() + text + 8, o->rect.top() + high / 2, o->rect.width() - text - 8, 1), kHair);
    return;
  }
  if (c == CC_ScrollBar) {
    p->fillRect(o->rect, kWindow);
    QRectF s = subControlRect(c, o, SC_ScrollBarSlider, w);
    s.adjust(2, 2, -2, -2);
    if (on) box(*p, s, o->state & (State_MouseOver | State_Sunken) ? kLine : kLine.lighter(135), Qt::transparent);
    return;
  }
  QProxyStyle::drawComplexControl(c, o, p, w);
}

}  // namespace look
