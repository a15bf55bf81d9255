// The body of every box in which the program says something: a picture, a text, and buttons at the lower right.
#pragma once

#include <QLabel>
#include <QPushButton>

#include <functional>
#include <optional>

#include "look/Look.h"
#include "shell/views/ProgramDialog.h"

class QHBoxLayout;
class QVBoxLayout;
class WrappedText;

class MessageDialog : public ProgramDialog {
  Q_OBJECT

 public:
  // The message: a text of the program, one or several of the error table, or any other. Never read as mark-up.
  void SetText(int textId);
  void SetMessageKey(const QString& key);
  void SetMessageKeys(const QStringList& keys);
  void SetPlainText(const QString& text);
  QString GetPlainText() const;
  void SetTitle(int textId) { m_nTitleId = textId; }

  // What these functions have set. The mode says which of the members below counts.
  enum class TextMode { None, TextId, TextKey, TextKeys, Reply, Literal };
  TextMode m_nTextMode = TextMode::None;
  int m_nTextId = 0;
  QString m_strTextKey;
  std::optional<QStringList> m_pTextKeys;
  QString m_strText;
  int m_nTitleId = 0;    // 0: "Message"
  int m_nHeadingId = 0;  // text above the message
  QString topic;         // of a note: see CInformationDlg::TellAside

  // The message with this text that is open, or will be as soon as the screen is unlocked. Null when there is none.
  static MessageDialog* saying(const QString& text);
  // Replaces the text of an open message, which is no longer true.
  void correct(const QString& text);
  // Screen readers tell this part of the text alone: the user has heard the rest.
  void speakOnly(const QString& part);

  // Runs the dialog. True when the user has confirmed, or when it has closed itself.
  bool DoModal();
  int exec() override;

 protected:
  // The text is wrapped to this width, unless the dialog is given a size.
  explicit MessageDialog(int textWidth);

  // Called before the dialog is shown, when the caller has set its members.
  virtual void prepare() = 0;
  virtual QString message() const;

  void setSize(const QSize& size);  // without it, the dialog is as large as its text
  void setPicture(look::Icon icon);
  // At the lower right, from left to right. The first one answers to Enter, unless another is named.
  QPushButton* addButton(int textId, std::function<void()> clicked);
  void answerEnterWith(QPushButton* button);
  void addBesideButtons(QWidget* widget);

  bool isAside_ = false;  // a note beside the work: exec() returns at once

 private:
  const int zoom_;  // the same as that of the window in use
  QLabel* picture_;
  QLabel* heading_;
  WrappedText* text_;
  QVBoxLayout* words_;
  QHBoxLayout* buttons_;
  QPushButton* action_ = nullptr;  // the first button
};
