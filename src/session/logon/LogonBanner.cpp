#include "session/logon/LogonBanner.h"

#include <QPainter>
#include <QVBoxLayout>

#include "look/Look.h"
#include "resources/icons/Pictures.h"

namespace {

constexpr int kMarkHeight = 84;

}  // namespace

LogonBanner::LogonBanner(int height) : notice_(new QLabel) {
  setFixedHeight(height);
  setMinimumWidth(Picture::banner.size.width());
  notice_->setWordWrap(true);
  notice_->setTextFormat(Qt::PlainText);
  auto* layout = new QVBoxLayout(this);
  layout->setContentsMargins(16, kMarkHeight, 16, 16);
  layout->addWidget(notice_);
}

void LogonBanner::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  painter.fillRect(rect(), look::kBanner);
  Picture::banner.paint(painter, QRect({}, Picture::banner.size));
}
