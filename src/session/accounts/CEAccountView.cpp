#include "session/accounts/CEAccountView.h"

#include "core/AppMessages.h"
#include "platform/windows/TypingKey.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"

namespace {

AccountPair loggedOn() {
  AccountPair pair;
  for (const CEAccount* account : theApp().GetEAccounts())
    (account->IsGlobal ? pair.global : pair.hk) = {account->AccountID, account->AccountType};
  return pair;
}

}  // namespace

CEAccountView::CEAccountView() : form_(*this, texts, Text::AccountSwitchTitle), accounts_(new AccountPairPanel(texts)) {
  captionIcon = look::Icon::Holdings;
  form_.keepRoomForNotice();
  form_.addWide(accounts_);
  confirm_ = form_.addAction(Text::ConfirmButton);
  connect(confirm_, &QPushButton::clicked, this, [this] { OnConfirm(); });
  connect(form_.addCancel(Text::CancelButton), &QPushButton::clicked, this, [this] { GetParentFrame()->postClose(); });
}

void CEAccountView::OnInitialUpdate() {
  AttachProcessor(false);
  accounts_->fill();
  GetParentFrame()->fixSize();
}

qintptr CEAccountView::onMessage(platform::Message& message) {
  // The switch is lost with the link: the next logon is for the accounts of before.
  if (message.id == WM_APP_API_DISCONNECTED) form_.setConnecting(false);
  return CProcessorView::onMessage(message);
}

// As in a dialog, Enter means the button that has the focus, or else Confirm.
bool CEAccountView::takeKey(const QKeyEvent& key) {
  if (!platform::isEnter(key)) return false;
  auto* focused = qobject_cast<QPushButton*>(focusWidget());
  (focused ? focused : confirm_)->click();
  return true;
}

void CEAccountView::OnConfirm() {
  const auto pair = accounts_->chosen();
  if (!pair || pair->isEmpty()) return;
  if (*pair == loggedOn()) return GetParentFrame()->postClose();
  if (!theApp().isConnected()) return form_.sayError(textOf(Text::NotConnected));
  if (!theApp().mainFrame().desktop().agreesToCloseAll()) return;
  form_.setConnecting(true);  // the switch closes the window
  theApp().SwitchEAccounts(pair->hk.id, pair->hk.type, pair->global.id, pair->global.type);
}
