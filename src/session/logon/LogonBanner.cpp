#include "session/logon/LogonBanner.h"

#include <QPainter>
#include <QVBoxLayout>

#include "look/Look.h"
#include "resources/icons/ResourceIcons.h"

namespace {

constexpr int kBanner = 466;
constexpr int kMarkHeight = 84;

}  // namespace

LogonBanner::LogonBanner(int height) : notice_(new QLabel) {
  setFixedHeight(height);
  setMinimumWidth(resourceSize(kBanner).width());
  notice_->setWordWrap(true);
  notice_->setTextFormat(Qt::PlainText);
  auto* layout = new QVBoxLayout(this);
  layout->setContentsMargins(16, kMarkHeight, 16, 16);
  layout->addWidget(notice_);
}

void LogonBanner::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  painter.fillRect(rect(), look::kBanner);
  resourceIcon(kBanner).paint(&painter, QRect(QPoint(), resourceSize(kBanner)));
}
