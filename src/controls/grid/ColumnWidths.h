// How wide the columns of a list are. Each has a width of its own, in pixels of zoom level S: the table of columns
// gives it, the user changes it, and settings keep it. On screen it grows with the level, and beyond that
// - for what must not be cut: figures, codes, sides, states and buttons;
// - for its head, in whatever language but not without limit, unless the user has given it another width;
// - as far as there is room to spare: for its other words. What is left then goes to the last column, if that holds
//   words or it is but a strip.
#pragma once

#include <QObject>

#include <vector>

class QHeaderView;
class QTableView;

class ColumnWidths : public QObject {
 public:
  explicit ColumnWidths(QTableView& view);

  struct Column {
    int width = 80;         // its own at first
    int head = 0;           // what its head takes on screen
    bool canTrail = false;  // takes what is left when it is the last one
  };
  // For new columns, or to give up what the user has changed.
  void reset(const std::vector<Column>& columns);
  void setLevel(int level);
  void setHeads(const std::vector<int>& heads);  // after a change of the level or of the language

  int own(int column) const;
  void setOwn(int column, int width);

  // What the widest texts of a column take on screen.
  struct Texts {
    int whole = 0;  // of those that must not be cut
    int words = 0;  // of the others
  };
  const Texts& textsOf(int column) const { return shares_[size_t(column)].texts; }
  void setTexts(int column, const Texts& texts) { shares_[size_t(column)].texts = texts; }

  // After each change of what is said above, and of the list's width.
  void arrange();

 protected:
  bool eventFilter(QObject* watched, QEvent* event) override;

 private:
  struct Share {
    double own;
    int first;  // what it had of its own at first
    int head;
    bool canTrail;
    Texts texts;
    bool isSetByHand = false;  // it takes no more than the user has given it
  };
  void noteWidth(int column, int before, int width);

  QTableView& view_;
  QHeaderView& heads_;
  std::vector<Share> shares_;
  int level_ = 0;
  bool isArranging_ = false;
};
