#include "session/logon/CSSOLogonDlg.h"

#include <QCheckBox>

#include "controls/button/TextLink.h"
#include "core/AppMessages.h"
#include "core/Computer.h"
#include "model/ModelHost.h"
#include "resources/Text.h"
#include "session/form/Alerts.h"
#include "shell/dialogs/MessageText.h"

CSSOLogonDlg::CSSOLogonDlg(CLogonInfo& logon)
    : LogonDialogBase(logon), users_(new QComboBox), keepLogonId_(new QCheckBox), removeUser_(new TextLink) {
  auto* registration = texts.caption(new QPushButton, Text::RegisterButton);
  registration->setFixedWidth(kAsideWidth);
  registration->setEnabled(canLogOn());
  removeUser_->setFixedWidth(kAsideWidth);
  form_.addRow(Text::LoginId, {users_, registration});
  form_.addRow(0, {texts.caption(keepLogonId_, Text::Remember), texts.caption(removeUser_, Text::RemoveRegister)});
  connect(registration, &QPushButton::clicked, this, [this] { OnRegister(); });
  connect(removeUser_, &TextLink::clicked, this, [this] { OnRemoveRegistration(); });
  connect(users_, &QComboBox::currentIndexChanged, pin_, &QLineEdit::clear);  // it was typed for another user
  keepLogonId_->setChecked(logon_.KeepLogonID);
  finish(Text::LogInButton);
  // Tab leads from the list of users to the PIN, not to the button that registers.
  setTabOrder(users_, pin_);
  setTabOrder(pin_, logonButton_);

  LoadRegisteredUsers();
  const bool isUserKnown = !logon_.LastLogonID.isEmpty() || users_->count() == 1;
  if (users_->count() == 0)
    registration->setFocus();
  else if (isUserKnown)
    pin_->setFocus();
  else
    users_->setFocus();
}

void CSSOLogonDlg::LoadRegisteredUsers() {
  users_->clear();
  for (const QString& key : store_.users()) users_->addItem(store_.read(key).logonId, key);
  users_->setCurrentIndex(std::max(0, users_->findText(logon_.LastLogonID, Qt::MatchFixedString)));
  for (QWidget* needsUser : QList<QWidget*>{users_, pin_, logonButton_, removeUser_})
    needsUser->setEnabled(users_->count() > 0 && canLogOn());
}

void CSSOLogonDlg::Submit() {
  if (form_.isResting()) return;
  if (pin_->text().trimmed().isEmpty()) return pin_->refuse();
  const SsoUser user = store_.read(userKey());
  logon_.ClientCode = user.clientCode;
  logon_.RegistrationID = user.registrationId;
  logon_.DeviceID = user.deviceId.isEmpty() ? GetMacAddress() : user.deviceId;
  logon_.PKey = user.privateKey;
  logon_.LogonID = user.logonId;
  logon_.LastLogonID = users_->currentText();
  logon_.KeepLogonID = keepLogonId_->isChecked();
  logOn("SL");
}

void CSSOLogonDlg::OnRegister() {
  logon_.SetPinDigest({});
  logon_.KeepLogonID = false;
  begin("SR", WM_APP_SSO_REGISTER);
}

void CSSOLogonDlg::OnRemoveRegistration() {
  const QString question = fillIn(textOf(Text::ConfirmRemoveRegistration), {users_->currentText()});
  if (!askUser(Text::RemoveRegister, question)) return;
  store_.remove(userKey());
  LoadRegisteredUsers();
}
