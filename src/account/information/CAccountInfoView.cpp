#include "account/information/CAccountInfoView.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QPlainTextEdit>
#include <QUrl>

#include "controls/button/TextLink.h"
#include "controls/tab/CEnTabCtrl.h"
#include "controls/text/ColourControls.h"
#include "model/ModelChanges.h"
#include "model/Zone.h"
#include "model/records/RecordText.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/MessageText.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/WebPages.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/requests/RequestWatch.h"
#include "shell/views/CChildFrame.h"

namespace {

// Two pairs of label and field stand side by side.
constexpr int kInfoColumns = 4, kInfoFieldWidth = 160;

std::vector<ColumnSpec<CAccountBank>> bankColumns() {
  const auto name = [](const CAccountBank& bank) {
    return localText(theApp().GetLanguage(), bank.BankName, bank.BankName1, bank.BankName2);
  };
  return {{0, Text::BankName, 130, Qt::AlignLeft, name},
          {1, Text::BankAccountNo, 190, Qt::AlignLeft,
           [](const CAccountBank& bank) { return maskedBankAccount(bank.BankAccountID); }},
          {2, Text::Currency, 70, Qt::AlignLeft, &CAccountBank::Currency}};
}

void tellNoPage() { CInformationDlg::TellAside(Text::Alert, textOf(Text::PageUnreachable), look::Icon::Warning); }

}  // namespace

CAccountInfoView::CAccountInfoView() : tabs_(new CEnTabCtrl) {
  texts.title(this, Text::AccountInformationTitle);
  captionIcon = look::Icon::Detail;
  auto *head = new QWidget, *body = new QWidget;
  QGridLayout *names = padGrid(*head), *form = padGrid(*body);
  for (QGridLayout* grid : {names, form}) {
    grid->setHorizontalSpacing(8);
    grid->setColumnMinimumWidth(0, 90);
    grid->setColumnStretch(1, 1);
  }
  id_ = addField(*names, 0, 0, Text::AccountId);
  name_ = addField(*names, 1, 0, Text::AccountName);
  addContacts(*form);
  addStatements(*form);
  addBanks(*form);

  for (const Zone zone : Zone::both()) {
    if (!zone.tradingAccount()) continue;
    accounts_.push_back(zone.tradingAccount());
    const int tab = tabs_->addTab({});
    texts.add([=, this] { tabs_->setTabText(tab, textOf(zone.pick(Text::HkExchangeMenu, Text::GlobalExchangeMenu))); });
  }
  connect(tabs_, &CEnTabCtrl::chosen, this, &CAccountInfoView::OnTabChanged);

  auto* all = new QVBoxLayout(this);
  all->setContentsMargins({});
  all->setSpacing(0);
  for (QWidget* part : std::initializer_list<QWidget*>{head, tabs_, body}) all->addWidget(part);
  setFocusProxy(tabs_);
}

QLineEdit* CAccountInfoView::addField(QGridLayout& form, int row, int column, int label, int span) {
  auto* field = new CColorEdit;
  field->MakeReadOnly();
  field->setMinimumWidth(kInfoFieldWidth);
  form.addWidget(texts.caption(new QLabel, label), row, column);
  form.addWidget(field, row, column + 1, 1, span);
  return field;
}

void CAccountInfoView::addContacts(QGridLayout& form) {
  constexpr int across = kInfoColumns - 1;
  contacts_ = {{addField(form, 0, 0, Text::ContactPerson, across), &ContactDetails::person},
               {addField(form, 1, 0, Text::MobileNo), &ContactDetails::mobile},
               {addField(form, 1, 2, Text::BusinessNo), &ContactDetails::business},
               {addField(form, 2, 0, Text::FaxNo), &ContactDetails::fax},
               {addField(form, 2, 2, Text::HomeNo), &ContactDetails::home},
               {addField(form, 3, 0, Text::Email, across), &ContactDetails::email}};
  address_ = new QPlainTextEdit;
  address_->setReadOnly(true);
  address_->setTabChangesFocus(true);
  address_->setFixedHeight(56);
  QPalette colours = address_->palette();
  colours.setColor(QPalette::Base, look::kWindow);
  address_->setPalette(colours);
  form.addWidget(texts.caption(new QLabel, Text::Address), 4, 0, Qt::AlignTop);
  form.addWidget(address_, 4, 1, 1, across);
}

void CAccountInfoView::addStatements(QGridLayout& form) {
  auto* choices = new QGridLayout;
  choices->setHorizontalSpacing(24);
  constexpr int periods[] = {Text::Daily, Text::Monthly};
  for (int period = 0; period < 2; ++period) {
    byEmail_[period] = texts.caption(new QCheckBox, periods[period]);
    onPaper_[period] = texts.caption(new QCheckBox, periods[period]);
    choices->addWidget(byEmail_[period], 0, period + 1);
    choices->addWidget(onPaper_[period], 1, period + 1);
    byEmail_[period]->setEnabled(false);
    onPaper_[period]->setEnabled(false);
  }
  choices->addWidget(texts.caption(new QLabel, Text::EmailStatement), 0, 0);
  choices->addWidget(texts.caption(new QLabel, Text::HardCopyStatement), 1, 0);
  choices->setColumnStretch(3, 1);

  auto* link = texts.caption(new TextLink, Text::GoToNorlaEasy);
  connect(link, &TextLink::clicked, this, &CAccountInfoView::OnLinkClicked);
  auto* hint = new QHBoxLayout;
  hint->setSpacing(2);
  hint->addWidget(texts.caption(new QLabel, Text::UpdateDeliveryHint));
  hint->addWidget(link);
  hint->addStretch(1);

  QWidget* heading = groupHeading(texts, Text::StatementDeliverMethod);
  heading->setContentsMargins(0, 8, 0, 0);
  form.addWidget(heading, form.rowCount(), 0, 1, kInfoColumns);
  form.addLayout(choices, form.rowCount(), 0, 1, kInfoColumns);
  form.addLayout(hint, form.rowCount(), 0, 1, kInfoColumns);
}

void CAccountInfoView::addBanks(QGridLayout& form) {
  banks_ = new RecordGrid<const CAccountBank>;
  banks_->setColumns(bankColumns());
  banks_->setFixedHeight(6 * look::kSizes[0].row);
  texts.add([this] { banks_->setAccessibleName(textOf(Text::BankAccountNo)); });
  form.setRowMinimumHeight(form.rowCount(), 4);
  form.addWidget(banks_, form.rowCount(), 0, 1, kInfoColumns);
}

void CAccountInfoView::OnInitialUpdate() {
  GetParentFrame()->fixSize();
  OnTabChanged();
}

void CAccountInfoView::OnLanguageChanged() {
  CProcessorView::OnLanguageChanged();
  banks_->retranslate();
  OnTabChanged();
}

void CAccountInfoView::OnModelChanged(const ModelChanges& changes) {
  if (changes.accounts) OnTabChanged();
}

void CAccountInfoView::OnTabChanged() {
  if (!accounts_.empty()) ShowAccount(*accounts_[size_t(tabs_->currentIndex())]);
}

void CAccountInfoView::ShowAccount(const CAccountType& account) {
  const CAccountStorage& storage = theModel().accounts;
  id_->setText(account.AccountID);
  name_->setText(account.AcctName);

  const ContactDetails details(storage.GetAccountContacts(account.AccountType));
  for (const auto& [field, detail] : contacts_) field->setText(details.*detail);
  address_->setPlainText(details.address);

  for (int period = 0; period < 2; ++period) {
    byEmail_[period]->setChecked(flagAt(account.EmailStatement, period));
    onPaper_[period]->setChecked(flagAt(account.HardCopyStatement, period));
  }

  std::vector<CAccountBank> banks;
  for (const CAccountBank* bank : storage.GetAccountBanks())
    if (bank->AccountType == account.AccountType) banks.push_back(*bank);
  banks_->setValues(std::move(banks));
}

void CAccountInfoView::OnLinkClicked() {
  if (!SendRequest(BuildNorlaEasyTokenRequest(theApp().m_pLogonInfo->ClientCode))) return tellNoPage();
  patience_.startOnce(std::chrono::seconds(10), tellNoPage);
}

// The token logs the user on at the site, once. The address that holds it must not reach the log.
void CAccountInfoView::OnApiReply(const CApiReplyData& reply) {
  const XmlNode& answer = reply.element;
  if (reply.API != u"NORLASERVICE_GETNORLAEASYTOKEN" || !patience_.isActive()) return;
  patience_.stop();
  if (wasRefused(reply)) return theApp().mainFrame().requestWatch().tellRefusal(reply);
  if (answer.attr("Token").isEmpty() || answer.attr("Caller") != u"EASY") return tellNoPage();
  const QString token = QString::fromLatin1(QUrl::toPercentEncoding(answer.attr("Token")));
  openPage(QUrl(fillIn(settingInUsersLanguage("NorlaEasyURL"), {token, QStringLiteral("32")})));
}
