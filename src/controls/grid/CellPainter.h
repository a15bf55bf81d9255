// Paints the cells of a list straight from its columns. Qt's own delegate asks for each colour and font as a QVariant,
// which takes too long for a list that changes a thousand times a second.
#pragma once

#include <QAbstractItemDelegate>
#include <QFont>
#include <QPixmap>
#include <QStyle>

#include <array>
#include <map>
#include <memory>

#include "controls/grid/GridModel.h"
#include "controls/text/FigureGlyphs.h"

// Names a cell by its record instead of its row, which may change while the user points at the cell.
struct CellRef {
  const void* record = nullptr;
  int column = -1;
  explicit operator bool() const { return record != nullptr; }
  friend bool operator==(const CellRef&, const CellRef&) = default;
};

class CellPainter : public QAbstractItemDelegate {
 public:
  CellPainter(QWidget* view, const GridModel& model) : QAbstractItemDelegate(view), view_(view), model_(model) {}

  // How the cells are painted, beside what their record says.
  int zoom = 0;
  std::function<QColor(const void* record, int row)> rowGround;
  bool whiteLines = false;  // between the rows
  CellRef hovered;
  CellRef pressed;
  CellRef marked;  // the cell that Space acts on

  void setFont(const QFont& font);
  // The width in which the whole cell can be seen.
  int widthOf(const CellLook& cell) const;
  bool isCut(const CellLook& cell, int width) const { return widthOf(cell) > width; }
  // True for words. A figure, a code, a side or a state must not be cut: it would read as another one.
  bool canBeCut(const CellLook& cell, int column) const;
  // Called while a cell is painted that is wider than its column.
  std::function<void(int column, const CellLook& cell)> onCut;

  void paintGround(QPainter& p, const QRect& r, const QColor& ground) const;
  void paint(QPainter* p, const QStyleOptionViewItem& option, const QModelIndex& index) const override;
  QSize sizeHint(const QStyleOptionViewItem&, const QModelIndex& index) const override;

 private:
  // A font with the widths of its ASCII characters: the widths of most texts are their sums.
  struct Face {
    QFont font;
    std::array<float, 128> widths{};
    FigureGlyphs figures;
    float widthOf(const QString& text) const;
  };
  static std::shared_ptr<const Face> sharedFace(const QFont& font);
  const Face& faceFor(const CellLook& cell) const;
  void drawText(QPainter& p, QRect r, const CellLook& cell, int column, const QColor& ink) const;
  void drawIcon(QPainter& p, const QRect& place, look::Icon icon, const QColor& ink) const;
  void drawFace(QPainter& p, const QRect& place, const QColor& colour, QStyle::State state) const;
  void drawButton(QPainter& p, const QRect& face, const CellLook& cell, const CellRef& ref) const;

  QWidget* view_;
  const GridModel& model_;
  std::array<std::shared_ptr<const Face>, 3> faces_;  // normal, medium and bold
  mutable std::map<std::tuple<int, QRgb, int, int, qreal>, QPixmap> icons_;  // by icon, colour, size and scale
  mutable std::map<std::tuple<int, QRgb, int, int, qreal>, QPixmap> buttonFaces_;  // by state, colour, size and scale
  int ascent_ = 0;
  int height_ = 0;
};
