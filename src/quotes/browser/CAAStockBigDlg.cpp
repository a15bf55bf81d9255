#include "quotes/browser/CAAStockBigDlg.h"

#include <QVBoxLayout>

#include "model/ModelHost.h"
#include "resources/Text.h"
#include "resources/icons/ResourceIcons.h"
#include "web/WebPage.h"

CAAStockBigDlg::CAAStockBigDlg(QWidget& mainWindow) : QDialog(&mainWindow, Qt::Window), page_(new WebPage) {
  setAttribute(Qt::WA_DeleteOnClose);
  setWindowIcon(resourceIcon(358));
  setWindowTitle(textOf(Text::PriceQuoteTitle));
  auto* whole = new QVBoxLayout(this);
  whole->setContentsMargins(0, 0, 0, 0);
  whole->addWidget(page_);
  resize(800, 600);
  connect(page_, &WebPage::closeWanted, this, &QWidget::close, Qt::QueuedConnection);
}
