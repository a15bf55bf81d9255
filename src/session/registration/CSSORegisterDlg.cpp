#include "session/registration/CSSORegisterDlg.h"

#include <QComboBox>
#include <QThreadPool>

#include "core/AppMessages.h"
#include "core/Computer.h"
#include "core/SsoStore.h"
#include "look/Look.h"
#include "resources/Text.h"
#include "session/form/Alerts.h"
#include "session/identity/LogonIdRule.h"
#include "session/logon/LogonBanner.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr int kBannerHeight = 84;
constexpr int kCountryCodeWidth = 64;
constexpr int kKeyPairFailed = -1;  // the only error code
constexpr int kKeyReady = 1;        // posted by the dialog to itself

// What the server wants next of a user whose computer is registered.
struct Outcome {
  const char* result;
  const char* pinState;
  bool reminds;
  bool pinIsDue;  // the PIN must be changed before anything else
};
constexpr Outcome kOutcomes[] = {
    {"1", "1", false, false}, {"2", "3", false, true}, {"3", "4", true, false}, {"4", "2", false, true}};

}  // namespace

CSSORegisterDlg::CSSORegisterDlg(CLogonInfo& logon)
    : SessionDialog(Text::RegisterTitle, new LogonBanner(kBannerHeight)),
      logon_(logon),
      logonId_(new FormEdit(FormEdit::Capitals, 15)),
      identity_(new FormEdit(FormEdit::Digits, 3)),
      pin_(new FormEdit(FormEdit::Secret)),
      countryCode_(new QComboBox),
      mobileNo_(new FormEdit(FormEdit::Digits)),
      smsCode_(new FormEdit(FormEdit::Digits)),
      question_(*this, form_) {
  countryCode_->setEditable(true);
  countryCode_->setInsertPolicy(QComboBox::NoInsert);
  countryCode_->setCompleter(nullptr);
  countryCode_->setFixedWidth(kCountryCodeWidth);
  countryCode_->addItems({QStringLiteral("852"), QStringLiteral("86")});
  form_.addRow(Text::LoginId, logonId_);
  form_.addRow(Text::FirstIdDigits, identity_);
  form_.addRow(Text::LoginPin, pin_);
  form_.addRow(Text::RegionAndMobileNo, {countryCode_, mobileNo_});

  smsHint_ = form_.addText(Text::EnterSmsCode);
  smsCode_->setMinimumHeight(look::kDialogField);
  form_.addWide(smsCode_);
  smsCode_->setSubmits(true);
  connect(smsCode_, &QLineEdit::returnPressed, this, [this] { OnSmsCodeOk(); });

  register_ = form_.addAction(Text::RegisterButton);
  clear_ = form_.addAction(Text::ClearButton);
  smsOk_ = form_.addAction(Text::OkButton);
  connect(register_, &QPushButton::clicked, this, [this] { OnRegister(); });
  connect(clear_, &QPushButton::clicked, this, [this] { OnClear(); });
  connect(smsOk_, &QPushButton::clicked, this, [this] { OnSmsCodeOk(); });
  connect(form_.addCancel(Text::CancelButton), &QPushButton::clicked, this, [this] { reject(); });
  form_.makeButtonsBig();
  showStep(Step::Form);
}

void CSSORegisterDlg::showStep(Step step) {
  step_ = step;
  const bool isSmsStep = step == Step::SmsCode;
  for (QWidget* field : QList<QWidget*>{logonId_, identity_, pin_, mobileNo_->parentWidget()})
    form_.setRowShown(field, !isSmsStep);
  form_.setRowShown(smsHint_, isSmsStep);
  form_.setRowShown(smsCode_, isSmsStep);
  register_->setVisible(!isSmsStep);
  clear_->setVisible(!isSmsStep);
  smsOk_->setVisible(isSmsStep);
  (isSmsStep ? smsOk_ : register_)->setDefault(true);
  (isSmsStep ? smsCode_ : logonId_)->setFocus();
}

void CSSORegisterDlg::OnClear() {
  for (FormEdit* edit : {logonId_, identity_, pin_, mobileNo_}) edit->clear();
  countryCode_->setCurrentIndex(0);
  logonId_->setFocus();
}

void CSSORegisterDlg::OnRegister() {
  for (QLineEdit* field : QList<QLineEdit*>{logonId_, identity_, pin_, countryCode_->lineEdit(), mobileNo_})
    if (field->text().trimmed().isEmpty()) return field->setFocus();
  const QString logonId = logonId_->text().trimmed();
  if (!isLogonIdAllowed(logonId)) {
    showAlert(Text::RegisterTitle, Text::LoginIdBadCharacter);
    return logonId_->refuse();
  }
  entries_ = {logonId, identity_->text().trimmed(), CLogonInfo::DigestOfPin(pin_->text()),
              countryCode_->currentText().trimmed(), mobileNo_->text()};
  logon_.LogonID = logon_.LastLogonID = logonId;
  logon_.SetPin(pin_->text());
  setConnecting(true);
  platform::post(theApp().targetId(), WM_APP_START_API);
}

void CSSORegisterDlg::setConnecting(bool connecting) {
  question_.forget();
  form_.setConnecting(connecting);
}

void CSSORegisterDlg::onLogonAccepted() { question_.ask(BuildSsoRequestRegistration(entries_.logonId)); }

void CSSORegisterDlg::OnLogonFailed(const LogonRefusal& refusal) {
  fail(refusal.kind == LogonRefusal::Explained ? refusal.sentence : textOf(Text::RegistrationFailure));
}

void CSSORegisterDlg::onLinkRefused(LinkFailure why) { fail(textOf(linkFailureText(why))); }

bool CSSORegisterDlg::OnConnectionLost() {
  if (step_ != Step::SmsCode) return false;
  fail({});
  showAlert(Text::RegisterTitle, Text::RegistrationLinkBroken);
  return true;
}

void CSSORegisterDlg::fail(const QString& sentence) {
  question_.forget();
  theApp().StopApiThread();
  if (step_ == Step::SmsCode) showStep(Step::Form);
  form_.sayError(sentence);
}

void CSSORegisterDlg::OnSmsCodeOk() {
  if (smsCode_->text().isEmpty()) return smsCode_->setFocus();
  logon_.DeviceID = GetDeviceId();
  form_.sayError({});
  form_.setWaiting(true);
  // Finding a pair of keys takes up to a second.
  QThreadPool::globalInstance()->start([self = targetId()] {
    platform::post(self, kKeyReady, 0, 0, std::make_unique<RsaKeyPair>(GenerateRsaKeyPair()));
  });
}

qintptr CSSORegisterDlg::onMessage(platform::Message& message) {
  if (message.id != kKeyReady) return SessionDialog::onMessage(message);
  if (step_ == Step::SmsCode) onKeyReady(*message.payload.get<RsaKeyPair>());
  return 0;
}

void CSSORegisterDlg::onKeyReady(const RsaKeyPair& key) {
  form_.setWaiting(false);
  if (!key) {
    QString sentence = textOf(Text::NoSecurityKey);
    return showAlert(Text::RegisterTitle, sentence.replace(QLatin1String("%d"), QString::number(kKeyPairFailed)));
  }
  privateKey_ = key.privateKey;
  question_.ask(BuildSsoRegistrationVerify(entries_.logonId, smsCode_->text().trimmed(), logon_.DeviceID,
                                           QString::fromLatin1(key.publicKey)));
}

void CSSORegisterDlg::OnApiReply(const CApiReplyData& reply) {
  if (!question_.isAnsweredBy(reply)) return;
  const XmlNode& answer = reply.element;
  if (!answer.is("ANSWER")) {
    fail({});
    showServerError(Text::RegisterTitle, answer, Text::RegistrationFailure);
  } else if (reply.API == u"SSO_REQUEST_REGISTRATION") {
    const QString request = BuildSsoRegistration(entries_, answer.attr("OneTimeKey"));
    if (request.isEmpty()) return fail(textOf(Text::RegistrationFailure));
    question_.ask(request);
  } else if (reply.API == u"SSO_REGISTRATION") {
    onRegistrationAnswer(answer);
  } else if (reply.API == u"SSO_REGISTRATION_VERIFY") {
    onVerificationAnswer(answer);
  }
}

void CSSORegisterDlg::onRegistrationAnswer(const XmlNode& answer) {
  if (answer.attr("Result") != u"1") return fail(textOf(Text::RegistrationFailure));
  smsCode_->clear();
  showStep(Step::SmsCode);
}

void CSSORegisterDlg::onVerificationAnswer(const XmlNode& answer) {
  const auto outcome = std::find_if(std::begin(kOutcomes), std::end(kOutcomes), [&](const Outcome& known) {
    return answer.attr("Result") == QLatin1String(known.result);
  });
  if (outcome == std::end(kOutcomes)) {
    form_.sayError(textOf(Text::InvalidVerificationCode));
    return smsCode_->refuse();
  }
  step_ = Step::Registered;
  setConnecting(true);
  logon_.LogonType = QStringLiteral("SL");  // for the logon after a lost link
  logon_.LogonID = answer.attr("LogonID");
  logon_.ClientCode = answer.attr("ClientCode");
  logon_.RegistrationID = answer.attr("RegistrationID");
  logon_.PKey = QString::fromLatin1(privateKey_);
  logon_.PinState = QLatin1String(outcome->pinState);
  logon_.PinReminder = outcome->reminds;
  logon_.OneTimeKey = outcome->pinIsDue ? answer.attr("OneTimeKey") : QString();
  theApp().SetLastPinVerification(answer.attr("PINLastVerifyDateTime"));
  const bool isSaved =
      SsoStore().save({logon_.ClientCode, logon_.LogonID, logon_.RegistrationID, logon_.DeviceID, logon_.PKey});
  logon_.SavePreferences();
  if (!isSaved) {
    showAlert(Text::RegisterTitle, Text::RegistrationNotSaved);
    if (!isVisible()) return;  // closed: the link was lost, and the next logon goes on
  }
  if (outcome->pinIsDue)
    theApp().RequestPasswordPolicy();
  else
    theApp().RequestEAccounts();
}
