// Asks before something risky or optional. What only reports is a CInformationDlg.
//
//   if (CMessageDlg::Ask(Text::ProductName, Text::ConfirmLoadLayout)) load();
#pragma once

#include "platform/Clock.h"
#include "resources/Text.h"
#include "shell/dialogs/MessageDialog.h"
#include "shell/dialogs/Outcomes.h"

class CMessageDlg : public MessageDialog {
 public:
  CMessageDlg();

  // True when the user confirms.
  static bool Ask(int titleId, int textId, const std::optional<Outcomes>& outcomes = {});

  // Asks in a note beside the work: the user can go on typing and clicking. `answered` is called once they have
  // answered. Call this for a question that comes by itself, made with `new`: the main window owns it until then.
  void askAside(std::function<void(bool agreed)> answered);

  void SetTitleAndText(int titleId, const QString& text);
  void SetTitleTextAndRemind(int titleId, const QString& text, bool showNeverRemind);

  enum OkCaption {
    Confirm = Text::ConfirmButton,
    Update = Text::UpdateButton,
    LearnMore = Text::LearnMoreButton,
    Resend = Text::Resend
  };
  enum CancelCaption { Cancel = Text::CancelButton, Later = Text::RemindLaterButton, Shutdown = Text::ShutdownButton };
  OkCaption m_nOkCaption = Confirm;
  CancelCaption m_nCancelCaption = Cancel;
  std::optional<Outcomes> m_outcomes;  // for a question about cancelling
  bool m_bShowApplyNow = false;        // a third button, before the others, which confirms as well
  bool m_bShowNeverRemind = false;
  bool m_bWarningIcon = false;   // false: a question mark
  bool m_bEnterConfirms = true;  // false: Enter cancels
  int m_nAutoCloseSeconds = 0;   // confirms by itself after this time
  int m_nWidth = 0, m_nHeight = 0;

  // How it was confirmed
  bool m_bApplyNowPressed = false;
  bool m_bNeverRemind = false;

  // Escape and the close box mean "no", but never "end the program": that takes its own button.
  void reject() override;

 protected:
  void prepare() override;

 private:
  platform::Timer autoClose_;
};
