#include "shell/update/DownloadProgress.h"

#include <QLabel>
#include <QLocale>
#include <QProgressBar>
#include <QVBoxLayout>

#include "model/ModelHost.h"
#include "resources/Text.h"
#include "shell/update/UpdateTexts.h"

DownloadProgress::DownloadProgress(const UpdateInfoRecord& version) : bar_(new QProgressBar), size_(new QLabel) {
  setWindowTitle(updateTitle());
  setAttribute(Qt::WA_ShowWithoutActivating);  // the keyboard stays with the order pads
  bar_->setRange(0, 1000);
  bar_->setTextVisible(false);
  auto* all = new QVBoxLayout(this);
  all->setContentsMargins(16, 16, 16, 16);
  all->setSpacing(8);
  all->addWidget(new QLabel(textOf(Text::ProductName) + u' ' + version.version));
  all->addWidget(bar_);
  all->addWidget(size_);
  setFixedWidth(320);
}

void DownloadProgress::present() {
  show();
  raise();
}

void DownloadProgress::setProgress(qint64 received, qint64 all) {
  if (all <= 0) return;
  bar_->setValue(int(received * 1000 / all));
  const QLocale locale = QLocale::c();
  size_->setText(locale.formattedDataSize(received, 1, QLocale::DataSizeTraditionalFormat) + QStringLiteral(" / ") +
                 locale.formattedDataSize(all, 1, QLocale::DataSizeTraditionalFormat));
}
