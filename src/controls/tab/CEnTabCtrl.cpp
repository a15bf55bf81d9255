#include "controls/tab/CEnTabCtrl.h"

#include <QEvent>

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
  setTabTextColor(tab, tab == kAlertTab && count > 0 ? look::kError : QColor());
}

bool CEnTabCtrl::event(QEvent* event) {
  const int before = currentIndex();
  const bool handled = QTabBar::event(event);
  const bool byUser = event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonRelease ||
                      event->type() == QEvent::KeyPress || event->type() == QEvent::Wheel ||
                      event->type() == QEvent::Shortcut;
  if (byUser && currentIndex() != before) emit chosen(currentIndex());
  return handled;
}
