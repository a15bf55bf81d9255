#include "session/accounts/CEAccountView.h"

#include "core/AppMessages.h"
#include "resources/Text.h"
#include "session/form/FixedFrame.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

AccountPair loggedOn() {
  AccountPair pair;
  for (const CEAccount* account : theApp().GetEAccounts())
    (account->IsGlobal ? pair.global : pair.hk) = {account->AccountID, account->AccountType};
  return pair;
}

}  // namespace

CEAccountView::CEAccountView() : form_(*this, texts, Text::AccountSwitchTitle), accounts_(new AccountPairPanel(texts)) {
  form_.keepRoomForNotice();
  form_.addWide(accounts_);
  connect(form_.addAction(Text::ConfirmButton), &QPushButton::clicked, this, [this] { OnConfirm(); });
  connect(form_.addCancel(Text::CancelButton), &QPushButton::clicked, this, [this] { GetParentFrame()->postClose(); });
}

void CEAccountView::OnInitialUpdate() {
  AttachProcessor(false);
  accounts_->fill();
  fixFrame(*GetParentFrame());
}

qintptr CEAccountView::onMessage(platform::Message& message) {
  // The next logon is that of the former accounts.
  if (message.id == WM_APP_API_DISCONNECTED) form_.setConnecting(false);
  return CProcessorView::onMessage(message);
}

void CEAccountView::OnConfirm() {
  const auto pair = accounts_->chosen();
  if (!pair || pair->isEmpty()) return;
  if (*pair == loggedOn()) return GetParentFrame()->postClose();
  if (!theApp().isConnected()) return form_.sayError(theApp().GetText(Text::NotConnected));
  form_.setConnecting(true);  // the switch closes the window
  theApp().SwitchEAccounts(pair->hk.id, pair->hk.type, pair->global.id, pair->global.type);
}
