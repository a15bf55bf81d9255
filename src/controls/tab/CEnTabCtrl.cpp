#include "controls/tab/CEnTabCtrl.h"

#include <QEvent>
#include <QPainter>

#include "look/Look.h"

CEnTabCtrl::CEnTabCtrl(QWidget* parent) : QTabBar(parent) {
  setDrawBase(false);
  setExpanding(false);
  setElideMode(Qt::ElideRight);
  QFont font = this->font();
  font.setWeight(QFont::Medium);
  setFont(font);
}

void CEnTabCtrl::SetItemCount(int tab, int count) {
  setTabData(tab, count);
  setTabTextColor(tab, tab == alertTab_ && count > 0 ? look::kError : QColor());
}

// Where room is short, the row scrolls: only long names are cut, for "Wh..." and "Qu..." tell nothing.
QSize CEnTabCtrl::minimumTabSizeHint(int tab) const {
  return tabSizeHint(tab).boundedTo({8 * fontMetrics().height(), QWIDGETSIZE_MAX});
}

void CEnTabCtrl::paintEvent(QPaintEvent* event) {
  QTabBar::paintEvent(event);
  if (!hasFocus()) return;
  QPainter painter(this);
  painter.setPen(QPen(look::kFocus, 2, Qt::SolidLine, Qt::SquareCap, Qt::MiterJoin));
  painter.drawRect(QRectF(tabRect(currentIndex())).adjusted(1, 1, -2, -1));
}

bool CEnTabCtrl::event(QEvent* event) {
  const int before = currentIndex();
  const bool handled = QTabBar::event(event);
  const bool byUser = event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonRelease ||
                      event->type() == QEvent::KeyPress || event->type() == QEvent::Shortcut;
  if (byUser && currentIndex() != before) emit chosen(currentIndex());
  return handled;
}
