// Reports a failure, a refusal by the server, or a warning.
//
//   CAlertDlg::Show(Text::LoginIdBadCharacter);
//   CAlertDlg::ShowReply(reply.element);   // an ERROR or ERRORS
#pragma once

#include "core/XmlNode.h"
#include "platform/Clock.h"
#include "shell/dialogs/MessageDialog.h"

class CAlertDlg : public MessageDialog {
 public:
  CAlertDlg();

  static void Show(int textId);
  static void ShowReply(const XmlNode& element);
  // Does nothing while an alert with this sentence is open: several messages of the server may lead to the same one.
  static void ShowOnce(int headingId, const QString& sentence);

  // Shows why the server has refused a request, in the user's language where possible.
  void SetReply(const XmlNode& element);
  void SetTitleAndMessageKey(int headingId, const QString& key);

  XmlNode m_pReplyXml;
  int m_nAutoCloseSeconds = 0;  // counts down on the button, then confirms by itself
  bool m_bShowCancel = false;
  bool m_bWarningIcon = true;  // false: a tick

 protected:
  void prepare() override;
  QString message() const override;

 private:
  void countDown(QPushButton& confirm);

  platform::Timer countdown_;
  int ticks_ = 0;
};
