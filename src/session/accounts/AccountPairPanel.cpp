#include "session/accounts/AccountPairPanel.h"

#include <QHBoxLayout>
#include <QKeyEvent>

#include "look/Look.h"
#include "resources/Text.h"
#include "session/form/Alerts.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr int kWidth = 220;
constexpr int kFewestRows = 3, kMostRows = 12;

std::vector<AccountChoice> choices(const std::vector<CEAccount>& accounts) {
  std::vector<AccountChoice> rows;
  for (const CEAccount& account : accounts) rows.push_back({account.AccountID, account.AccountType});
  return rows;
}

}  // namespace

AccountPairPanel::AccountPairPanel(FormTexts& texts)
    : hk_(makeList(texts, Text::HkStockAccount)), global_(makeList(texts, Text::GlobalStockAccount)) {
  auto* lists = new QHBoxLayout(this);
  lists->setContentsMargins({});
  lists->setSpacing(8);
  lists->addWidget(hk_);
  lists->addWidget(global_);
  setTabOrder(hk_, global_);
  setFocusProxy(hk_);
}

AccountPairPanel::List* AccountPairPanel::makeList(FormTexts& texts, int titleId) {
  auto* list = new List;
  list->setColumns({{.id = 0, .title = titleId, .width = 100, .text = [](const AccountChoice& account) {
                       return account.id.isEmpty() ? textOf(Text::NotAvailable) : account.id;
                     }}});
  list->setHeaderSorting(false);
  list->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  list->setMinimumWidth(kWidth);
  texts.add([list] { list->retranslate(); });
  return list;
}

void AccountPairPanel::fill() {
  const LastAccounts last = SsoStore().lastAccounts(theApp().m_pLogonInfo->ClientCode);
  const auto show = [](List& list, std::vector<AccountChoice> rows, const AccountChoice& wanted) {
    const auto at = std::find(rows.begin(), rows.end(), wanted);
    const int row = at == rows.end() ? 0 : int(at - rows.begin());
    list.setValues(std::move(rows));
    if (!list.isEmpty()) list.choose(row);
  };
  const size_t longest = std::max(theApp().GetHKEAccountList().size(), theApp().GetGlobalEAccountList().size());
  setFixedHeight((std::clamp(int(longest), kFewestRows, kMostRows) + 1) * look::kSizes[0].row + 4);
  show(*hk_, choices(theApp().GetHKEAccountList()), {last.hkAccountId, last.hkAccountType});
  show(*global_, choices(theApp().GetGlobalEAccountList()), {last.globalAccountId, last.globalAccountType});
}

void AccountPairPanel::showEvent(QShowEvent* event) {
  QWidget::showEvent(event);
  hk_->setFocus();
}

// Takes digits and does nothing: else they would be hotkeys, or choose the account whose number begins with them.
bool AccountPairPanel::takeKey(const QKeyEvent& key) { return key.key() >= Qt::Key_0 && key.key() <= Qt::Key_9; }

std::optional<AccountPair> AccountPairPanel::chosen() const {
  const AccountChoice* hk = hk_->selectedRecord();
  const AccountChoice* global = global_->selectedRecord();
  if (!hk && !hk_->isEmpty()) {
    showAlert(0, Text::SelectHkAccount);
    return std::nullopt;
  }
  const auto complete = [](const AccountChoice* choice) {
    return choice && !choice->isEmpty() ? *choice : AccountChoice{};
  };
  return AccountPair{complete(hk), complete(global)};
}
