// A window with a list, as its user finds their way in it: by the words on buttons, labels and heads.
#pragma once

#include <QAbstractButton>
#include <QHeaderView>
#include <QLabel>

#include "account/view/FigureStrip.h"
#include "controls/grid/GridView.h"
#include "shell/views/FormTexts.h"

// Whatever is not there ends the test.
class ListControls {
 public:
  explicit ListControls(QWidget& window) : view(window) {}

  GridView& list() const {
    return find<GridView>("list", [](const auto&) { return true; });
  }
  QAbstractButton& button(const QString& word) const {
    return find<QAbstractButton>(word, [&](const auto& one) { return one.text() == buttonText(word); });
  }
  template <class Field>
  Field& field(const QString& label) const {
    return find<Field>(label, [&](const auto& one) { return one.accessibleName() == label; });
  }
  // Above the list, under this caption.
  QLabel& figure(const QString& caption) const {
    const auto isIt = [&](const Figure& one) { return one.findChild<QLabel*>()->text() == caption; };
    return *find<Figure>(caption, isIt).template findChildren<QLabel*>().last();
  }
  bool says(const QString& words) const {
    return std::ranges::any_of(view.findChildren<QLabel*>(),
                               [&](const QLabel* one) { return one->isVisible() && one->text().contains(words); });
  }

  int rowCount() const { return list().model()->rowCount(); }
  // From top to bottom, with "|" between the cells.
  QStringList rows() const {
    QStringList all;
    for (int row = 0; row < rowCount(); ++row) {
      QStringList cells;
      for (int column = 0; column < list().model()->columnCount(); ++column) cells << textAt(row, column);
      all << cells.join(u'|');
    }
    return all;
  }
  QStringList column(const QString& head) const {
    QStringList cells;
    for (int row = 0, at = columnOf(head); row < rowCount(); ++row) cells << textAt(row, at);
    return cells;
  }
  // In the first row that has a cell `key`. Empty while there is no such row.
  QString cell(const QString& key, const QString& head) const { return textAt(rowOf(key), columnOf(head)); }
  int rowOf(const QString& key) const {
    const QStringList all = rows();
    for (int row = 0; row < all.size(); ++row)
      if (all[row].split(u'|').contains(key)) return row;
    return -1;
  }

  // For the mouse, in the coordinates of the main window.
  QPoint placeOf(const QString& key, const QString& head) const {
    const QRect cell = list().visualRect(list().model()->index(rowOf(key), columnOf(head)));
    return list().viewport()->mapTo(view.window(), cell.center());
  }
  QPoint placeOfHead(const QString& head) const {
    const QHeaderView& heads = *list().horizontalHeader();
    const int column = columnOf(head);
    return heads.mapTo(view.window(), QPoint(heads.sectionViewportPosition(column) + heads.sectionSize(column) / 2, 8));
  }

  QWidget& view;

 private:
  QString textAt(int row, int column) const { return list().model()->index(row, column).data().toString(); }
  int columnOf(const QString& head) const {
    for (int column = 0; column < list().model()->columnCount(); ++column)
      if (list().model()->headerData(column, Qt::Horizontal) == head) return column;
    qFatal("The list has no column \"%s\"", qPrintable(head));
  }
  template <class Widget, class Test>
  Widget& find(const QString& name, Test matches) const {
    for (QWidget* child : view.findChildren<QWidget*>())
      if (auto* one = dynamic_cast<Widget*>(child); one && one->isVisibleTo(&view) && matches(*one)) return *one;
    qFatal("The window shows no \"%s\"", qPrintable(name));
  }
};
