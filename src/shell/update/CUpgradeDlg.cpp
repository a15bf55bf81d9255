#include "shell/update/CUpgradeDlg.h"

#include <QStyle>

#include "core/Computer.h"
#include "resources/Text.h"
#include "shell/update/UpdateTexts.h"

CUpgradeDlg::CUpgradeDlg(const UpdateInfoRecord& version) : MessageDialog(380), isMandatory_(version.isMandatory) {
  setWindowTitle(updateTitle());
  SetPlainText(updateText(isMandatory_ ? Text::RequiredVersionDownloaded : Text::NewVersionDownloaded, version));
}

void CUpgradeDlg::prepare() {
  setPicture(look::Icon::Information);
  QPushButton* upgrade = addButton(Text::UpgradeButton, [this] { accept(); });
  // The program's own folder may be one that only an administrator can write to.
  if (!IsUserAdministrator()) upgrade->setIcon(style()->standardIcon(QStyle::SP_VistaShield));
  QPushButton* ignore = addButton(isMandatory_ ? Text::NotUpgradeButton : Text::IgnoreButton, [this] { reject(); });
  // The question comes in the middle of trading, where the user presses Enter to place an order.
  if (!isMandatory_) answerEnterWith(ignore);
}
