// A tilted pie of named values, with a legend that tells each value and their total.
//
//   chart.setCaption(textOf(Text::AssetAllocationTitle));
//   chart.setTilt(30);
//   chart.SetTitle("Net Asset Value");
//   chart.AddSlice("Stocks", "Stocks", QColor(...), 1284500);
#pragma once

#include <QWidget>

#include <vector>

class QScrollBar;

class CPieChartWnd : public QWidget {
 public:
  struct Slice {
    QString name, label;
    QColor colour;
    double value;
  };

  explicit CPieChartWnd(QWidget* parent = nullptr);

  void setCaption(const QString& caption);
  void SetTitle(const QString& title);  // the name of the total in the legend
  void setTilt(double degrees);         // 0: seen from above
  // Adds nothing and returns false when the name is empty or taken, or the value is not above 0.
  bool AddSlice(const QString& name, const QString& label, const QColor& colour, double value);
  void RemoveAllSlices();

  double total() const { return total_; }
  double share(int slice) const { return slices_[slice].value / total_; }

  QSize sizeHint() const override { return {560, 320}; }

 protected:
  void paintEvent(QPaintEvent* event) override;
  void resizeEvent(QResizeEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;

 private:
  struct Sizes;
  Sizes sizes() const;
  void changed();
  void paintPie(QPainter& p, const Sizes& s) const;
  void paintLegend(QPainter& p, const Sizes& s) const;

  QString caption_, title_;
  double tilt_ = 0;
  std::vector<Slice> slices_;
  double total_ = 0;
  QScrollBar* rows_;  // counts rows of the legend
};

// The colour, made lighter or darker by `amount` of 255 steps. The result is opaque.
QColor LightenColor(const QColor& colour, double amount);
QColor DarkenColor(const QColor& colour, double amount);
