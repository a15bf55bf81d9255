// The figures that a list comes to, large and side by side above it, each under its caption.
#pragma once

#include <QWidget>

class CColorStatic;
class FormTexts;
class QLabel;

class Figure : public QWidget {
 public:
  Figure(FormTexts& texts, int captionId);

  void setAmount(double amount);
  // Blue, or red below zero. With a currency it reads "(HKD) 1,234.50".
  void setTotal(double total, const QString& currency = {});
  // Shows no figure, as 0.00 would pass for one.
  void setUnknown();

 private:
  QLabel* const caption_;
  CColorStatic* const value_;
};

class FigureStrip : public QWidget {
 public:
  FigureStrip();
  Figure* add(FormTexts& texts, int captionId);

  // The first one stays in a narrow window; the others show while they fit, since no figure may be cut.
  QSize minimumSizeHint() const override;

 protected:
  bool event(QEvent* event) override;

 private:
  int widthOfFirst(size_t count) const;

  std::vector<Figure*> figures_;
};
