#include "shell/views/ControlNames.h"

#include <QAbstractButton>
#include <QAbstractItemView>
#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QScrollArea>

namespace {

constexpr char kGiven[] = "nameGivenByForm";

QString wordsOf(QLayoutItem* item) {
  const auto* label = item ? qobject_cast<QLabel*>(item->widget()) : nullptr;
  if (!label || label->wordWrap()) return {};
  QString words = label->text().trimmed();
  if (words.endsWith(u':') || words.endsWith(u'：')) words.chop(1);
  return words.trimmed();
}

// The nearest label on the left of an item, or the one right above it in a column.
QString labelBefore(const QLayout& layout, int index) {
  QString words;
  if (const auto* grid = qobject_cast<const QGridLayout*>(&layout)) {
    int row, column, rows, columns;
    grid->getItemPosition(index, &row, &column, &rows, &columns);
    while (words.isEmpty() && --column >= 0) words = wordsOf(grid->itemAtPosition(row, column));
  } else if (qobject_cast<const QVBoxLayout*>(&layout)) {
    words = wordsOf(layout.itemAt(index - 1));
  } else {
    while (words.isEmpty() && --index >= 0) words = wordsOf(layout.itemAt(index));
  }
  return words;
}

void giveName(QWidget& control, const QString& name) {
  const QString present = control.accessibleName();
  if (present.isEmpty() || present == control.property(kGiven).toString()) {
    control.setAccessibleName(name);
    control.setProperty(kGiven, name);
  }
  // On Linux, Qt gives screen readers a combo box's chosen entry as its name: so its own name becomes the description.
  if (qobject_cast<QComboBox*>(&control)) control.setAccessibleDescription(control.accessibleName());
}

void nameWidget(QWidget& widget, const QString& label, const QString& title);

void nameItems(const QLayout& layout, const QString& outerLabel, const QString& title) {
  for (int i = 0; i < layout.count(); ++i) {
    const QString own = labelBefore(layout, i);
    const QString& label = own.isEmpty() ? outerLabel : own;
    QLayoutItem* item = layout.itemAt(i);
    if (item->widget())
      nameWidget(*item->widget(), label, title);
    else if (item->layout())
      nameItems(*item->layout(), label, title);
  }
}

void nameWidget(QWidget& widget, const QString& label, const QString& title) {
  if (const auto* button = qobject_cast<QAbstractButton*>(&widget)) {
    const bool isWordless = button->text().isEmpty() && (button->isCheckable() || !button->icon().isNull());
    if (isWordless) giveName(widget, widget.toolTip().isEmpty() ? label : widget.toolTip());
  } else if (const auto* area = qobject_cast<QScrollArea*>(&widget); area && area->widget()) {
    nameWidget(*area->widget(), label, title);
  } else if (widget.layout()) {
    nameItems(*widget.layout(), label, title);
  } else if (widget.focusPolicy() != Qt::NoFocus && !qobject_cast<QLabel*>(&widget)) {
    giveName(widget, label.isEmpty() || qobject_cast<QAbstractItemView*>(&widget) ? title : label);
  }
}

}  // namespace

void nameControls(QWidget& form) {
  giveName(form, form.windowTitle());
  if (form.layout()) nameItems(*form.layout(), {}, form.windowTitle());
}
