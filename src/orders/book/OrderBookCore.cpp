#include "orders/book/OrderBookCore.h"

#include <QAbstractButton>

#include <ranges>

#include "controls/button/ImageButtons.h"
#include "controls/tab/CEnTabCtrl.h"
#include "core/AppMessages.h"
#include "model/ModelChanges.h"
#include "model/options/CurrentOptions.h"
#include "model/records/WholeOrder.h"
#include "orders/book/OrderColumns.h"
#include "orders/book/OrderFilterBar.h"
#include "orders/book/OrderListKeys.h"
#include "orders/book/SpokenStatuses.h"
#include "orders/change/Dialogs.h"
#include "platform/UsersTurn.h"
#include "platform/windows/KeyboardPlace.h"
#include "platform/windows/PartInSight.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/InSight.h"
#include "shell/views/TabOrder.h"

using namespace std::chrono_literals;

namespace {

constexpr auto kPause = 33ms;

COrderStorage& storage() { return theModel().orders; }

// Closes the notes that say why a key reached no order, once the user has pressed it again or clicked in the list.
void endNotes() {
  for (const int note : {Text::OrderWasOutOfSight, Text::NoOrderSelected}) CInformationDlg::EndAside(textOf(note));
}

}  // namespace

OrderBookCore::OrderBookCore(BookDescription description)
    : book_(std::move(description)),
      grid_(new CGridOrderBook(*this, this)),
      head_(*this),
      filterBar_(new OrderFilterBar(book_.zone, texts, head_.actions)) {
  grid = grid_;
  captionIcon = look::Icon::Queued;
  captionButtons = {.zoom = true};
  texts.title(this, Text::OrderBookTitle);
  for (const BookTab& tab : book_.tabs)
    if (const int index = head_.tabs->addTab({}); tab.shows == COrders::AlertTab) head_.tabs->setAlertTab(index);
  texts.add([this] {
    for (size_t i = 0; i < book_.tabs.size(); ++i) nameTab(int(i), labelText(textOf(book_.tabs[i].textId)));
  });

  head_.placeAbove(*grid_);
  setFocusProxy(grid_);

  connect(head_.tabs, &CEnTabCtrl::chosen, this, &OrderBookCore::changeTab);
  connect(filterBar_, &OrderFilterBar::changed, this, [this] { RebuildList(); });
  connect(filterBar_, &OrderFilterBar::cleared, grid_, qOverload<>(&QWidget::setFocus));
  connect(grid_, &GridView::selectionMoved, this, &OrderBookCore::selectionMoved);
  connect(grid_, &GridView::pressed, this, [this] {  // `selectionMoved` is silent when the selected row is clicked
    choice_.selectionMoved(currentTab_);
    choice_.turnToSelected();
    endNotes();
  });
  connect(grid_, &GridView::cellClicked, this, [this](int row, int column) {
    if (COrders* order = grid_->record(row)) OnGridClick(*order, column);
  });
}

void OrderBookCore::addActions(std::vector<Action> actions) {
  actions_ = std::move(actions);
  for (const Action& action : actions_) {
    if (!action.textId) continue;
    auto* button = new COrderBookButton(action.icon, head_.actions);
    button->setFixedHeight(look::kDialogField);
    texts.add([this, button, &action] { button->setText(actionCaption(action.textId, action.word, book_.zone)); });
    connect(button, &QPushButton::clicked, this, [this, &action] { runByButton(action); });
    head_.actions->layout()->addWidget(button);
    buttons_.emplace(action.textId, button);
  }
  head_.actions->layout()->addWidget(filterBar_->subjectHalf());
  head_.actions->layout()->addWidget(filterBar_->figureHalf());
}

QSize OrderBookCore::minimumSizeHint() const { return head_.atItsNarrowest(CProcessorView::minimumSizeHint()); }

bool OrderBookCore::event(QEvent* event) {
  if (event->type() == QEvent::Resize || event->type() == QEvent::LayoutRequest) head_.arrange();
  return CProcessorView::event(event);
}

// Also arranges the head: a book that is not shown yet gets no layout event, but its frame already needs its smallest
// size.
void OrderBookCore::ApplyZoom() {
  CProcessorView::ApplyZoom();
  head_.arrange();
}

void OrderBookCore::OnInitialUpdate() {
  AttachProcessor(false);
  tabAlongLayout(*this);
  grid_->sortBy(OrderColumn::OrderNo, Qt::DescendingOrder);
  RebuildList();
  grid_->setFocus();
}

void OrderBookCore::OnLanguageChanged() {
  CProcessorView::OnLanguageChanged();
  grid_->retranslate();
  RebuildList();
}

void OrderBookCore::OnRefresh(qintptr wParam, qintptr) {
  switch (wParam) {
    case Rebuild:
      return RebuildList();
    case ApplyChanges:
      return applyChanges();
    default:
      return;
  }
}

void OrderBookCore::OnModelChanged(const ModelChanges& changes) {
  if (!changes.instruments.empty()) grid_->viewport()->update();  // the names are looked up when painting
  const bool wasUpToDate = isUpToDate();
  isOutdated_ |= changes.orderLists || changes.options;
  for (COrders* order : changes.orders)
    if (order->Zone == book_.zone) changed_ << order;
  if (wasUpToDate && !isUpToDate() && !pause_.isActive()) platform::post(targetId(), WM_APP_REFRESH, ApplyChanges);
}

bool OrderBookCore::keepsRowsInPlace() const { return currentOptions().noAutoSortOrderBook; }

void OrderBookCore::applyChanges() {
  if (isUpToDate()) return;
  const platform::Turn byItself(platform::Turn::Others);  // not the user, even if their click has started the timer
  pause_.startOnce(kPause, [this] { applyChanges(); });
  const auto isListed = [this](const COrders& order) { return order.isLinked() && belongs(order); };
  const auto needsNoNewRow = [&](const COrders* order) { return grid_->rowOf(*order) >= 0 || !isListed(*order); };
  if (isOutdated_ || shownTab() == COrders::MemberTab) return RebuildList();
  // Without automatic sorting, no column tells where a new row belongs: the whole list is built anew.
  if (keepsRowsInPlace() && (grid_->sortId() >= 0 || !std::ranges::all_of(changed_, needsNoNewRow)))
    return RebuildList();
  grid_->applyChanges({changed_.begin(), changed_.end()}, isListed);
  finish();
}

void OrderBookCore::RebuildList() {
  const bool isSorted = grid_->sortId() >= 0;
  const ListScope scope{currentTab_, isFiltered() ? filterBar_->filter() : OrderFilter(), statuses_};
  const bool isSameList = std::exchange(listed_, scope) == scope;
  if (keepsRowsInPlace()) {
    std::vector<COrders*> orders = collect();
    std::ranges::reverse(orders);  // the latest first
    grid_->setRecords(isSameList ? grid_->asTheyStand(std::move(orders)) : std::move(orders));
    if (isSorted && isSameList) grid_->sortBy(-1, Qt::AscendingOrder);
  } else {
    if (!isSorted) grid_->sortBy(OrderColumn::OrderNo, Qt::DescendingOrder);
    grid_->setRecords(collect());
  }
  finish();
}

void OrderBookCore::finish() {
  theApp().m_features.get<SpokenStatuses>().tell(std::exchange(changed_, {}));
  isOutdated_ = false;
  choice_.followList(currentTab_);
  showActions();  // the selected order may allow other actions now
  countAlerts();
  listChanged();
}

bool OrderBookCore::belongs(const COrders& order) const {
  const bool isOnTab = shownTab() == BookTab::Whole ? !order.IsHidden : order.PassesStatusFilter(shownTab(), statuses_);
  return isOnTab && (!isFiltered() || filterBar_->filter().MatchesFilterRow(order));
}

// False while the filter's fields are hidden: a filter that the user can't see must not hide orders.
bool OrderBookCore::isFiltered() const { return !head_.actions->isHidden() && filterBar_->filter() != OrderFilter(); }

std::vector<COrders*> OrderBookCore::collect() const {
  std::vector<COrders*> orders = storage().GetZoneOrders(book_.zone);
  if (shownTab() == COrders::MemberTab) {  // the parts of the order that was selected on the tab before
    const COrders* whole = storage().GetDisplayOrder(lastSelected_);
    const CombinedOrder* group = whole ? storage().GetOrderGroup(whole->ROrderNo) : nullptr;
    orders = group ? group->Children : std::vector<COrders*>();
  }
  std::erase_if(orders, [this](const COrders* order) { return !order->isLinked() || !belongs(*order); });
  return orders;
}

void OrderBookCore::SelectLatestWorkingOrder() {
  grid_->setFocus();
  choice_.chooseLatest(currentTab_);
}

void OrderBookCore::countAlerts() {
  const auto& orders = storage().GetZoneOrders(book_.zone);
  attentionCount_ = int(std::ranges::count_if(orders, [](const COrders* order) {
    return order->isLinked() && order->NeedsAttention && !order->AttentionNoted;
  }));
  for (size_t i = 0; i < book_.tabs.size(); ++i) {
    if (book_.tabs[i].shows != COrders::AlertTab) continue;
    const QString shown = labelText(textOf(book_.tabs[i].textId)) + CEnTabCtrl::countText(attentionCount_);
    const bool isCounted = head_.tabs->tabData(int(i)) == attentionCount_;
    if (!isCounted) head_.tabs->SetItemCount(int(i), attentionCount_);
    if (!isCounted || head_.tabs->tabText(int(i)) != shown) nameTab(int(i), shown);
  }
}

// A hidden tab bar does not tell the layout that its width has changed, so this does.
void OrderBookCore::nameTab(int tab, const QString& name) {
  head_.tabs->setTabText(tab, name);
  head_.tabs->updateGeometry();
}

// The selected orders stay selected if the new tab has one of them. Otherwise, the tab's own selection returns.
void OrderBookCore::changeTab(int tab) {
  const std::vector<COrders*> selected = selectedOrders();
  if (!selected.empty()) lastSelected_ = selected.front()->OrderNo;
  currentTab_ = tab;
  choice_.beginList();
  if (std::ranges::none_of(selected, [this](const COrders* order) { return belongs(*order); })) grid_->clearSelection();
  RebuildList();
  grid_->scrollTo(grid_->currentIndex());
}

void OrderBookCore::showNextTab() {
  head_.tabs->setCurrentIndex((head_.tabs->currentIndex() + 1) % head_.tabs->count());
  changeTab(head_.tabs->currentIndex());
}

void OrderBookCore::selectionMoved() {
  choice_.selectionMoved(currentTab_);
  showActions();
}

// Moves the keyboard to the list when its button is hidden or disabled. Qt would move it to the next widget, which may
// be a field of the filter.
void OrderBookCore::showActions() {
  const QWidget* focus = platform::focusAround(*this);
  const bool isOnButton = qobject_cast<const QAbstractButton*>(focus) && head_.actions->isAncestorOf(focus);
  UpdateActionButtons();
  if (isOnButton && (focus->isHidden() || !focus->isEnabled())) grid_->setFocus();
}

void OrderBookCore::UpdateActionButtons() {
  const auto selected = selectedOrders();
  const auto can = [&](bool COrders::*action) {
    return std::ranges::any_of(selected, [action](const COrders* order) { return isAllowed(*order, action); });
  };
  const bool isAlertTab = shownTab() == COrders::AlertTab;
  button(Text::DetailButton).setEnabled(selected.size() == 1);
  button(Text::ReleaseButton).setEnabled(can(&COrders::CanRelease));
  button(Text::CancelOrderButton).setEnabled(can(&COrders::CanCancel));
  button(Text::ModifyButton).setEnabled(selected.size() == 1 && can(&COrders::CanModify));
  button(Text::HiddenButton).setEnabled(can(&COrders::CanHide));
  button(Text::AvgPriceButton).setEnabled(!isAlertTab);
  button(Text::NotedButton).setVisible(isAlertTab);
  button(Text::NotedButton).setEnabled(selected.size() == 1);
}

QString OrderBookCore::GetCellText(const COrders& order, int position) const {
  return orderText(GetColumnAt(position), order);
}

bool OrderBookCore::wantsKey(const QKeyEvent& key) const { return !orderListAction(key, book_.zone).isEmpty(); }

const OrderBookCore::Action* OrderBookCore::findAction(const QString& word) const {
  const auto found = std::ranges::find_if(actions_, [&](const Action& a) { return word == QLatin1String(a.word); });
  return word.isEmpty() || found == actions_.end() ? nullptr : &*found;
}

bool OrderBookCore::takeKey(const QKeyEvent& key) {
  if (moveOnByEnter(key)) return true;
  const Action* action = findAction(orderListAction(key, book_.zone));
  if (action) runByKey(*action);
  if (!action) enterListByArrow(key);
  return action;
}

// Up and Down on a button move the keyboard to the list: the next hotkey is for the order that they reach.
void OrderBookCore::enterListByArrow(const QKeyEvent& key) {
  const bool isUpOrDown = key.key() == Qt::Key_Up || key.key() == Qt::Key_Down;
  if (isUpOrDown && qobject_cast<QAbstractButton*>(focusWidget())) grid_->setFocus();
}

bool OrderBookCore::leavesToField(const QKeyEvent& key) const { return editsField(key); }

bool OrderBookCore::InvokeShortCutKey(const QString& word) {
  const Action* action = findAction(word);
  if (!action) return false;
  grid_->settle();  // sorts the rows: an order placed just now may stand last, out of sight
  runByKey(*action);
  return true;
}

void OrderBookCore::run(const Action& action) {
  if (action.isForOrder && grid_->selectedRows().empty())
    return tellNothingWasDone(textOf(storage().isLoading() ? Text::OrdersStillLoading : Text::NoOrderSelected),
                              action.takesFigures);
  if (action.isForOrder) endNotes();
  action.run();
}

void OrderBookCore::runAction(const QString& word) {
  if (const Action* action = findAction(word)) run(*action);
}

bool OrderBookCore::isMeant(int action, int question) {
  if (isChoiceCertain()) return true;
  QStringList orders;
  for (const COrders* order : selectedOrders()) orders << orderAndPrice(*order);
  return askAboutSelected([&] { return askIfMeant(action, orders, question); });
}

void OrderBookCore::runByKey(const Action& action) { run(action, platform::partInSight(*GetParentFrame())); }

void OrderBookCore::runByButton(const Action& action) {
  const QRegion seen = platform::partSeenAtPress(*GetParentFrame());
  seen.isEmpty() ? run(action) : run(action, seen);  // empty when a screen reader has pressed the button
}

// If the selected order is out of sight, the book shows it instead, and the user is told to press again. The keyboard
// stays in the window in use, unless that covers the order.
void OrderBookCore::run(const Action& action, const QRegion& seen) {
  if (!action.isForOrder || isSelectionInSight(*this, *grid_, seen)) return run(action);
  CChildFrame& frame = *GetParentFrame();
  {
    const platform::Turn aside(platform::Turn::Others);
    showSelection(*this, *grid_);
  }
  if (!isSelectionInSight(*this, *grid_, platform::partInSight(frame))) showSelection(*this, *grid_);
  endNotes();
  CInformationDlg::TellAside(Text::Alert, textOf(Text::OrderWasOutOfSight), look::Icon::Warning, {}, &frame);
}

const CWindowPool& orderBooksOf(Zone zone) {
  return *zone.pick(&theApp().m_orderBooksHK, &theApp().m_orderBooksGlobal);
}
