// The base of the order books: the orders of one zone in a list that follows what the server reports, with tabs, a
// filter, and a row of actions above it. The actions themselves are in OrderBookView.
#pragma once

#include <QSet>

#include <functional>

#include "controls/grid/orders/CGridOrderBook.h"
#include "orders/book/BookDescription.h"
#include "orders/book/BookHead.h"
#include "orders/book/OrderChoice.h"
#include "orders/book/OrderFilter.h"
#include "platform/Clock.h"
#include "platform/windows/KeyTaker.h"
#include "resources/Text.h"
#include "shell/views/CProcessorView.h"
#include "trading/OrderBookWindow.h"

class CWindowPool;
class COrderBookButton;
class OrderFilterBar;

class OrderBookCore : public CProcessorView, public COrderBookList, public OrderBookWindow, public platform::KeyTaker {
  Q_OBJECT

 public:
  void OnInitialUpdate() override;

  void RebuildList();  // from the stored orders
  void SelectLatestWorkingOrder() override;

  bool wantsKey(const QKeyEvent& key) const override;
  bool takeKey(const QKeyEvent& key) override;
  bool leavesToField(const QKeyEvent& key) const override;
  // Runs an action by a key that was pressed in another window. False when the book has no such action.
  bool InvokeShortCutKey(const QString& word);
  void runAction(const QString& word) override;
  // True while the user's new order has not come, and is to be selected here.
  bool awaitsNewOrder() const { return choice_.awaitsNewOrder(); }

  QString GetCellText(const COrders& order, int position) const override;
  QSize sizeHint() const override { return {1100, 360}; }
  QSize minimumSizeHint() const override;
  void ApplyZoom() override;

 protected:
  explicit OrderBookCore(BookDescription description);

  // An action. The user binds a key to its word; with a text, it also has a button.
  struct Action {
    const char* word;
    int textId;
    look::Icon icon;
    std::function<void()> run;
    bool isForOrder = true;     // acts on the selected orders
    bool takesFigures = false;  // opens a dialog, into which the user types at once
  };
  void addActions(std::vector<Action> actions);
  COrderBookButton& button(int textId) const { return *buttons_.at(textId); }

  // What a book adds
  virtual void OnGridClick(COrders& /*order*/, int /*column*/) {}
  virtual void UpdateActionButtons();
  virtual void listChanged() {}  // after each change of the rows or of what they show

  void OnModelChanged(const ModelChanges& changes) override;
  void OnRefresh(qintptr wParam, qintptr lParam) override;
  void OnLanguageChanged() override;
  void OnZoneSwitch() override { choice_.beginVisit(); }

  int shownTab() const { return book_.tabs[currentTab_].shows; }
  void showNextTab();
  std::vector<COrders*> selectedOrders() const { return grid_->selectedRecords(); }
  COrders* GetSelectedOrder() const { return grid_->selectedRecord(); }  // null unless exactly one is selected
  bool isFiltered() const;

  // False when the user may think of other orders than the selected ones (see OrderChoice). An action then asks first,
  // even with confirmations off: in its own dialog, or by isMeant().
  bool isChoiceCertain() const { return choice_.isCertain(); }
  bool askAboutSelected(const std::function<bool()>& dialog) { return choice_.ask(dialog); }
  bool isMeant(int action, int question = Text::IsThisMeant);  // see askIfMeant()

  bool event(QEvent* event) override;

  const BookDescription book_;
  OrderStatusFilter statuses_{};  // for the "Custom" tab
  int attentionCount_ = 0;        // refused orders that the user has not noted

  CGridOrderBook* grid_;
  BookHead head_;

 private:
  enum Refresh { Rebuild = 1, ApplyChanges = 100 };

  void showActions();
  const Action* findAction(const QString& word) const;
  void run(const Action& action);
  void run(const Action& action, const QRegion& seen);
  void runByKey(const Action& action);
  void runByButton(const Action& action);
  void enterListByArrow(const QKeyEvent& key);
  void nameTab(int tab, const QString& name);
  void changeTab(int tab);
  void selectionMoved();
  bool belongs(const COrders& order) const;
  std::vector<COrders*> collect() const;
  void applyChanges();
  void finish();
  bool keepsRowsInPlace() const;
  void countAlerts();

  int currentTab_ = 0;
  QString lastSelected_;  // the order that was selected when the tab was changed
  // The tab and the filters for which the rows were listed.
  using ListScope = std::tuple<int, OrderFilter, OrderStatusFilter>;
  ListScope listed_;
  OrderChoice choice_{*this, book_, *grid_};

  std::vector<Action> actions_;
  std::map<int, COrderBookButton*> buttons_;  // by the ids of their texts
  OrderFilterBar* filterBar_;

  // Changes of the model that the list does not show yet. It is updated at most every `kPause`.
  bool isUpToDate() const { return changed_.isEmpty() && !isOutdated_; }
  QSet<COrders*> changed_;
  bool isOutdated_ = false;  // the whole list must be rebuilt
  platform::Timer pause_;
};

// The open order books of a zone.
const CWindowPool& orderBooksOf(Zone zone);
