#include "session/accounts/CEAccountDlg.h"

#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

CEAccountDlg::CEAccountDlg() : SessionDialog(Text::AccountSelectionTitle), accounts_(new AccountPairPanel(texts)) {
  form_.keepRoomForNotice();
  form_.addWide(accounts_);
  connect(form_.addAction(Text::ConfirmButton), &QPushButton::clicked, this, [this] { OnConfirm(); });
  connect(form_.addCancel(Text::CancelButton), &QPushButton::clicked, this, [this] { reject(); });
  accounts_->fill();
}

void CEAccountDlg::OnConfirm() {
  const auto pair = accounts_->chosen();
  if (!pair || pair->isEmpty()) return;
  form_.setConnecting(true);
  theApp().LogonEAccounts(pair->hk.id, pair->hk.type, pair->global.id, pair->global.type);
}
