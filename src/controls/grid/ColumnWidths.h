// Sets the widths of a list's columns. Each column has its own width in pixels of zoom level S: the table of columns
// has it, the user can change it, and account settings keep it. On screen, a column is wider
// - at zoom levels M and L;
// - when it has figures, codes, sides, states or buttons that would be cut;
// - when its head would be cut: up to a limit, and not when the user has changed the width;
// - when other words would be cut, and the list has room to spare.
// The last column gets the room that is left then, if it has words or the room is only a narrow strip.
#pragma once

#include <QObject>

#include <vector>

class QHeaderView;
class QTableView;

class ColumnWidths : public QObject {
 public:
  explicit ColumnWidths(QTableView& view);

  struct Column {
    int width = 80;         // its own width until the user changes it
    int head = 0;           // the width of its head on screen
    bool canTrail = false;  // gets the room that is left when it is the last column
  };
  // For new columns, or to undo the user's changes.
  void reset(const std::vector<Column>& columns);
  void setLevel(int level);
  void setHeads(const std::vector<int>& heads);  // after a change of the level or of the language

  int own(int column) const;
  void setOwn(int column, int width);

  // The widths of a column's widest texts on screen.
  struct Texts {
    int whole = 0;  // of texts that must not be cut
    int words = 0;  // of other texts
  };
  const Texts& textsOf(int column) const { return shares_[size_t(column)].texts; }
  void setTexts(int column, const Texts& texts) { shares_[size_t(column)].texts = texts; }

  // Sets the widths on screen. Call it after all of the above, and when the list has another width.
  void arrange();

 protected:
  bool eventFilter(QObject* watched, QEvent* event) override;

 private:
  struct Share {
    double own;
    int first;  // its own width before the user changed it
    int head;
    bool canTrail;
    Texts texts;
    bool isSetByHand = false;  // by the user: it gets no room to spare
  };
  void noteWidth(int column, int before, int width);

  QTableView& view_;
  QHeaderView& heads_;
  std::vector<Share> shares_;
  int level_ = 0;
  bool isArranging_ = false;
};
