// What the forms for deposits, withdrawals and transfers share: an amount, fields with their labels at the left, notes
// at the right, the button that sends and the one that clears, the keys, and the wait for the server's answer.
//
// A page reads its whole form once, before its first question, and sends that: whatever happens to the fields under an
// open dialog changes nothing about it.
#pragma once

#include "account/cash/CashRequests.h"
#include "model/ModelHost.h"
#include "model/Zone.h"
#include "model/records/ReferenceRecords.h"
#include "model/schema/EntitySchema.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/requests/WatchedRequests.h"
#include "shell/views/TabFrame.h"

class AmountDisplay;
class CFloatEdit;
class DateEdit;
class QComboBox;
class QGridLayout;
class QLabel;
class QLineEdit;
class QVBoxLayout;

class VoucherPage : public TabPage, public platform::KeyTaker {
 public:
  void OnInitialUpdate() override;
  bool takeKey(const QKeyEvent& key) override;

 protected:
  VoucherPage(Zone zone, int submitCaption);

  // Fills the lists and figures anew, in the user's language and from newly loaded data. What is chosen stays chosen;
  // in an empty list, the usual entry is chosen.
  virtual void refresh();
  // Checks, asks and sends.
  virtual void submit() = 0;
  // True when the button that sends is enabled. Call showState() when that changes.
  virtual bool maySubmit() const;
  void showState();
  void OnLanguageChanged() override;
  void OnTabPageActive(bool shown) override;
  void OnModelChanged(const ModelChanges& changes) override;

  // Building the form, from top to bottom
  void addRow(int label, QWidget* field) { addRow(texts.caption(newLabel(), label), field); }
  void addRow(QWidget* label, QWidget* field);
  // Screen readers tell this balance with the amount: the Tab key leads past it.
  void tellWithAmount(int label, const AmountDisplay& balance);
  void addWideRow(int label, QWidget* field);  // below the notes; 0: no label
  void addLedger();                            // the balance in the chosen currency
  void addCurrency(bool CZoneCurrency::*isAllowed);
  void addDate(int label, int firstDay, int lastDay);  // counted from Hong Kong's trading day
  void addComment();
  QLabel* addNote(int heading);   // at the right; 0: no heading
  QLabel* addLongNote(int text);  // below those, as wide as the window leaves room
  void addButtons();
  static QLabel* newLabel();
  // Runs the handler when the user chooses an entry, not when the program does.
  void whenChosen(QComboBox* list, std::function<void()> handler);

  QString cutOffNote(int text, QString CZone::*time) const;

  // When nothing is sent, the user is told why, or has chosen so.
  void sendMoney(const QString& request);
  bool isOpen() const;  // false when the window was closed during a dialog
  // Called when the last request may have been carried out, before the user is told so.
  virtual void moneyInDoubt() {}

  // Each leaves the keyboard in the amount, or moves it to the field that is named.
  void refuse(int title, int text, QWidget* field = nullptr) { refuse(title, textOf(text), field); }
  void refuseDate(int title, int dateName);
  // Reports that the request was carried out. What was typed since that request stays.
  void succeed(const CApiReplyData& reply, look::Icon icon = look::Icon::Success);
  // True when no field was changed since the request. Ask before any dialog: after one, it is always true.
  bool isUnchanged() const;
  // True while the keyboard is in the form, and no field was changed since the request.
  bool isAnswerAwaited() const;

  const Zone zone_;
  const CAccountType* const account_;  // null: the user has none in this zone, and nothing is sent
  WatchedRequests money_{*this, RequestSubject::Cash};
  CFloatEdit* const amount_;
  QComboBox* currency_ = nullptr;
  DateEdit* date_ = nullptr;
  QLineEdit* comment_ = nullptr;
  QPushButton* const clear_;
  bool enterPressesButtons_ = true;  // false: Enter on a button moves on, as in a field

 private:
  bool eventFilter(QObject* watched, QEvent* event) override;
  void OnBnClickedClear();
  void beginNext();
  void showLedger();
  void onSubmitClicked();
  void refuse(int title, const QString& sentence, QWidget* field);
  bool canSend() const;
  void place(QWidget* label, QWidget* field, int columns);

  QPushButton* const submit_;
  QGridLayout* const grid_;
  QVBoxLayout* const notes_;
  int rows_ = 0;
  AmountDisplay* ledger_ = nullptr;
  bool CZoneCurrency::*isAllowed_ = nullptr;
  int firstDay_ = 0, lastDay_ = 0;
  std::vector<std::pair<int, const AmountDisplay*>> toldWithAmount_;  // by the ids of their labels
  bool isCarriedOut_ = false;  // an answer since the last press of the button says that this payment is made
};
