// AAStocks' big quote page, in a window of its own outside the desktop. It is freed when it closes.
#pragma once

#include <QDialog>

class WebPage;

class CAAStockBigDlg : public QDialog {
 public:
  explicit CAAStockBigDlg(QWidget& mainWindow);

  WebPage* const page;
};
