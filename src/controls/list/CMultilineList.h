// A list of questions or notices. A text takes as many lines as it needs, and a cell can be a button or an option,
// which answer to a click and to Space.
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

  // Call this first. Columns and cells beyond the new size are removed.
  void SetSize(int columns, int rows);
  // `width` is in pixels at zoom level S, `buttons` the colour of the column's buttons. Does nothing when the column
  // has this heading already.
  void SetColumn(int column, const QString& heading, Kind kind, int width, const QColor& buttons = {});
  void SetItemText(int column, int row, const QString& text);  // a new text also unchecks the cell
  // Shows a note below the cell's text, which becomes its heading. A null text removes the note.
  void setItemNote(int column, int row, const QString& note);
  void SetItemCheck(int column, int row, bool checked);
  bool GetItemCheck(int column, int row) const;
  void SetItemData(int row, const QVariant& value);
  QVariant GetItemData(int row) const;
  void setZoom(int level);  // S, M and L are 0, 1 and 2

 signals:
  // A button or an option was clicked. Its row is the current one already.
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
  // The cell whose button or option lies at this point of the viewport. Invalid when there is none.
  QModelIndex HitTest(const QPoint& at) const;
  bool isActive(const QModelIndex& index) const;
  QColor ground(int row) const;

  std::vector<Column> columns_;
  std::map<int, QVariant> data_;
  QPersistentModelIndex pressed_;
  int zoom_ = 0;
};
