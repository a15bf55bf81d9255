#include "shell/views/ControlNames.h"

#include <QAbstractButton>
#include <QAbstractItemView>
#include <QCheckBox>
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
  if (!present.isEmpty() && present != control.property(kGiven).toString()) return;
  setSpokenName(control, name);
  control.setProperty(kGiven, name);
}

// What stands around a control: the words before it, the heading of its group, and the title of the form.
struct Around {
  QString label, group, title;
};

// A control of a group is described by the heading, and a button by its row, too: several rows have the same buttons.
// On Linux, Qt gives screen readers a combo box's chosen entry as its name: so its own name becomes the description.
void describe(QWidget& control, const Around& around) {
  QStringList words;
  if (qobject_cast<QComboBox*>(&control))
    words << control.accessibleName();
  else if (!around.group.isEmpty() && qobject_cast<QAbstractButton*>(&control) && !qobject_cast<QCheckBox*>(&control))
    words << around.label;
  words << around.group;
  words.removeAll(QString());
  const QString description = words.join(u", ");
  if (!description.isEmpty() && control.accessibleDescription() != description)
    control.setAccessibleDescription(description);
}

void nameWidget(QWidget& widget, const Around& around);

void nameItems(const QLayout& layout, const Around& outer) {
  for (int i = 0; i < layout.count(); ++i) {
    Around around = outer;
    if (const QString own = labelBefore(layout, i); !own.isEmpty()) around.label = own;
    QLayoutItem* item = layout.itemAt(i);
    if (item->widget())
      nameWidget(*item->widget(), around);
    else if (item->layout())
      nameItems(*item->layout(), around);
  }
}

void nameWidget(QWidget& widget, const Around& around) {
  const auto& [label, group, title] = around;
  if (const auto* button = qobject_cast<QAbstractButton*>(&widget)) {
    const bool isWordless = button->text().isEmpty() && (button->isCheckable() || !button->icon().isNull());
    if (isWordless) giveName(widget, widget.toolTip().isEmpty() ? label : widget.toolTip());
  } else if (const auto* area = qobject_cast<QScrollArea*>(&widget); area && area->widget()) {
    return nameWidget(*area->widget(), around);
  } else if (widget.layout()) {
    return nameItems(*widget.layout(), {label, group.isEmpty() ? widget.accessibleName() : group, title});
  } else if (widget.focusPolicy() != Qt::NoFocus && !qobject_cast<QLabel*>(&widget)) {
    giveName(widget, label.isEmpty() || qobject_cast<QAbstractItemView*>(&widget) ? title : label);
  } else {
    return;
  }
  describe(widget, around);
}

}  // namespace

void setSpokenName(QWidget& control, const QString& name) {
  if (control.accessibleName() != name) control.setAccessibleName(name);
}

void nameControls(QWidget& form) {
  giveName(form, form.windowTitle());
  if (form.layout()) nameItems(*form.layout(), {.title = form.windowTitle()});
}
