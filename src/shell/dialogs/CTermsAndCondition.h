// A long text that the user has to accept, by one or three ticks, before the dialog goes on.
//
//   CTermsAndCondition terms;
//   terms.SetService(*service);
//   if (terms.DoModal()) apply();
#pragma once

#include <vector>

#include "shell/views/ProgramDialog.h"

class CServices;
class QCheckBox;
class QHBoxLayout;
class QPushButton;

class CTermsAndCondition : public ProgramDialog {
 public:
  // The terms of a service, under its name.
  void SetService(const CServices& service);
  // True when the user has accepted, or wants to learn more.
  bool DoModal();

  QString m_strTitle;  // empty: "Terms and Conditions"
  QString m_strText;   // plain text, and so is the headline above it
  QString m_strHeadline;
  bool m_bHeadlineBold = false, m_bHeadlineUnderline = false, m_bHeadlineItalic = false;

  // Captions of the boxes. If the first is empty, the box has a standard one. With three boxes, all must be ticked.
  QString m_strAgreeText, m_strAgreeText2, m_strAgreeText3;
  bool m_bThreeBoxes = false;
  void SetCheckBoxTexts(const QString& first, const QString& second, const QString& third);

  // Other forms of the dialog. The first of these members that is set counts.
  bool m_bInfoOnly = false;       // nothing to accept: "Confirm" closes it, and the answer is false
  bool m_bLearnMore = false;      // "Agree" without a tick, or "Learn More"
  bool m_bNextButton = false;     // "Next" and "Cancel"
  bool m_bConfirmButton = false;  // "Confirm" and "Cancel"

  int m_nWidth = 0, m_nHeight = 0;

  bool m_bLearnMorePressed = false;  // how it was accepted

 private:
  void build();
  QWidget* makeText();
  QPushButton* addButton(QHBoxLayout& buttons, int textId, int result);

  std::vector<QCheckBox*> boxes_;
};
