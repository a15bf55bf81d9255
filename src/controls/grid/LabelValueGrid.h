// A list in which each row is a label with its values, one for each record.
//
//   grid.setRows({{Text::Price, {price}}, {Text::Qty, {quantity}}});
//
//   const std::vector<LabelValue<CCashBalance>> kFields = {
//       {Text::Currency, &CCashBalance::Currency},
//       {Text::Ledger, [](const CCashBalance& b) { return FormatAmount(b.Ledger); }, negativeInRed}};
//   grid.setRecords(kFields, balances);
//
// The labels take the room they need, the values share the rest; values at the right take no more than they need.
// After a change of the language, call retranslate().
// Where `explainEmptiness` gives a reason why there are no records, each value reads "N/A".
#pragma once

#include "controls/grid/RecordGrid.h"

// Changes how the values of a row look.
using ValueLook = std::function<void(CellLook&)>;
void negativeInRed(CellLook& cell);
void inBold(CellLook& cell);

struct LabelValueRow {
  ColumnTitle label;
  QStringList values;
  ValueLook look;
};

template <class Record>
struct LabelValue {
  ColumnTitle label;
  std::function<QString(const Record&)> value;
  ValueLook look;
};

class LabelValueGrid : public RecordGrid<const LabelValueRow> {
 public:
  // Where room is short, words are cut first, then labels; figures are not.
  explicit LabelValueGrid(Qt::AlignmentFlag values = Qt::AlignRight, QWidget* parent = nullptr);

  void setRows(std::vector<LabelValueRow> rows);
  // `records` holds pointers. They are read now, and not kept.
  template <class Record, class Pointers>
  void setRecords(const std::vector<LabelValue<Record>>& fields, const Pointers& records) {
    std::vector<LabelValueRow> rows;
    for (const LabelValue<Record>& field : fields) {
      rows.push_back({field.label, {}, field.look});
      for (const auto& record : records) rows.back().values << field.value(*record);
    }
    setRows(std::move(rows));
  }

  // Makes the list exactly as high as its rows, without scroll bars: for a form.
  void fitToRows();

  QSize sizeHint() const override;
  QSize minimumSizeHint() const override;

 protected:
  void applyFonts() override;
  void resizeEvent(QResizeEvent* event) override;
  void focusInEvent(QFocusEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;

 private:
  void read(int down, int right);  // the cell that lies so far from the one that was read last
  QString unknown() const;
  void makeColumns(int valueColumns);
  void shareWidth();
  int widestValue() const;
  int widestFigure() const;

  const Qt::AlignmentFlag align_;
  bool fitsRows_ = false;
  int readRow_ = 0, readColumn_ = 0;  // the cell that a screen reader has read last
};
