// Lists and buttons of a window, found and read as the user does.
#pragma once

#include <QAbstractButton>

#include "controls/grid/LabelValueGrid.h"

// By the name that a screen reader calls it; `nth` among those of one name.
inline GridView& listNamed(const QWidget& window, const QString& name, int nth = 0) {
  for (GridView* list : window.findChildren<GridView*>())
    if (list->accessibleName() == name && nth-- == 0) return *list;
  qFatal("There is no list %s", qPrintable(name));
}

// Its rows as "a|b; c|d", with these columns.
inline std::string rowsOfList(const GridView& list, const QList<int>& columns) {
  QStringList rows;
  for (int row = 0; row < list.model()->rowCount(); ++row) {
    QStringList cells;
    for (const int column : columns) cells << list.model()->index(row, column).data().toString();
    rows << cells.join(u'|');
  }
  return rows.join(u"; ").toStdString();
}

// Beside this label, in the column of the record.
inline QString valueOf(const LabelValueGrid& fields, const QString& label, int record = 0) {
  for (int row = 0; row < fields.model()->rowCount(); ++row)
    if (fields.model()->index(row, 0).data() == label) return fields.model()->index(row, record + 1).data().toString();
  return {};
}
// The same in whichever of the window's lists of labels and values has one.
inline std::string valueBeside(const QWidget& window, const QString& label) {
  for (GridView* list : window.findChildren<GridView*>())
    if (auto* fields = dynamic_cast<LabelValueGrid*>(list); fields && !valueOf(*fields, label).isEmpty())
      return valueOf(*fields, label).toStdString();
  return {};
}

template <class Control = QAbstractButton>
Control& controlNamed(const QWidget& window, const QString& name, int nth = 0) {
  for (Control* control : window.findChildren<Control*>()) {
    const auto* button = qobject_cast<QAbstractButton*>(control);
    const bool isIt = control->accessibleName() == name || (button && button->text().section(u'\r', 0, 0) == name);
    if (isIt && nth-- == 0) return *control;
  }
  qFatal("There is no control %s", qPrintable(name));
}
