#include "session/guard/CLockDlg.h"

#include "core/CLogonInfo.h"
#include "session/form/Alerts.h"
#include "shell/app/CHalvexClientApp.h"

namespace {
constexpr int kProductName = 1000;

constexpr int kLockApplication = 400159;
constexpr int kWrongPin = 103561;
constexpr int kTooManyFailures = 200107;
constexpr int kMostFailures = 10;

}  // namespace

CLockDlg::CLockDlg(const CLogonInfo& logon)
    : SessionDialog(kProductName), logon_(logon), pin_(new FormEdit(FormEdit::Secret)) {
  keepOpen();
  setWindowTitle(theApp().GetText(kProductName) + u' ' + theApp().GetText(kLockApplication));
  form_.addWide(texts.caption(new QLabel, 103543));
  form_.addRow(103544, pin_);
  pin_->setSubmits(true);
  connect(pin_, &QLineEdit::returnPressed, this, [this] { OnUnlock(); });
  connect(pin_, &QLineEdit::textChanged, this, [this] { form_.sayError({}); });
  connect(form_.addAction(103545), &QPushButton::clicked, this, [this] { OnUnlock(); });
  form_.keepRoomForNotice();
  pin_->setFocus();
}

void CLockDlg::OnUnlock() {
  if (logon_.IsPin(pin_->text().trimmed())) return accept();
  if (++failures_ < kMostFailures) {
    form_.sayError(theApp().GetText(kWrongPin));
    return pin_->refuse();
  }
  form_.setResting(true);
  showAlert(0, kTooManyFailures);
  theApp().m_bForcedOff = true;
  theApp().Close();
  accept();
}
