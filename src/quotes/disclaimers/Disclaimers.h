// The legal texts that go with the quote services, in the user's language: one text to read, and one button.
#pragma once

#include "shell/views/ProgramDialog.h"

class QTextEdit;
struct Picture;

class DisclaimerDialog : public ProgramDialog {
 protected:
  DisclaimerDialog(int titleId, QSize size, const Picture* vendor = nullptr);

  // Add a heading or a paragraph after an empty line or, with `close`, right below the text before.
  void addHeading(int textId);
  void addParagraph(int textId, bool close = false);
  void setPlainText(const QString& text);

 private:
  void add(int textId, QFont::Weight weight, bool close);

  QTextEdit* const text_;
};

// Basic market prices
class CBMPDisclamer : public DisclaimerDialog {
 public:
  CBMPDisclamer();
};

// Quotes of Shanghai and Shenzhen
class CSSEQuoteDisclamer : public DisclaimerDialog {
 public:
  CSSEQuoteDisclamer();
};

// The vendor of the index lists and the top ten
class CInfocastDlg : public DisclaimerDialog {
 public:
  CInfocastDlg();
};

class CMegahubDlg : public DisclaimerDialog {
 public:
  CMegahubDlg();
};

// The disclaimer of a grey-market broker, as the server has sent it.
class CCorvanMartDisclaimerDlg : public DisclaimerDialog {
 public:
  CCorvanMartDisclaimerDlg();
  // "|" begins a new line.
  void SetText(QString text) { setPlainText(text.replace(u'|', u'\n')); }
};
