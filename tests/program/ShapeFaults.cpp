#include "program/ShapeFaults.h"

#include <QAbstractButton>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QStyleOptionComboBox>

#include "controls/grid/GridView.h"

namespace {

// Whoever lets a layout ignore the length of a text shortens it in a way of its own.
bool mayBeShortened(const QWidget& control) { return control.sizePolicy().horizontalPolicy() == QSizePolicy::Ignored; }

QString described(const QWidget& control, const QString& text) {
  return QStringLiteral("%1 \"%2\"").arg(QLatin1String(control.metaObject()->className()), text.simplified());
}

bool isCut(const QLabel& label) {
  if (label.text().isEmpty() || mayBeShortened(label)) return false;
  if (label.wordWrap()) return label.heightForWidth(label.width()) > label.height() + 1;
  return label.sizeHint().width() > label.width() || label.fontMetrics().height() > label.height() + 2;
}

bool isCut(const QLineEdit& field) {
  constexpr int frame = 4;
  return field.fontMetrics().horizontalAdvance(field.displayText()) > field.width() - frame;
}

bool isCut(const QComboBox& list) {
  QStyleOptionComboBox option;
  option.initFrom(&list);
  const QRect room = list.style()->subControlRect(QStyle::CC_ComboBox, &option, QStyle::SC_ComboBoxEditField, &list);
  return list.fontMetrics().horizontalAdvance(list.currentText()) > room.width();
}

// Its key may go where there is no room for both; the word may not.
bool isCut(const QAbstractButton& button) {
  const QString word = button.text().section(u'\n', 0, 0).trimmed();
  return !mayBeShortened(button) && button.minimumSizeHint().width() > button.width() &&
         button.fontMetrics().size(Qt::TextShowMnemonic, word).width() > button.width() - 4;
}

void findCutFigures(const GridView& grid, QStringList& faults) {
  const QAbstractItemModel& model = *grid.model();
  for (int column = 0; column < model.columnCount(); ++column) {
    if (grid.isColumnHidden(column)) continue;
    for (int row = 0; row < model.rowCount(); ++row) {
      const QModelIndex cell = model.index(row, column);
      const bool isFigure = model.data(cell, Qt::TextAlignmentRole).toInt() & Qt::AlignRight;
      if (!isFigure || grid.sizeHintForIndex(cell).width() <= grid.columnWidth(column)) continue;
      faults << QStringLiteral("a column that is too narrow for \"%1\"").arg(model.data(cell).toString());
      break;
    }
  }
}

void findCut(const QWidget& window, QStringList& faults) {
  for (const QWidget* control : window.findChildren<QWidget*>()) {
    if (!control->isVisible()) continue;
    QString text;
    if (const auto* label = qobject_cast<const QLabel*>(control); label && isCut(*label)) text = label->text();
    if (const auto* field = qobject_cast<const QLineEdit*>(control); field && isCut(*field)) text = field->text();
    if (const auto* list = qobject_cast<const QComboBox*>(control); list && isCut(*list)) text = list->currentText();
    if (const auto* button = qobject_cast<const QAbstractButton*>(control); button && isCut(*button))
      text = button->text();
    if (!text.isEmpty()) faults << described(*control, text) + QStringLiteral(" is cut");
    if (const auto* grid = qobject_cast<const GridView*>(control)) findCutFigures(*grid, faults);
  }
}

// Controls of one parent. What stands in a control of its own, such as the arrow of a field, belongs there.
void findOverlaps(const QWidget& parent, QStringList& faults) {
  std::vector<const QWidget*> seen;
  for (const QObject* child : parent.children()) {
    const auto* control = qobject_cast<const QWidget*>(child);
    if (!control || !control->isVisible() || control->isWindow()) continue;
    const bool isWhole = qobject_cast<const QAbstractButton*>(control) || qobject_cast<const QLineEdit*>(control) ||
                         qobject_cast<const QComboBox*>(control) || control->inherits("QTabBar") ||
                         control->inherits("QAbstractItemView");
    if (!isWhole) findOverlaps(*control, faults);
    for (const QWidget* other : seen)
      if (other->geometry().intersects(control->geometry()))
        faults << QStringLiteral("%1 lies on %2")
                      .arg(described(*control, control->accessibleName()), described(*other, other->accessibleName()));
    seen.push_back(control);
  }
}

}  // namespace

QStringList shapeFaults(const QWidget& window) {
  QStringList faults;
  findCut(window, faults);
  findOverlaps(window, faults);
  return faults;
}
