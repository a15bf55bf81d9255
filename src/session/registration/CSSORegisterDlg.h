// Registers this computer for a user, who proves who they are by PIN, personal data and a code sent by SMS. That is a
// logon as well: the session goes on from here.
//
// First comes the form, then the code. Whatever fails, but for a wrong code, leads back to the form.
#pragma once

#include "core/CLogonInfo.h"
#include "core/Crypto.h"
#include "session/form/FormEdit.h"
#include "session/form/SessionDialog.h"
#include "session/logon/LogonEntrance.h"
#include "session/registration/RegistrationRequests.h"
#include "shell/views/ServerQuestion.h"

class QComboBox;

class CSSORegisterDlg : public SessionDialog, public LogonEntrance {
 public:
  explicit CSSORegisterDlg(CLogonInfo& logon);

  // The application has connected and logged on for the registration, or could not.
  void onLogonAccepted();
  void OnLogonFailed(const LogonRefusal& refusal) override;
  void onLinkRefused(LinkFailure why) override;
  void setConnecting(bool connecting) override;
  // True when the dialog was waiting for the SMS code: it has then told the user that the registration failed.
  bool OnConnectionLost();
  // True when the registration is complete. The dialog stays open while the application goes on with the logon.
  bool isRegistered() const { return step_ == Step::Registered; }

  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  qintptr onMessage(platform::Message& message) override;

 private:
  enum class Step { Form, SmsCode, Registered };

  void OnRegister();
  void OnClear();
  void OnSmsCodeOk();
  void onKeyReady(const RsaKeyPair& key);
  void onRegistrationAnswer(const XmlNode& answer);
  void onVerificationAnswer(const XmlNode& answer);
  void showStep(Step step);
  void fail(const QString& sentence);

  CLogonInfo& logon_;
  FormEdit* const logonId_;
  FormEdit* const identity_;
  FormEdit* const pin_;
  QComboBox* const countryCode_;
  FormEdit* const mobileNo_;
  FormEdit* const smsCode_;
  QLabel* smsHint_ = nullptr;
  QPushButton* register_ = nullptr;
  QPushButton* clear_ = nullptr;
  QPushButton* smsOk_ = nullptr;
  ServerQuestion question_;
  RegistrationEntries entries_;  // as they were when the user pressed Register
  QByteArray privateKey_;
  Step step_ = Step::Form;
};
