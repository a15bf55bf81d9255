#include "quotes/browser/CAAStockBigDlg.h"

#include <QVBoxLayout>

#include "look/Look.h"
#include "model/ModelHost.h"
#include "resources/Text.h"
#include "web/WebPage.h"

CAAStockBigDlg::CAAStockBigDlg(QWidget& mainWindow) : QDialog(&mainWindow, Qt::Window), page(new WebPage) {
  setAttribute(Qt::WA_DeleteOnClose);
  setWindowIcon(look::icon(look::Icon::Quote));
  setWindowTitle(textOf(Text::PriceQuoteTitle));
  auto* whole = new QVBoxLayout(this);
  whole->setContentsMargins(0, 0, 0, 0);
  whole->addWidget(page);
  resize(800, 600);
  connect(page, &WebPage::closeWanted, this, &QWidget::close, Qt::QueuedConnection);
}
