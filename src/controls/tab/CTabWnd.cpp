#include "controls/tab/CTabWnd.h"

#include <QGuiApplication>
#include <QVBoxLayout>

#include "core/AppMessages.h"
#include "platform/Messages.h"

namespace {

constexpr int kLongestName = 31;

QString tabName(const QString& name) { return name.left(kLongestName).replace(u'&', QStringLiteral("&&")); }

void tell(QWidget* page, int message, qintptr wParam = 0, QWidget* other = nullptr) {
  if (auto* target = dynamic_cast<platform::MessageTarget*>(page))
    platform::send(target->targetId(), message, wParam, qintptr(other));
}

}  // namespace

CTabWnd::CTabWnd(QWidget* parent) : QWidget(parent), tabs_(new CEnTabCtrl(this)) {
  auto* column = new QVBoxLayout(this);
  column->setContentsMargins({});
  column->setSpacing(0);
  column->addWidget(tabs_);
  connect(tabs_, &CEnTabCtrl::chosen, this, &CTabWnd::SetActiveTab);
}

void CTabWnd::AddView(QWidget* page, const QString& name) {
  page->hide();
  page->setEnabled(false);
  layout()->addWidget(page);
  static_cast<QVBoxLayout*>(layout())->setStretchFactor(page, 1);
  pages_.push_back(page);
  tabs_->addTab(tabName(name));
}

void CTabWnd::SetActiveTab(int index) {
  if (index == active_ || index < 0 || index >= int(pages_.size())) return;
  QWidget* const before = activePage();
  QWidget* const now = pages_[index];
  active_ = index;
  // Read before the pages are hidden: a page that hides can hand the keyboard to the tabs.
  const bool isByKeyboard = tabs_->hasFocus() && !QGuiApplication::mouseButtons();
  tabs_->setCurrentIndex(index);
  const auto pages = pages_;
  for (QWidget* page : pages)
    if (page != now) page->hide();
  now->setEnabled(true);
  now->show();
  // A click leads to the first field of the page. At the control that had the keyboard last, the next Enter could send
  // the form as it was.
  const bool hasField = now->focusProxy() || now->focusPolicy() != Qt::NoFocus;
  if (hasField && !isByKeyboard) now->setFocus();
  for (QWidget* page : pages) {
    if (page != now) page->setEnabled(false);
    tell(page, WM_USER_TAB_PAGE_ACTIVE, page == now, page == now ? before : now);
  }
  emit activeTabChanged(index);
}

QSize CTabWnd::roomForAll(QSize (QWidget::*needed)() const) const {
  const QSize tabs = (tabs_->*needed)();
  QSize size = tabs;
  for (const QWidget* page : pages_) size = size.expandedTo((page->*needed)() + QSize(0, tabs.height()));
  return size;
}

void CTabWnd::ActivateAllViews() {
  for (QWidget* page : std::vector(pages_)) tell(page, WM_USER_TAB_PAGE_ACTIVE, 1);
}

bool CTabWnd::SetTabText(int index, const QString& text) {
  if (index < 0 || index >= int(pages_.size()) || text.isEmpty()) return false;
  tabs_->setTabText(index, tabName(text));
  return true;
}

void CTabWnd::BroadcastRetranslate() {
  for (QWidget* page : std::vector(pages_)) tell(page, WM_APP_LANGUAGE_CHANGED);
}
