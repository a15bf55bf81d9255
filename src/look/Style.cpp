#include "look/Look.h"

#include <QCoreApplication>
#include <QPainter>
#include <QResizeEvent>
#include <QStyleOption>
#include <QTextDocument>
#include <QWidget>

namespace look {
namespace {

constexpr double kRadius = 2;

// One logical pixel of frame, drawn inside the rectangle, sharp at every whole scale.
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
  const QPointF points[] = {{centre.x() - half, centre.y() - h}, {centre.x() + half, centre.y() - h}, {centre.x(), centre.y() + h}};
  p.drawPolygon(points, 3);
  p.restore();
}

// Marks grow with the text beside them.
int textSize(const QWidget* w) {
  const int pixels = w ? w->font().pixelSize() : 0;
  return pixels > 0 ? std::min(pixels, 24) : kSizes[0].text;
}
double arrowSize(const QWidget* w) { return textSize(w) * .29; }

bool isInvalid(const QWidget* w) { return w && w->property("invalid").toBool(); }

struct Frame { QColor fill, line; double width; };

// Fields and lists to choose from share one frame: usable, focused, refused, read-only, disabled.
Frame fieldFrame(const QStyleOption& o, const QWidget* w, bool readOnly) {
  const bool on = o.state & QStyle::State_Enabled, focus = o.state & QStyle::State_HasFocus;
  if (!on || readOnly) return {o.palette.color(QPalette::Window), focus ? kFocus : kHair, focus ? 2. : 1.};
  const QColor fill = o.palette.color(QPalette::Base);
  return {fill, focus ? kFocus : isInvalid(w) ? kError : kLine, focus ? 2. : 1.};
}

// A refused value keeps its mark while the focus frame comes and goes.
void invalidMark(QPainter& p, const QRect& r) { p.fillRect(QRect(r.left() + 2, r.top() + 2, 4, r.height() - 4), kError); }

void buttonFace(QPainter& p, const QStyleOption& o, bool strong) {
  const bool on = o.state & QStyle::State_Enabled, focus = o.state & QStyle::State_HasFocus;
  const bool down = o.state & (QStyle::State_Sunken | QStyle::State_On);
  QColor face = o.palette.color(on ? QPalette::Normal : QPalette::Disabled, QPalette::Button);
  if (on && down) face = face.darker(114);
  else if (on && (o.state & QStyle::State_MouseOver)) face = face.lighter(104);
  if (on && focus) {
    box(p, o.rect, face, kFocus, 2);
    box(p, QRectF(o.rect).adjusted(2, 2, -2, -2), Qt::transparent, kPaper);
  } else {
    box(p, o.rect, face, !on ? kHair : strong ? kInk : kLine);
  }
}

}  // namespace

QFont font(int pixels, int weight, Language language) {
  const bool simplified = language == Language::SimplifiedChinese;
  QFont f;
  f.setFamilies({"Roboto", simplified ? "Noto Sans CJK SC" : "Noto Sans CJK HK",
                 "Segoe UI", simplified ? "Microsoft YaHei UI" : "Microsoft JhengHei UI", "PingFang HK"});
  f.setPixelSize(pixels);
  f.setWeight(QFont::Weight(weight));
  return f;
}

void setFace(QWidget& w, const QColor& face, const QColor& text) {
  QPalette p = w.palette();
  for (auto group : {QPalette::Active, QPalette::Inactive}) {
    p.setColor(group, QPalette::Button, face);
    p.setColor(group, QPalette::ButtonText, text);
  }
  w.setPalette(p);
}

// Pure red is hard to read in thin strokes. The weight that it replaces comes back with the next colour.
void setTextColour(QWidget& w, const QColor& colour) {
  QPalette p = w.palette();
  for (auto group : {QPalette::Active, QPalette::Inactive})
    for (auto role : {QPalette::Text, QPalette::WindowText}) p.setColor(group, role, colour);
  w.setPalette(p);

  constexpr char kWeight[] = "weightBeforeRed";
  const bool red = colour == kDown, wasRed = w.property(kWeight).isValid();
  if (red == wasRed) return;
  QFont f = w.font();
  const int before = wasRed ? w.property(kWeight).toInt() : f.weight();
  w.setProperty(kWeight, red ? QVariant(before) : QVariant());
  f.setWeight(QFont::Weight(red ? int(QFont::Bold) : before));
  w.setFont(f);
}

void setInvalid(QWidget& w, bool invalid) {
  if (isInvalid(&w) == invalid) return;
  w.setProperty("invalid", invalid);
  QResizeEvent makeRoom(w.size(), w.size());  // lists place the edit inside them only then
  QCoreApplication::sendEvent(&w, &makeRoom);
  w.update();
}

QString plainTip(const QString& text) {
  return Qt::mightBeRichText(text) ? QStringLiteral("<span>%1</span>").arg(text.toHtmlEscaped()) : text;
}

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
  for (auto role : {QPalette::Text, QPalette::WindowText, QPalette::ButtonText}) p.setColor(QPalette::Disabled, role, kInkOff);
  p.setColor(QPalette::Disabled, QPalette::Button, kWindow);
  p.setColor(QPalette::Disabled, QPalette::Base, kWindow);
  return p;
}

void Style::polish(QWidget* w) {
  QProxyStyle::polish(w);
  if (w->inherits("QAbstractButton") || w->inherits("QComboBox") || w->inherits("QScrollBar")) w->setAttribute(Qt::WA_Hover);
  if (w->inherits("QMenu")) {  // a pale bar, so that icons stay readable on it
    QPalette p = w->palette();
    p.setColor(QPalette::Highlight, kHair);
    p.setColor(QPalette::HighlightedText, kInk);
    w->setPalette(p);
  }
}

int Style::pixelMetric(PixelMetric m, const QStyleOption* o, const QWidget* w) const {
  switch (m) {
    case PM_ScrollBarExtent: return 12;
    case PM_ScrollBarSliderMin: return 24;
    case PM_DefaultFrameWidth: return w && w->inherits("QAbstractScrollArea") ? 1 : 2;
    case PM_ButtonMargin: return 6;
    case PM_ButtonShiftHorizontal: case PM_ButtonShiftVertical: return 0;
    case PM_IndicatorWidth: case PM_IndicatorHeight: case PM_ExclusiveIndicatorWidth: case PM_ExclusiveIndicatorHeight: return textSize(w) + 2;
    case PM_CheckBoxLabelSpacing: case PM_RadioButtonLabelSpacing: return 5;
    case PM_TabBarTabHSpace: return 20;
    case PM_TabBarTabVSpace: return 6;
    case PM_TabBarBaseOverlap: return 0;
    case PM_HeaderMargin: return 5;
    case PM_HeaderMarkSize: return 8;
    case PM_SmallIconSize: case PM_ButtonIconSize: return 16;
    case PM_MenuBarItemSpacing: return 0;
    case PM_MenuBarVMargin: return 0;
    case PM_MenuBarHMargin: return 4;
    default: return QProxyStyle::pixelMetric(m, o, w);
  }
}

int Style::styleHint(StyleHint h, const QStyleOption* o, const QWidget* w, QStyleHintReturn* r) const {
  switch (h) {
    case SH_Table_GridLineColor: return int(kHair.rgb());
    case SH_EtchDisabledText: case SH_DitherDisabledText: return 0;
    case SH_ScrollBar_LeftClickAbsolutePosition: return 0;
    case SH_ComboBox_Popup: return 0;
    case SH_ComboBox_AllowWheelScrolling: return 0;  // nobody changes an order by rolling past a list
    case SH_LineEdit_PasswordCharacter: return 0x25CF;
    default: return QProxyStyle::styleHint(h, o, w, r);
  }
}

void Style::drawPrimitive(PrimitiveElement e, const QStyleOption* o, QPainter* p, const QWidget* w) const {
  const bool on = o->state & State_Enabled, focus = o->state & State_HasFocus;
  switch (e) {
    case PE_PanelLineEdit: {
      const auto* f = qstyleoption_cast<const QStyleOptionFrame*>(o);
      if (f && f->lineWidth <= 0) return;  // the edit inside a list or date field, which paints the ground
      const Frame frame = fieldFrame(*o, w, o->state & State_ReadOnly);
      box(*p, o->rect, frame.fill, frame.line, frame.width);
      if (isInvalid(w)) invalidMark(*p, o->rect);
      return;
    }
    case PE_FrameLineEdit: return;
    case PE_PanelButtonCommand: {
      const auto* b = qstyleoption_cast<const QStyleOptionButton*>(o);
      if (b && (b->features & QStyleOptionButton::Flat) && !(o->state & (State_MouseOver | State_Sunken | State_On | State_HasFocus))) return;
      buttonFace(*p, *o, b && (b->features & QStyleOptionButton::DefaultButton));
      return;
    }
    case PE_PanelButtonTool: case PE_PanelButtonBevel:
      if (!(o->state & State_AutoRaise) || (on && o->state & (State_MouseOver | State_Sunken | State_On | State_HasFocus))) buttonFace(*p, *o, false);
      return;
    case PE_FrameDefaultButton: case PE_FrameFocusRect: return;  // every control shows the focus in its own frame
    case PE_IndicatorCheckBox: case PE_IndicatorRadioButton: {
      const QColor fill = on ? kPaper : kWindow, mark = on ? kInk : kInkOff, line = !on ? kHair : focus ? kFocus : kLine;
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
      if (o->state & State_On) { p->setPen(Qt::NoPen); p->setBrush(mark); const double in = r.width() * .29; p->drawEllipse(r.adjusted(in, in, -in, -in)); }
      p->restore();
      return;
    }
    case PE_Frame: {
      const QRect r = o->rect;
      const QColor c = focus ? kFocus : kLine;
      for (const int y : {r.top(), r.bottom()}) p->fillRect(QRect(r.left(), y, r.width(), 1), c);
      for (const int x : {r.left(), r.right()}) p->fillRect(QRect(x, r.top(), 1, r.height()), c);
      return;
    }
    case PE_FrameTabBarBase: case PE_FrameStatusBarItem: case PE_PanelStatusBar: return;
    default: QProxyStyle::drawPrimitive(e, o, p, w);
  }
}

void Style::drawControl(ControlElement e, const QStyleOption* o, QPainter* p, const QWidget* w) const {
  const QRect r = o->rect;
  switch (e) {
    case CE_Header: {  // the sort arrow stands on the free side, so that heads stay in line with their figures
      const auto* h = qstyleoption_cast<const QStyleOptionHeader*>(o);
      drawControl(CE_HeaderEmptyArea, o, p, w);
      p->fillRect(QRect(r.right(), r.top() + 4, 1, r.height() - 8), kHair.darker(115));
      const bool sorted = h->sortIndicator != QStyleOptionHeader::None, right = h->textAlignment & Qt::AlignRight;
      const QRect text = r.adjusted(sorted && right ? 14 : 5, 0, sorted && !right ? -14 : -5, -1);
      const QString shown = p->fontMetrics().elidedText(h->text, Qt::ElideRight, text.width());
      const bool saysNothing = shown != h->text && shown.size() < 3;  // above a column of small buttons
      if (!saysNothing) drawItemText(p, text, int(h->textAlignment) | Qt::TextSingleLine, h->palette, true, shown, QPalette::ButtonText);
      if (sorted) triangle(*p, {right ? r.left() + 8. : r.right() - 8., r.center().y() + .5}, 3.5, h->sortIndicator == QStyleOptionHeader::SortDown, kInk);
      return;
    }
    case CE_HeaderEmptyArea: {  // the line under the heads tells whether the list has the focus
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
    case CE_MenuBarEmptyArea: p->fillRect(r, kWindow); return;
    case CE_MenuBarItem: {
      const auto* m = qstyleoption_cast<const QStyleOptionMenuItem*>(o);
      const bool open = o->state & (State_Selected | State_Sunken);
      p->fillRect(r, open ? kHair : kWindow);
      drawItemText(p, r, Qt::AlignCenter | Qt::TextShowMnemonic | Qt::TextSingleLine, o->palette, o->state & State_Enabled, m->text, QPalette::WindowText);
      return;
    }
    default: QProxyStyle::drawControl(e, o, p, w);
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
      triangle(*p, QRectF(subControlRect(c, o, part, w)).center(), arrowSize(w) - .5, part == SC_SpinBoxUp, on ? kInkSoft : kHair.darker(120));
    return;
  }
  if (c == CC_GroupBox && !(o->subControls & SC_GroupBoxCheckBox)) {  // a group is a heading with a rule, not a box
    const auto* g = static_cast<const QStyleOptionGroupBox*>(o);
    const int text = g->fontMetrics.horizontalAdvance(g->text), high = g->fontMetrics.height();
    drawItemText(p, QRect(o->rect.left(), o->rect.top(), text + 4, high), Qt::AlignLeft | Qt::AlignVCenter, o->palette, on, g->text, QPalette::WindowText);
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

QRect Style::subControlRect(ComplexControl c, const QStyleOptionComplex* o, SubControl s, const QWidget* w) const {
  const QRect r = o->rect;
  const int arrow = textSize(w) + 2;
  const QRect edit = visualRect(o->direction, r, r.adjusted(isInvalid(w) ? 7 : 3, 1, -arrow - 2, -1));
  if (c == CC_ComboBox && s == SC_ComboBoxArrow) return visualRect(o->direction, r, QRect(r.right() - arrow - 1, r.top(), arrow, r.height()));
  if (c == CC_ComboBox && s == SC_ComboBoxEditField) return edit;
  if (c == CC_SpinBox) {
    const QRect arrows(r.right() - arrow - 1, r.top() + 1, arrow, r.height() - 2);
    switch (s) {
      case SC_SpinBoxEditField: return edit;
      case SC_SpinBoxUp: return visualRect(o->direction, r, arrows.adjusted(0, 0, 0, -arrows.height() / 2));
      case SC_SpinBoxDown: return visualRect(o->direction, r, arrows.adjusted(0, arrows.height() / 2, 0, 0));
      default: return r;
    }
  }
  if (c == CC_ScrollBar) {
    const auto* b = static_cast<const QStyleOptionSlider*>(o);
    const bool across = b->orientation == Qt::Horizontal;
    const int length = across ? r.width() : r.height(), range = b->maximum - b->minimum;
    const int handle = range ? std::clamp(int(qint64(length) * b->pageStep / (range + b->pageStep)), std::min(24, length), length) : length;
    const int at = sliderPositionFromValue(b->minimum, b->maximum, b->sliderPosition, length - handle, b->upsideDown);
    const auto part = [&](int from, int size) { return across ? QRect(r.left() + from, r.top(), size, r.height()) : QRect(r.left(), r.top() + from, r.width(), size); };
    switch (s) {
      case SC_ScrollBarSlider: return part(at, handle);
      case SC_ScrollBarGroove: return r;
      case SC_ScrollBarSubPage: return part(0, at);
      case SC_ScrollBarAddPage: return part(at + handle, length - at - handle);
      default: return {};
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
