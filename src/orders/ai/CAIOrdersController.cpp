#include "orders/ai/CAIOrdersController.h"

#include <QScopedValueRollback>
#include <QVBoxLayout>

#include "controls/button/CButtonToolTip.h"
#include "controls/grid/orders/CGridAIOrdersController.h"
#include "controls/tab/CEnTabCtrl.h"
#include "controls/text/ColourControls.h"
#include "model/options/CurrentOptions.h"
#include "orders/ai/AIOrderActions.h"
#include "orders/ai/AIOrderChecks.h"
#include "orders/ai/AIOrderColumns.h"
#include "orders/ai/AIOrderCommands.h"
#include "orders/ai/AIOrderRequests.h"
#include "orders/ai/AIOrderTexts.h"
#include "orders/change/Dialogs.h"
#include "platform/windows/PartInSight.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/MissingData.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/FlowLayout.h"
#include "shell/views/InSight.h"

namespace {

constexpr std::chrono::milliseconds kBetweenCommands{200};
enum AIOrderTab { AllOrders, OrdersAtRest, RunningOrders, EndedOrders };

}  // namespace

CAIOrdersController::CAIOrdersController()
    : tabs_(new CEnTabCtrl(this)), list_(new CGridAIOrdersController(this)), refusal_(new CColorStatic(this)) {
  grid = list_;
  captionIcon = look::Icon::Auto;
  captionButtons = {.zoom = true};
  texts.title(this, Text::AIOrderControllerTitle);
  texts.add([this] { list_->setAccessibleName(windowTitle()); });
  if (const CAccountType* account = Zone::HongKong.tradingAccount()) {
    oldColumnSection = account->AccountID + QStringLiteral("-AIOrder Book");
    explainWhileEmpty(*list_, "AIORDERS_LISTBYACCOUNTID", account->AccountID, account->AccountType);
  }
  for (size_t tab = 0; tab < remembered_.size(); ++tab) tabs_->addTab({});
  list_->setColumns(aiOrderColumns());
  list_->setSelectionMode(QAbstractItemView::SingleSelection);
  list_->sortBy(AIOrderColumn::RefNo, Qt::DescendingOrder);
  refusal_->SetTextColor(look::kError);
  refusal_->setContentsMargins(6, 5, 6, 5);
  refusal_->setWordWrap(true);
  refusal_->hide();

  auto* column = new QVBoxLayout(this);
  column->setContentsMargins({});
  column->setSpacing(0);
  column->addWidget(tabs_);
  column->addWidget(makeButtons());
  column->addWidget(list_, 1);
  column->addWidget(refusal_);  // below the list, so that no row moves under the mouse when the text comes or goes
  setFocusProxy(list_);

  connect(tabs_, &CEnTabCtrl::chosen, this, [this](int tab) {
    const AIOrderRecord* selected = list_->selectedRecord();
    if (!list_->choice().isByUser())
      remembered_ = {};  // the user has selected no order: each tab selects its first row
    else if (selected && selected->MatchesStatusTab(tab))
      remembered_[tab] = selected->AIRefNoValue;
    list_->clearSelection();
    list_->setRecords({});  // else orders that are on both tabs would keep their rows
    RebuildList();
  });
  connect(list_, &GridView::selectionMoved, this, [this] {
    if (!isRebuilding_) UpdateButtons();
  });
  connect(list_, &GridView::cellClicked, this, [this](int row, int id) {
    if (const AIOrderRecord* order = list_->record(row)) OnGridClick(*order, id);
  });
}

QWidget* CAIOrdersController::makeButtons() {
  auto* bar = new QWidget(this);
  auto* flow = new FlowLayout(bar);
  flow->setContentsMargins(6, 5, 6, 5);
  flow->setSpacing(4);
  const auto add = [&](int caption, look::Icon icon) {
    auto* button = texts.caption(new CButtonToolTip(icon, bar), caption);
    button->setFixedHeight(look::kDialogField);
    button->setFocusPolicy(Qt::TabFocus);  // a click leaves the keyboard in the list, for Up and Down
    flow->addWidget(button);
    return button;
  };
  detail_ = add(Text::DetailButton, look::Icon::Detail);
  connect(detail_, &QPushButton::clicked, this, [this] {
    if (const AIOrderRecord* order = list_->selectedRecord()) theApp().OpenAIOrderDetail(*order, zoomType());
  });
  for (const AIOrderCommand& command : aiOrderCommands()) {
    QPushButton* button = add(command.caption, command.icon);
    connect(button, &QPushButton::clicked, this, [this, &command] {
      if (isSelectionInSight(*this, *list_, platform::partSeenAtPress(*GetParentFrame())))
        return run(command, list_->selectedRecord());
      showSelection(*this, *list_);
      CAlertDlg::Show(Text::PadWasCovered);
    });
    buttons_.emplace_back(&command, button);
  }
  return bar;
}

QSize CAIOrdersController::sizeHint() const { return {1260, 300}; }

void CAIOrdersController::OnInitialUpdate() {
  list_->setFocus();
  RebuildList();
}

void CAIOrdersController::OnLanguageChanged() {
  CProcessorView::OnLanguageChanged();
  list_->retranslate();
  RebuildList();
}

void CAIOrdersController::OnModelChanged(const ModelChanges& changes) {
  if (changes.aiOrders || changes.options || !changes.instruments.empty()) RebuildList();
}

void CAIOrdersController::refuse(const QString& reason) {
  refusal_->setText(reason);
  refusal_->show();
}

// True when there is no fault; else shows it. While the instruments are loading, every check fails: the text then says
// that they are awaited.
bool CAIOrdersController::passesCheck(const AIOrderRecord& order, const std::optional<AIOrderFault>& fault) {
  if (!fault) return true;
  const bool isLoaded = triggerOf(order).loaded() && actionOf(order).loaded();
  refuse(textOf(isLoaded ? fault->text : Text::SymbolAwaited));
  return false;
}

void CAIOrdersController::RebuildList() {
  const int tab = tabs_->currentIndex();
  std::vector<const AIOrderRecord*> members;
  for (const AIOrderRecord& order : theModel().orders.GetAIOrders())
    if (order.MatchesStatusTab(tab) && order.AccountID == theApp().GetUserID()) members.push_back(&order);
  {
    const QScopedValueRollback rebuilding(isRebuilding_, true);
    const bool keepsRowsInPlace = currentOptions().noAutoSortOrderBook;
    const bool isSorted = list_->sortId() >= 0, isNewList = list_->isEmpty();
    if (keepsRowsInPlace) {
      std::ranges::sort(members, std::greater(), &AIOrderRecord::AIRefNoValue);  // the latest first
      members = list_->asTheyStand(std::move(members));
    }
    list_->setRecords(members);
    if (keepsRowsInPlace && isSorted && !isNewList) list_->sortBy(-1, Qt::DescendingOrder);
    if (!keepsRowsInPlace && !isSorted) list_->sortBy(AIOrderColumn::RefNo, Qt::DescendingOrder);
    const AIOrderRecord* last = theModel().orders.GetAIOrder(remembered_[tab]);
    const int row = last ? list_->rowOf(*last) : -1;
    const bool isByUser = list_->choice().isByUser();
    if (row >= 0 && !list_->selectedRecord()) list_->chooseAsBefore({row});
    list_->choice().setByUser(isByUser);  // chooseAsBefore() sets it, but the list has chosen
    if (remembered_ == decltype(remembered_)()) list_->chooseFirstIfNone();
  }
  nameTabs();
  UpdateButtons();
}

void CAIOrdersController::nameTabs() {
  const auto nameAndCount = [&](AIOrderTab tab, const QString& name) {
    int count = 0;
    for (const AIOrderRecord& order : theModel().orders.GetAIOrders()) count += order.MatchesStatusTab(tab);
    tabs_->setTabText(tab, count ? QStringLiteral("%1 (%2)").arg(name).arg(count) : name);
  };
  tabs_->setTabText(AllOrders, textOf(Text::WholeTab));
  nameAndCount(OrdersAtRest, textOf(Text::AIOrderWaiting) + u'/' + textOf(Text::AIOrderStopped));
  nameAndCount(RunningOrders, textOf(Text::AIOrderRunning));
  tabs_->setTabText(EndedOrders, textOf(Text::AIOrderCompleted));
}

void CAIOrdersController::UpdateButtons() {
  const AIOrderRecord* order = list_->selectedRecord();
  if (order) remembered_[tabs_->currentIndex()] = order->AIRefNoValue;
  detail_->setEnabled(order);
  for (const auto& [command, button] : buttons_) button->setEnabled(order && order->*command->isAllowed);
}

void CAIOrdersController::OnGridClick(const AIOrderRecord& order, int column) {
  if (column == AIOrderColumn::Copy) return theApp().OpenAIOrderInput(order);
  if (column == AIOrderColumn::Release) {
    refusal_->hide();
    if (isMeant(order, Text::ReleaseButton) && passesCheck(order, findActionFault(order)))
      theApp().m_features.get<AIOrderActions>().FireByRefNo(order.AIRefNoValue);
    return;
  }
  for (const AIOrderCommand& command : aiOrderCommands())
    if (command.column == column) return run(command, &order);
}

// Asks whether the user means this order if another one has just moved into its row, or if the list has selected it by
// itself, and has a later one.
bool CAIOrdersController::isMeant(const AIOrderRecord& order, int action) {
  RowChoice& choice = list_->choice();
  bool isLatest = true;
  for (int row = 0; const AIOrderRecord* other = list_->record(row); ++row)
    isLatest &= other->AIRefNoValue <= order.AIRefNoValue;
  if ((choice.isByUser() || isLatest) && choice.isCertain()) return true;
  if (!askIfMeant(action, {orderInWords(order.ActionSide == u"B", order.ActionSymbol, order.ActionQty)})) return false;
  choice.trust();
  choice.setByUser(true);
  return true;
}

void CAIOrdersController::run(const AIOrderCommand& command, const AIOrderRecord* order) {
  if (lock_.isActive()) return;
  list_->setActionsLocked(true);
  lock_.startOnce(kBetweenCommands, [this] { list_->setActionsLocked(false); });
  refusal_->hide();
  if (!order || !isMeant(*order, command.caption) || !(order->*command.isAllowed)) return;
  AIOrderRecord changed = asWanted(*order);
  command.change(changed);
  if (command.terms == AIOrderCommand::Terms::Checked && !passesCheck(changed, findAIOrderFault(changed))) return;
  const QString request = command.request(changed);
  SentChange& last = lastSent_[order->AIRefNoValue];
  // Ignores a second click on the same command. But up, down and up again are three changes.
  if (last.request == request && changes_.isWaitingFor(request)) return;
  if (command.request == BuildAIOrdersInsert && changes_.wasJustAccepted(request)) return;  // "Re-do"
  if (changes_.send(request)) last = {request, changed};
}

// The order with the prices of the last change while that has no answer, so that three quick clicks are three steps.
AIOrderRecord CAIOrdersController::asWanted(const AIOrderRecord& order) const {
  AIOrderRecord wanted = order;
  const auto last = lastSent_.find(order.AIRefNoValue);
  if (last == lastSent_.end() || !changes_.isWaitingFor(last->second.request)) return wanted;
  using R = AIOrderRecord;
  for (double R::*price : {&R::BidPx, &R::AskPx, &R::ActionPx}) wanted.*price = last->second.wanted.*price;
  return wanted;
}
