#include "prefs/options/COptionView.h"

#include <QBoxLayout>
#include <QPointer>
#include <QPushButton>

#include "prefs/UnsentNotice.h"
#include "prefs/options/IdleOptions.h"
#include "prefs/options/MiniQuoteOptions.h"
#include "prefs/options/NoticeOptions.h"
#include "prefs/options/OptionList.h"
#include "prefs/options/SoundOptions.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"

namespace {

constexpr int kGroupGap = 10;

COption& savedOptions() { return theModel().options; }

}  // namespace

COptionView::COptionView()
    : apply_(texts.caption(dialogButton({}), Text::Apply)), close_(texts.caption(dialogButton({}), Text::CloseButton)) {
  texts.title(this, Text::PreferenceTitle);
  captionIcon = look::Icon::Settings;

  auto* page = new QVBoxLayout(this);
  page->setContentsMargins(16, 10, 16, 12);
  page->setSpacing(kGroupGap);
  auto* columns = new QHBoxLayout;
  columns->setSpacing(24);
  page->addLayout(columns);

  const auto list = [&](const OptionRows& rows) { return new OptionList(texts, rows); };
  columns->addLayout(stack({list(kConfirmationOptions), new NoticeOptions(texts), new IdleOptions(texts)}));
  columns->addLayout(stack({list(kOrderBookOptions), list(kOtherOptions)}));
  // This column is for experts alone.
  columns->addLayout(stack({list(kPlaceOrderOptions), list(kMaxQuantityOptions), new MiniQuoteOptions(texts)}));
  page->addLayout(stack({new SoundOptions(texts)}));
  page->addLayout(dialogButtons({apply_, close_}));

  connect(apply_, &QPushButton::clicked, this, &COptionView::OnApply);
  connect(close_, &QPushButton::clicked, this, [this] { GetParentFrame()->postClose(); });
}

QBoxLayout* COptionView::stack(std::initializer_list<OptionGroup*> groups) {
  auto* column = new QVBoxLayout;
  column->setSpacing(kGroupGap);
  for (OptionGroup* group : groups) {
    column->addWidget(group);
    groups_.push_back(group);
    connect(group, &OptionGroup::changed, this, [this] { setChanged(true); });
  }
  column->addStretch(1);
  return column;
}

void COptionView::OnInitialUpdate() {
  AttachProcessor(false);
  GetParentFrame()->fixSize();
  LoadOptions();
}

// Reloads the options when the server has reported the account again. Not while the user is changing them, or while the
// server has not answered a change.
void COptionView::OnModelChanged(const ModelChanges& changes) {
  if (changes.options)
    for (OptionGroup* group : groups_) group->follow(savedOptions().current());
  if (!changes.accounts) return;
  if (apply_->isEnabled() || !theModel().settings.isAnswered())
    for (OptionGroup* group : groups_) group->showFacts();
  else
    LoadOptions();
  GetParentFrame()->adaptToContent();
}

// Loads the options of the zone's account, since "Apply" writes to the account on screen.
void COptionView::OnZoneSwitch() { LoadAccountOptions(); }

void COptionView::LoadOptions() {
  savedOptions().LoadFromAccount();
  const UserRights rights = UserRights::read();
  for (OptionGroup* group : groups_) group->load(savedOptions().current(), rights);
  setChanged(false);
}

void COptionView::LoadAccountOptions() {
  savedOptions().LoadFromAccount();
  for (OptionGroup* group : groups_) group->loadAccountValues(savedOptions().current());
}

void COptionView::OnApply() {
  if (!std::ranges::all_of(groups_, &OptionGroup::check)) return;
  COption& options = savedOptions();
  options.LoadFromAccount();  // Save sends what differs from the account as it is now
  for (const OptionGroup* group : groups_) group->store(options.edited());
  options.Save([page = QPointer(this)] {
    if (page) page->setChanged(true);
  });
  if (!theApp().isConnected()) return tellChangesAreUnsent(Text::PreferenceTitle);
  setChanged(false);
}

void COptionView::setChanged(bool changed) {
  if (!changed && apply_->hasFocus()) close_->setFocus();
  apply_->setEnabled(changed);
}
