// The last look at a withdrawal or a transfer before it is sent. Accepted means: send it.
#pragma once

#include "account/cash/CashRequests.h"
#include "controls/grid/LabelValueGrid.h"
#include "model/Zone.h"
#include "shell/views/CApiDialogView.h"

class QLabel;
class QPushButton;
class QVBoxLayout;

class CashConfirmation : public CApiDialogView {
 protected:
  CashConfirmation(Zone zone, int title);

  // From top to bottom; the buttons stay below.
  void addHeading(int text);
  void addFacts(std::vector<LabelValueRow> rows);
  QLabel* addNote(int text);

 private:
  // Adds the words to what a screen reader says with the "Confirm" button: the keyboard reaches none of the texts.
  void readOut(const QString& words);

  const Zone zone_;
  QVBoxLayout* body_;
  QPushButton* confirm_;
};

class CCashWithdrawConfirm : public CashConfirmation {
 public:
  explicit CCashWithdrawConfirm(Zone zone);
  // Call once, before the dialog is shown.
  void SetWithdrawal(const CAccountType& account, const QString& currency, double amount, QDate date, bool takesAll);
};

class CCashTransferConfirm : public CashConfirmation {
 public:
  explicit CCashTransferConfirm(Zone zone);
  // Call once, before the dialog is shown.
  void SetTransfer(const CashTransfer& transfer);
};
