#include "quotes/panels/StockName.h"

#include <QPainter>

#include "look/Look.h"
#include "model/ModelHost.h"
#include "resources/Text.h"

QString markSuspended(const QString& name, bool isSuspended) {
  return isSuspended ? name + u' ' + textOf(Text::Suspended) : name;
}

StockName::StockName() {
  QFont bold;
  bold.setWeight(QFont::Bold);
  setFont(bold);
  setMinimumWidth(80);
  setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
}

void StockName::setName(const QString& name, bool isSuspended) {
  const QString line = markSuspended(name.trimmed(), isSuspended);
  if (line == text()) return;
  setText(line);
  SetTextColor(isSuspended ? look::kDown : look::kInk);
  SetBkColor(isSuspended ? look::kPaper : look::kWindow);
}

void StockName::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  const QRect room = contentsRect();
  painter.drawText(room, Qt::AlignVCenter, fontMetrics().elidedText(text(), Qt::ElideMiddle, room.width()));
}
