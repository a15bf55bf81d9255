// A combo box whose rows have up to five columns. Each column is as wide as its widest text.
//
//   fills.ResetColumns(5);
//   for (int column = 0; column < 5; ++column) fills.AddColumnText(column, texts[column]);   // column 0 begins a row
#pragma once

#include <QComboBox>

#include <array>
#include <vector>

class CMultiCombo : public QComboBox {
 public:
  static constexpr int kMost = 5;

  explicit CMultiCombo(QWidget* parent = nullptr);

  // Empties the list.
  void ResetColumns(int count);
  // Adds a text to the last row. A text for column 0 begins a new row. Returns the row's index, or -1 when there is no
  // such column or no row.
  int AddColumnText(int column, const QString& text, int spacing = 12);
  // The title is shown as a tip while the mouse rests on the column. Where the box is too narrow for the row, the tip
  // has the whole row, too.
  void SetColumnTitle(int column, const QString& title, Qt::Alignment align = Qt::AlignLeft);

  void DrawItem(QPainter& p, const QRect& place, int row) const;

  QSize sizeHint() const override;
  QSize minimumSizeHint() const override { return {40, sizeHint().height()}; }
  void showPopup() override;

 protected:
  void paintEvent(QPaintEvent* event) override;
  bool event(QEvent* event) override;

 private:
  using CJStruct = std::array<QString, kMost>;  // the texts of a row
  struct Column {
    QString title;
    Qt::Alignment align = Qt::AlignLeft;
  };
  int widthOf(int column) const;
  int rowWidth() const;
  QString rowText(int row) const;
  QString tipAt(int x) const;

  int count_ = 1;
  int spacing_ = 12;
  std::array<Column, kMost> columns_;
  std::vector<CJStruct> rows_;
};
