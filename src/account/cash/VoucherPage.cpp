#include "account/cash/VoucherPage.h"

#include <QCheckBox>
#include <QComboBox>
#include <QDateEdit>
#include <QGridLayout>

#include "account/cash/AmountDisplay.h"
#include "account/cash/CashReports.h"
#include "account/cash/CashRules.h"
#include "controls/combo/ListSearch.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/DateEdits.h"
#include "model/MarketTime.h"
#include "platform/UsersTurn.h"
#include "platform/windows/FieldChanges.h"
#include "platform/windows/KeyboardPlace.h"
#include "platform/windows/TypingKey.h"
#include "platform/windows/WordFields.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LogonChain.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/MessageText.h"

namespace {

enum VoucherFormColumn { kLabels, kFields, kGutter, kNotes, kSpare };
constexpr int kVoucherFieldWidth = 200, kVoucherNoteWidth = 250, kLongNoteWidth = 500, kLongestVoucherComment = 50;

// Asks whether to send a payment again whose outcome is in doubt. Enter says no, as it may be meant for the warning
// that has told of the doubt.
bool sendsAgain(const QString& doubt) {
  CMessageDlg question;
  question.SetTitleAndText(Text::CashVoucherTitle, doubt);
  question.m_nOkCaption = CMessageDlg::Resend;
  question.m_bEnterConfirms = false;
  question.m_bWarningIcon = true;
  return question.DoModal();
}

}  // namespace

VoucherPage::VoucherPage(Zone zone, int submitCaption)
    : zone_(zone),
      account_(zone.tradingAccount()),
      amount_(new CFloatEdit),
      clear_(texts.caption(dialogButton({}), Text::ClearButton)),
      submit_(texts.caption(dialogButton({}), submitCaption)),
      grid_(dialogGrid(*this)),
      notes_(new QVBoxLayout) {
  amount_->setDecimals(2);
  amount_->setMoney();
  amount_->setZone(zone);
  submit_->installEventFilter(this);
  connect(submit_, &QPushButton::clicked, this, &VoucherPage::onSubmitClicked);
  connect(clear_, &QPushButton::clicked, this, &VoucherPage::OnBnClickedClear);
  money_.onChange = [this] {
    showState();
    if (!money_.doubt().isEmpty()) moneyInDoubt();
  };

  grid_->setColumnMinimumWidth(kLabels, 100);
  grid_->setColumnMinimumWidth(kFields, kVoucherFieldWidth);
  grid_->setColumnMinimumWidth(kGutter, 8);
  grid_->setColumnMinimumWidth(kNotes, kVoucherNoteWidth);
  grid_->setColumnStretch(kSpare, 1);
}

void VoucherPage::OnInitialUpdate() {
  OnLanguageChanged();
  beginNext();
}

// Puts the form back as it is at first.
void VoucherPage::OnBnClickedClear() {
  for (QComboBox* list : findChildren<QComboBox*>()) list->clear();
  refresh();
  beginNext();
}

// Empties the amount, which may be a ticked "all", and the comment, and proposes a day anew. The rest stays as it is
// for the next payment.
void VoucherPage::beginNext() {
  amount_->SetValue(0);
  for (QCheckBox* all : findChildren<QCheckBox*>()) all->setChecked(false);
  if (comment_) comment_->clear();
  if (date_)
    date_->offerDays([this] {
      const QDate today = tradingDayOf(Zone::HongKong);  // where money is paid in and out in both zones
      return DayChoice{today, today.addDays(firstDay_), today.addDays(lastDay_)};
    });
  showState();
}

void VoucherPage::OnLanguageChanged() {
  TabPage::OnLanguageChanged();
  refresh();
  showState();
}

// Building the form

QLabel* VoucherPage::newLabel() {
  auto* label = new QLabel;
  label->setTextFormat(Qt::PlainText);
  return label;
}

void VoucherPage::place(QWidget* label, QWidget* field, int columns) {
  if (label) grid_->addWidget(label, rows_, kLabels);
  field->setFixedHeight(std::max(field->minimumHeight(), look::kDialogField));
  grid_->addWidget(field, rows_++, kFields, 1, columns);
  if (focusProxy() || !(field->focusPolicy() & Qt::TabFocus)) return;
  // The form begins here, also when the user comes back to change the amount.
  setFocusProxy(field);
  if (auto* list = qobject_cast<QComboBox*>(field)) ListSearch::of(*list).leadNumbersTo({amount_});
}

void VoucherPage::addRow(QWidget* label, QWidget* field) {
  field->setFixedWidth(kVoucherFieldWidth);
  place(label, field, 1);
}

void VoucherPage::tellWithAmount(int label, const AmountDisplay& balance) {
  toldWithAmount_.emplace_back(label, &balance);
  const auto tell = [this] {
    QStringList balances;
    for (const auto& [label, balance] : toldWithAmount_)
      if (!balance->text().isEmpty()) balances << textOf(label) + u' ' + balance->text();
    amount_->setAccessibleDescription(balances.join(u", "));
  };
  texts.add(tell);
  connect(&balance, &QLineEdit::textChanged, this, tell);
}

void VoucherPage::addWideRow(int label, QWidget* field) {
  place(label ? texts.caption(newLabel(), label) : nullptr, field, kSpare - kFields);
}

void VoucherPage::addLedger() {
  addRow(Text::CashLedgerShort, ledger_ = new AmountDisplay);
  tellWithAmount(Text::CashLedgerShort, *ledger_);
}

void VoucherPage::addCurrency(bool CZoneCurrency::*isAllowed) {
  isAllowed_ = isAllowed;
  addRow(Text::Currency, currency_ = new QComboBox);
  whenChosen(currency_, [this] { refresh(); });
}

void VoucherPage::addDate(int label, int firstDay, int lastDay) {
  firstDay_ = firstDay;
  lastDay_ = lastDay;
  addRow(label, date_ = new DateEdit);
}

void VoucherPage::addComment() {
  comment_ = new QLineEdit;
  comment_->setMaxLength(kLongestVoucherComment);
  platform::takeWords(*comment_);
  addWideRow(Text::Comment, comment_);
}

// The notes stand beside the rows that were added before the first note.
QLabel* VoucherPage::addNote(int heading) {
  if (!notes_->parent()) {
    notes_->addStretch(1);
    grid_->addLayout(notes_, 0, kNotes, rows_, 2);
  }
  QLabel* note = newLabel();
  note->setWordWrap(true);
  auto* group = new QWidget;
  group->setFixedWidth(kVoucherNoteWidth);
  auto* lines = new QVBoxLayout(group);
  lines->setContentsMargins(0, 4, 0, 4);
  if (heading) lines->addWidget(groupHeading(texts, heading));
  lines->addWidget(note);
  notes_->insertWidget(notes_->count() - 1, group);
  return note;
}

QLabel* VoucherPage::addLongNote(int text) {
  QLabel* note = texts.caption(newLabel(), text);
  note->setWordWrap(true);
  note->setMinimumWidth(kLongNoteWidth);  // narrower, it would be higher than the form
  note->setContentsMargins(0, 8, 0, 0);
  notes_->insertWidget(notes_->count() - 1, note);
  return note;
}

void VoucherPage::addButtons() {
  QHBoxLayout* buttons = dialogButtons({submit_, clear_});
  buttons->setContentsMargins(0, 6, 0, 6);
  grid_->addLayout(buttons, rows_++, kLabels, 1, kSpare);
  grid_->setRowStretch(rows_, 1);
}

void VoucherPage::whenChosen(QComboBox* list, std::function<void()> handler) {
  connect(list, &QComboBox::activated, this, std::move(handler));
}

// What the pages show

void VoucherPage::refresh() {
  if (currency_) {
    const bool isFirst = currency_->count() == 0;
    platform::refill(*currency_, [this] { currency_->addItems(zoneCurrencies(theModel().system, zone_, isAllowed_)); });
    const CSystemAccountType* type = account_ ? theModel().system.GetSystemAccountType(account_->AccountType) : nullptr;
    if (isFirst && type) currency_->setCurrentText(type->BaseCurrency);
  }
  showLedger();
}

void VoucherPage::OnTabPageActive(bool shown) {
  if (shown) refresh();
}

void VoucherPage::OnModelChanged(const ModelChanges& changes) {
  if (changes.balances && isShown()) showLedger();
}

void VoucherPage::showLedger() {
  if (!ledger_) return;
  if (!account_) return ledger_->setAmount(0);
  const QString currency = currency_ ? currency_->currentText() : zone_.currency();
  const QString &id = account_->AccountID, &type = account_->AccountType;
  const CCashBalance* balance = theModel().balances.GetCashBalances().find(id, type, currency);
  const bool isKnown =
      balance || theApp().logon().missingData().whyIncomplete("CASHBALANCE_LISTSEARCH", id, type).isEmpty();
  isKnown ? ledger_->setAmount(balance ? balance->Ledger : 0) : ledger_->clear();
}

QString VoucherPage::cutOffNote(int text, QString CZone::*time) const {
  const CZone* zone = theModel().system.GetZone(zone_);
  return zone ? fillIn(textOf(text), {cutOffText(zone->*time, theApp().GetLanguage())}) : QString();
}

// Sending

bool VoucherPage::maySubmit() const { return account_ && !money_.isWaiting(); }

void VoucherPage::showState() { submit_->setEnabled(maySubmit()); }

// Screen readers tell the payment with the button that sends it.
bool VoucherPage::eventFilter(QObject*, QEvent* event) {
  if (event->type() != QEvent::FocusIn) return false;
  QStringList words;
  for (const QComboBox* list : findChildren<QComboBox*>()) words << list->currentText();
  if (amount_->isEnabled()) words << amount_->text();
  if (date_) words << date_->text();
  submit_->setAccessibleDescription(words.join(u", "));
  return false;
}

// Moves the keyboard to the amount before anything is sent: an answer that moved it would cut the next amount in two.
void VoucherPage::onSubmitClicked() {
  isCarriedOut_ = false;
  if (!maySubmit()) return;
  amount_->isEnabled() ? amount_->setFocus() : setFocus();
  amount_->propose(amount_->value());  // no longer counts as being typed: a message may stop the user
  amount_->selectAll();
  submit();
}

bool VoucherPage::isOpen() const { return GetParentFrame() && !GetParentFrame()->isClosed(); }

bool VoucherPage::canSend() const { return isOpen() && account_->isLinked() && theApp().isConnected(); }

void VoucherPage::sendMoney(const QString& request) {
  const auto doubt = [&] { return canSend() ? WatchedRequests::doubtAbout(request) : QString(); };
  const QString before = doubt();
  // An answer that comes during the question ends or changes the doubt that the user was asked about.
  const bool isMeant = before.isEmpty() || (sendsAgain(before) && doubt() == before);
  if (isCarriedOut_ || !isMeant) return;
  canSend() ? void(money_.send(request)) : WatchedRequests::tellNothingWasSent();
}

void VoucherPage::refuse(int title, const QString& sentence, QWidget* field) {
  if (field) field->setFocus();
  CAlertDlg alert;
  alert.SetTitle(title);
  alert.SetPlainText(sentence);
  alert.DoModal();
}

void VoucherPage::refuseDate(int title, int dateName) {
  refuse(title, invalidDateText(dateName, date_->offered().first, date_->offered().last), date_);
}

void VoucherPage::succeed(const CApiReplyData& reply, look::Icon icon) {
  if (isUnchanged()) {
    isCarriedOut_ = true;
    beginNext();
  }
  // Last: screen readers break off a note for whatever changes in the focused field after it.
  theApp().m_features.get<CashReports>().add(
      requestInWords(*reply.requestText) + u'\n' + textOf(successText(reply)).trimmed(), icon);
}

bool VoucherPage::isUnchanged() const { return platform::isUserActing() || platform::mayRefill(*this); }

bool VoucherPage::isAnswerAwaited() const { return isAncestorOf(platform::focusAround(*this)) && isUnchanged(); }

bool VoucherPage::takeKey(const QKeyEvent& key) {
  QWidget* focus = focusWidget();
  if (key.key() == Qt::Key_Minus) return focus == amount_;
  if (!platform::isEnter(key)) return false;
  auto* button = qobject_cast<QPushButton*>(focus);
  button&& enterPressesButtons_ ? button->click() : void(focusNextChild());
  // While the button that sends is off, the next one is "Clear", which a further Enter would press.
  if (focusWidget() == clear_ && !submit_->isEnabled()) focus->setFocus();
  return true;
}
