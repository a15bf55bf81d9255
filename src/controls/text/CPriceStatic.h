// A label for a price, in its own colours. When the price is centred, the digits behind the point are a little smaller.
#pragma once

#include <QLabel>

class CPriceStatic : public QLabel {
 public:
  explicit CPriceStatic(QWidget* parent = nullptr);

  void setDecimals(int decimals) { decimals_ = decimals; }  // from the next price on
  void SetPrice(double price);
  void SetColors(const QColor& text, const QColor& background);
  void SetNormalFontWeight();

 protected:
  void paintEvent(QPaintEvent* event) override;

 private:
  int decimals_ = 0;
};
