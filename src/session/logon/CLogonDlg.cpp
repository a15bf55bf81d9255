#include "session/logon/CLogonDlg.h"

#include <QCheckBox>

#include "resources/Text.h"

CLogonDlg::CLogonDlg(CLogonInfo& logon)
    : LogonDialogBase(logon), logonId_(new FormEdit(FormEdit::Capitals)), keepLogonId_(new QCheckBox) {
  keepLogonId_->setChecked(logon_.KeepLogonID);
  if (logon_.KeepLogonID) logonId_->setText(logon_.LastLogonID);
  form_.addRow(Text::LoginId, logonId_);
  form_.addRow(0, texts.caption(keepLogonId_, Text::Remember));
  connect(logonId_, &QLineEdit::textChanged, this, [this] { sayWrongPin(false); });
  finish(Text::ConfirmButton);
  (logon_.LastLogonID.isEmpty() ? logonId_ : pin_)->setFocus();
}

void CLogonDlg::Submit() {
  if (form_.isResting()) return;
  const QString logonId = logonId_->text().trimmed();
  if (logonId.isEmpty()) return logonId_->setFocus();
  if (pin_->text().trimmed().isEmpty()) return pin_->refuse();
  logon_.LogonID = logon_.LastLogonID = logonId;
  logon_.KeepLogonID = keepLogonId_->isChecked();
  logOn("NS");
}
