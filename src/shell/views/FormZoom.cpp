#include "shell/views/FormZoom.h"

#include <QAbstractButton>
#include <QAbstractSpinBox>
#include <QCheckBox>
#include <QComboBox>
#include <QLabel>
#include <QLayout>
#include <QLineEdit>
#include <QRadioButton>
#include <QScrollArea>
#include <QTabBar>

#include "controls/grid/GridView.h"
#include "controls/list/CMultilineList.h"
#include "look/Look.h"

namespace {

constexpr char kAtSmall[] = "sizesAtSmall";

using Size = int look::Sizes::*;

// A length of look::kSizes has a size of its own at each level. All others grow like the text.
int zoomed(int pixels, int level, std::initializer_list<Size> named) {
  const look::Sizes& small = look::kSizes[0];
  const look::Sizes& wanted = look::kSizes[level];
  for (const Size size : named)
    if (small.*size == pixels) return wanted.*size;
  return (pixels * wanted.text + small.text / 2) / small.text;
}

int zoomedGap(int pixels, int level) {
  return pixels < 0 ? pixels : (pixels * look::kSizes[level].gap + 2) / look::kSizes[0].gap;
}

bool isField(const QWidget* w) {
  if (qobject_cast<const QCheckBox*>(w) || qobject_cast<const QRadioButton*>(w)) return false;
  return qobject_cast<const QLineEdit*>(w) || qobject_cast<const QComboBox*>(w) ||
         qobject_cast<const QAbstractSpinBox*>(w) || qobject_cast<const QAbstractButton*>(w);
}

// True for widgets that size their inner parts by themselves.
bool isWhole(const QWidget* w) {
  return isField(w) || qobject_cast<const QAbstractButton*>(w) || qobject_cast<const QLabel*>(w) ||
         qobject_cast<const QTabBar*>(w) ||
         (qobject_cast<const QAbstractScrollArea*>(w) && !qobject_cast<const QScrollArea*>(w));
}

// The sizes that the form has given a widget for level S, remembered when it is first seen.
QVariantList sizesAtSmall(QWidget& w) {
  if (const QVariant known = w.property(kAtSmall); known.isValid()) return known.toList();
  const auto set = [](int length, int unset) { return length == unset ? -1 : length; };
  int minimumHeight = set(w.minimumHeight(), 0), maximumHeight = set(w.maximumHeight(), QWIDGETSIZE_MAX);
  if (isField(&w) && minimumHeight < 0 && maximumHeight < 0) minimumHeight = maximumHeight = look::kSizes[0].field;
  const auto* button = qobject_cast<QAbstractButton*>(&w);
  const QVariantList sizes{w.font().pixelSize(),
                           set(w.minimumWidth(), 0),
                           set(w.maximumWidth(), QWIDGETSIZE_MAX),
                           minimumHeight,
                           maximumHeight,
                           button ? button->iconSize().height() : 0};
  w.setProperty(kAtSmall, sizes);
  return sizes;
}

void zoomWidget(QWidget& w, int level) {
  const QVariantList sizes = sizesAtSmall(w);
  const auto size = [&](int i) { return sizes[i].toInt(); };
  QFont font = w.font();
  font.setPixelSize(zoomedFont(size(0), level));
  // Only the size is the widget's own: families change with the language.
  font.setResolveMask(QFont::SizeResolved | (w.testAttribute(Qt::WA_SetFont) ? uint(QFont::WeightResolved) : 0));
  w.setFont(font);
  // A label that has been cleared does not notice its new font, and would stay as high as it was.
  if (auto* label = qobject_cast<QLabel*>(&w); label && label->text().isEmpty()) label->setIndent(label->indent());
  if (size(1) >= 0) w.setMinimumWidth(zoomedWidth(size(1), level));
  if (size(2) >= 0) w.setMaximumWidth(zoomedWidth(size(2), level));
  if (size(3) >= 0) w.setMinimumHeight(zoomedHeight(size(3), level));
  if (size(4) >= 0) w.setMaximumHeight(zoomedHeight(size(4), level));
  if (auto* button = qobject_cast<QAbstractButton*>(&w)) {
    const int icon = zoomedHeight(size(5), level);
    button->setIconSize({icon, icon});
  }
}

void zoomLayout(QLayout& layout, int level) {
  QVariant atSmall = layout.property(kAtSmall);
  auto* grid = qobject_cast<QGridLayout*>(&layout);
  if (!atSmall.isValid()) {
    atSmall = grid ? QVariantList{grid->horizontalSpacing(), grid->verticalSpacing()} : QVariantList{layout.spacing()};
    layout.setProperty(kAtSmall, atSmall);
  }
  const QVariantList gaps = atSmall.toList();
  if (grid) {
    grid->setHorizontalSpacing(zoomedGap(gaps[0].toInt(), level));
    grid->setVerticalSpacing(zoomedGap(gaps[1].toInt(), level));
  } else {
    layout.setSpacing(zoomedGap(gaps[0].toInt(), level));
  }
  for (int i = 0; i < layout.count(); ++i)
    if (QLayout* inner = layout.itemAt(i)->layout()) zoomLayout(*inner, level);
}

}  // namespace

int zoomedFont(int pixels, int level) {
  return zoomed(pixels, level, {&look::Sizes::text, &look::Sizes::small, &look::Sizes::figure, &look::Sizes::label});
}
int zoomedHeight(int pixels, int level) {
  return zoomed(pixels, level, {&look::Sizes::field, &look::Sizes::row, &look::Sizes::icon});
}
int zoomedWidth(int pixels, int level) { return zoomed(pixels, level, {}); }

void zoomForm(QWidget& form, int level) {
  for (QObject* child : form.children()) {
    auto* widget = qobject_cast<QWidget*>(child);
    if (!widget || widget->isWindow()) continue;
    if (auto* list = qobject_cast<GridView*>(widget))
      list->setZoom(level);
    else if (auto* lines = qobject_cast<CMultilineList*>(widget))
      lines->setZoom(level);
    else if (isWhole(widget))
      zoomWidget(*widget, level);
    else
      zoomForm(*widget, level);
  }
  if (QLayout* layout = form.layout()) {
    zoomLayout(*layout, level);
    layout->activate();  // so that the form knows its new size at once
  }
}
