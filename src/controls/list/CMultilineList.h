// A list for reading and answering: texts run over as many lines as they need, and a cell can be a button or an option
// to choose. Space or a click acts on them.
//
//   list.SetSize(3, questions.size());
//   list.SetColumn(0, textOf(Text::Question), CMultilineList::Text, 400);
//   list.SetColumn(1, textOf(Text::Yes), CMultilineList::Option, 80);
//   connect(&list, &CMultilineList::linkClicked, this, [this](int row, int column) { answer(row, column == 1); });
#pragma once

#include <QTableWidget>

#include <map>
#include <vector>

#include "look/Look.h"

class CMultilineList : public QTableWidget {
  Q_OBJECT
 public:
  enum Kind { Text, Button, Option };

  explicit CMultilineList(QWidget* parent = nullptr);

  // First of all. Columns and cells that are no longer there are forgotten.
  void SetSize(int columns, int rows);
  // `width` in pixels at zoom level S. The buttons of a column can have a colour. With the heading that the column
  // has already, nothing changes.
  void SetColumn(int column, const QString& heading, Kind kind, int width, const QColor& buttons = {});
  void SetItemText(int column, int row, const QString& text);  // another text clears the cell's check
  // Stands below the cell's text, which becomes its heading. A null text takes the note away.
  void setItemNote(int column, int row, const QString& note);
  void SetItemCheck(int column, int row, bool checked);
  bool GetItemCheck(int column, int row) const;
  void SetItemData(int row, const QVariant& value);
  QVariant GetItemData(int row) const;
  void setZoom(int level);  // S, M and L are 0, 1 and 2

 signals:
  // A button or an option. The row is the current one by then.
  void linkClicked(int row, int column);

 protected:
  void doItemsLayout() override;
  void paintEvent(QPaintEvent* event) override;
  bool event(QEvent* event) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseReleaseEvent(QMouseEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;
  void keyboardSearch(const QString&) override {}

 private:
  class Cells;
  struct Column {
    bool isSet = false;
    Kind kind = Text;
    int width = 100;
    QColor buttons;
  };
  QTableWidgetItem* cell(int column, int row);
  void showColumn(int column, const QString& heading);
  void changed();
  // The cell whose button or option is at this point of the rows, if there is one.
  QModelIndex HitTest(const QPoint& at) const;
  bool isActive(const QModelIndex& index) const;
  QColor ground(int row) const;

  std::vector<Column> columns_;
  std::map<int, QVariant> data_;
  QPersistentModelIndex pressed_;
  int zoom_ = 0;
};
