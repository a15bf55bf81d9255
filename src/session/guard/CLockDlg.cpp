#include "session/guard/CLockDlg.h"

#include "core/CLogonInfo.h"
#include "model/ModelHost.h"
#include "resources/Text.h"

namespace {

constexpr int kMostFailures = 10;

}  // namespace

CLockDlg::CLockDlg(const CLogonInfo& logon)
    : SessionDialog(Text::ProductName), logon_(logon), pin_(new FormEdit(FormEdit::Secret)) {
  keepOpen();
  texts.add([this] { setWindowTitle(textOf(Text::ProductName) + u' ' + textOf(Text::LockApplicationTitle)); });
  form_.addWide(texts.caption(new QLabel, Text::UnlockPrompt));
  form_.addRow(Text::UnlockPassword, pin_);
  pin_->setSubmits(true);
  // A second Enter does not send the same wrong PIN again, which would use up another attempt.
  connect(pin_, &QLineEdit::returnPressed, this, [this] { isPinWrong_ ? refusePin() : OnUnlock(); });
  connect(pin_, &QLineEdit::textChanged, this, [this] {
    isPinWrong_ = false;
    form_.sayError({});
  });
  connect(form_.addAction(Text::Unlock), &QPushButton::clicked, this, [this] { OnUnlock(); });
  form_.keepRoomForNotice();
  pin_->setFocus();
}

void CLockDlg::refusePin() {
  isPinWrong_ = true;
  pin_->refuse();
  form_.sayError({});  // or a screen reader would not read it out again
  form_.sayError(textOf(Text::WrongPin));
}

void CLockDlg::OnUnlock() {
  if (logon_.IsPin(pin_->text().trimmed())) return accept();
  if (++failures_ < kMostFailures) return refusePin();
  form_.setWaiting(true);
  ModelHost::current().ForceLogoff(Text::TooManyUnlockFailures);
  accept();
}
