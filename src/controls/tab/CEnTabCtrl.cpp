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

QString CEnTabCtrl::countText(int count) { return count ? QStringLiteral(" (%1)").arg(count) : QString(); }

QSize CEnTabCtrl::tabSizeHint(int tab) const {
  constexpr int kUsuallyMost = 88;
  const QSize size = QTabBar::tabSizeHint(tab);
  const QVariant count = tabData(tab);
  if (!count.isValid()) return size;
  const QString text = tabText(tab), widest = QString(text).remove(countText(count.toInt())) + countText(kUsuallyMost);
  const auto widthOf = [this](const QString& name) { return fontMetrics().size(Qt::TextShowMnemonic, name).width(); };
  return size + QSize(std::max(0, widthOf(widest) - widthOf(text)), 0);
}

// Where room is short, the row of tabs scrolls. Only long names are cut: "Wh..." and "Qu..." would tell nothing.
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
