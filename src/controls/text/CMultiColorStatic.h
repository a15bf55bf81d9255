// One line of texts, each in colours and a type of its own.
#pragma once

#include <QWidget>

#include <vector>

struct CTextRun {
  QString text;
  QColor colour = Qt::black;
  QColor background;  // not set: as the line's
  bool bold = false, italic = false, underline = false;
};

class CMultiColorStatic : public QWidget {
 public:
  using QWidget::QWidget;

  // At the place behind the last one, a run is added. False for a place beyond that, or an empty text.
  bool SetRun(int index, const CTextRun& run);
  bool AppendRun(const CTextRun& run) { return SetRun(int(runs_.size()), run); }
  bool RemoveRun(int index);
  void RemoveAllRuns();
  CTextRun GetRun(int index) const;  // an empty one where there is none

  QSize sizeHint() const override { return {runsWidth(), fontMetrics().height() + 2}; }

 protected:
  void paintEvent(QPaintEvent* event) override;
  void paintRuns(QPainter& p, int x) const;
  int runsWidth() const;
  bool isEmpty() const { return runs_.empty(); }

 private:
  QFont fontOf(const CTextRun& run) const;

  std::vector<CTextRun> runs_;
};
