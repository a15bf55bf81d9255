#include "account/cash/CashConfirmations.h"

#include <QLabel>
#include <QPushButton>
#include <QVBoxLayout>

#include "controls/ZoneColours.h"
#include "core/Format.h"
#include "look/Look.h"
#include "model/ModelHost.h"
#include "resources/Text.h"

namespace {
constexpr int kCashFactsWidth = 380;
}

CashConfirmation::CashConfirmation(Zone zone, int title)
    : zone_(zone), body_(new QVBoxLayout), confirm_(texts.caption(dialogButton({}), Text::ConfirmButton)) {
  texts.title(this, title);
  setWindowIcon(look::icon(look::Icon::Cash));
  QPushButton* cancel = texts.caption(dialogButton({}), Text::CancelButton);
  connect(confirm_, &QPushButton::clicked, this, &QDialog::accept);
  connect(cancel, &QPushButton::clicked, this, &QDialog::reject);

  auto* all = new QVBoxLayout(this);
  all->setContentsMargins(8, 8, 8, 8);
  all->setSpacing(8);
  all->setSizeConstraint(QLayout::SetFixedSize);
  all->addLayout(body_);
  all->addLayout(dialogButtons({confirm_, cancel}));
  confirm_->setDefault(true);
  confirm_->setFocus();
}

void CashConfirmation::readOut(const QString& words) {
  const QString before = confirm_->accessibleDescription();
  confirm_->setAccessibleDescription(before.isEmpty() ? words : before + QLatin1String(", ") + words);
}

void CashConfirmation::addHeading(int text) {
  body_->addWidget(groupHeading(texts, text));
  readOut(textOf(text));
}

void CashConfirmation::addFacts(std::vector<LabelValueRow> rows) {
  for (const LabelValueRow& row : rows) readOut(row.label.text() + u' ' + row.values.join(u' '));
  auto* facts = new LabelValueGrid;
  facts->setBands(coloursOf(zone_).band);
  facts->setRows(std::move(rows));
  facts->fitToRows();
  facts->setFocusPolicy(Qt::NoFocus);  // the button reads them out
  facts->setMinimumWidth(std::max(kCashFactsWidth, facts->sizeHint().width()));
  facts->setAccessibleName(windowTitle());
  body_->addWidget(facts);
}

QLabel* CashConfirmation::addNote(int text) {
  QLabel* note = texts.caption(new QLabel, text);
  note->setWordWrap(true);
  note->setMinimumWidth(kCashFactsWidth);
  body_->addWidget(note);
  readOut(note->text());
  return note;
}

CCashWithdrawConfirm::CCashWithdrawConfirm(Zone zone) : CashConfirmation(zone, Text::WithdrawalConfirmationTitle) {}

void CCashWithdrawConfirm::SetWithdrawal(const CAccountType& account, const QString& currency, double amount,
                                         QDate date, bool takesAll) {
  const QString howMuch = takesAll ? textOf(Text::WithdrawAllAvailable) : currency + u' ' + FormatAmount(amount);
  std::vector<LabelValueRow> facts{{Text::AccountId, {account.AccountID}}, {Text::WithdrawalAmount, {howMuch}, inBold}};
  if (takesAll) facts.push_back({Text::Currency, {currency}, inBold});  // no amount above names it
  facts.push_back({Text::WithdrawalDate, {date.toString(Qt::ISODate)}});
  addFacts(std::move(facts));
  if (account.MarginableAccount) look::setTextColour(*addNote(Text::MarginWithdrawalNote), look::kError);
}

CCashTransferConfirm::CCashTransferConfirm(Zone zone) : CashConfirmation(zone, Text::CashTransferConfirmationTitle) {}

void CCashTransferConfirm::SetTransfer(const CashTransfer& transfer) {
  addHeading(Text::TransferFrom);
  addFacts({{Text::AccountType, {transfer.from.GetAccountTypeText()}},
            {Text::Currency, {transfer.fromCurrency}},
            {Text::AmountLabel, {FormatAmount(transfer.amount)}, inBold}});
  addHeading(Text::TransferTo);
  addFacts({{Text::ToAccount, {transfer.to.GetAccountTypeText()}},
            {Text::Currency, {transfer.toCurrency}},
            {Text::AmountLabel, {FormatAmount(transfer.finalAmount)}, inBold},
            {Text::ExchangeRate, {FormatNumber(transfer.rate, 4, true)}, [](CellLook& cell) {
               cell.ink = look::kBuyText;
             }}});
  addNote(Text::ExchangeRateNote);
}
