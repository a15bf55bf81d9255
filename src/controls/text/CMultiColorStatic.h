// One line of text made of runs, each in its own colours and font style.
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

  // Replaces the run at this index, or adds one when `index` is the number of runs. False for a greater index or an
  // empty text.
  bool SetRun(int index, const CTextRun& run);
  bool AppendRun(const CTextRun& run) { return SetRun(int(runs_.size()), run); }
  bool AddRun(const QString& text, const QColor& colour, const QColor& background = {}) {
    return AppendRun({text, colour, background});
  }
  bool RemoveRun(int index);
  void RemoveAllRuns();
  CTextRun GetRun(int index) const;         // an empty one where there is none
  void SetBackColor(const QColor& colour);  // not set: as the window

  QSize sizeHint() const override { return {runsWidth(), fontMetrics().height() + 2}; }

 protected:
  void paintEvent(QPaintEvent* event) override;
  void paintRuns(QPainter& p, int x) const;
  int runsWidth() const;
  bool isEmpty() const { return runs_.empty(); }

 private:
  void changed();
  QFont fontOf(const CTextRun& run) const;

  std::vector<CTextRun> runs_;
  QColor background_;
};
