// A small table of figures that change many times a second: fixed rows and columns that share its room, no scrolling.
// It paints only the rows that have changed. The arrow keys move a mark, Space and Enter act on it, and the menu key
// opens its menu.
#pragma once

#include <QWidget>

#include <optional>
#include <vector>

#include "controls/text/FigureGlyphs.h"
#include "look/Look.h"

struct QuoteCell {
  QString text;
  QColor ink = look::kInk;
  QColor ground;  // not set: the table's
  bool isBold = false;
  std::optional<look::Icon> icon;  // before the text
  friend bool operator==(const QuoteCell&, const QuoteCell&) = default;
};

class QuoteTable : public QWidget {
  Q_OBJECT
 public:
  struct Column {
    int width;  // at least; more room is shared out in these proportions
    Qt::AlignmentFlag align;
  };
  QuoteTable(int rows, std::vector<Column> columns);

  int rowCount() const { return rows_; }
  int columnCount() const { return int(columns_.size()); }
  const QuoteCell& cell(int row, int column) const { return cells_[size_t(row * columnCount() + column)]; }
  void setCell(int row, int column, QuoteCell cell);
  QRect cellRect(int row, int column) const;

  // Figures that no longer follow the market lose their colours.
  void setStale(bool isStale);
  bool isStale() const { return isStale_; }
  // On the window's own ground, without a frame.
  void setPlain() { isPlain_ = true; }

  QSize sizeHint() const override;
  QSize minimumSizeHint() const override;

 signals:
  void clicked(int row);
  void doubleClicked(int row);
  void menuRequested(int row, const QPoint& onScreen);

 protected:
  void changeEvent(QEvent* event) override;
  void paintEvent(QPaintEvent* event) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseDoubleClickEvent(QMouseEvent* event) override;
  void contextMenuEvent(QContextMenuEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;

 private:
  struct Face {
    QFont font;
    FigureGlyphs figures;
  };
  void makeFaces();
  void paintText(QPainter& painter, const QRect& place, const QuoteCell& cell, Qt::AlignmentFlag align) const;
  int rowAt(const QPoint& place) const;
  int edgeOf(int column) const;
  QRect rowRect(int row) const { return cellRect(row, 0) | cellRect(row, columnCount() - 1); }
  void paintCell(QPainter& painter, QRect place, const QuoteCell& cell, Qt::AlignmentFlag align) const;

  const int rows_;
  const std::vector<Column> columns_;
  std::vector<int> edges_{0};  // of the columns at their narrowest
  std::vector<QuoteCell> cells_;
  std::array<Face, 2> faces_;  // plain and bold
  int baseline_ = 0;           // below the middle of a cell
  int marked_ = 0;             // row
  bool isStale_ = false, isPlain_ = false;
};
