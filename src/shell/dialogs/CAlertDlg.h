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
  // To a window's own question: aside when the user types elsewhere by now.
  static void ShowReply(const QWidget& asker, const XmlNode& element);
  // Several messages of the server may lead to the same sentence: not again while the user is reading it.
  static void ShowOnce(int headingId, const QString& sentence);

  // What the server has refused, in the user's words where they are known. Above it stands what was asked for, when the
  // user may be at something else by now.
  void SetReply(const XmlNode& element, const QString& request = {});
  void SetTitleAndMessageKey(int headingId, const QString& key);

  XmlNode m_pReplyXml;
  int m_nAutoCloseSeconds = 0;  // counts down on the button, then confirms by itself
  bool m_bShowCancel = false;
  bool m_bWarningIcon = true;  // else a tick

 protected:
  void prepare() override;
  QString message() const override;

 private:
  void countDown(QPushButton& confirm);

  QString request_;
  platform::Timer countdown_;
  int ticks_ = 0;
};
