#include "prefs/options/NoticeOptions.h"

#include <QButtonGroup>
#include <QCheckBox>
#include <QGridLayout>
#include <QLabel>

#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CTermsAndCondition.h"

struct NoticeOptions::Disclosure {
  int title, risks, consent;
  QSize size = {0, 0};
};

NoticeOptions::NoticeOptions(FormTexts& texts) : OptionGroup(texts, Text::NotifySetting), lastUpdate_(new QLabel) {
  grid->setHorizontalSpacing(20);
  grid->addWidget(texts.caption(new QLabel, Text::SelectAtLeastOne), 0, 0);
  orders_ = addBox(Text::ClientOrdersByEmail, &AccountNotices::clientOrdersByMail, 1, 0);
  logons_ = addBox(Text::SystemLoginByEmail, &AccountNotices::systemLogonByMail, 2, 0);
  grid->addWidget(lastUpdate_, 3, 0, 2, 1);
  texts.add([this] { showFacts(); });
  connect(orders_, &QCheckBox::clicked, this, [this] {
    onKindClicked(*orders_, *logons_,
                  {Text::TradeNoticeOptOutHeading, Text::TradeNoticeOptOutRisks, Text::TradeNoticeOptOutConsent});
  });
  connect(logons_, &QCheckBox::clicked, this, [this] {
    onKindClicked(
        *logons_, *orders_,
        {Text::LoginNoticeOptOutHeading, Text::LoginNoticeOptOutRisks, Text::LoginNoticeOptOutConsent, {600, 650}});
  });

  grid->addWidget(texts.caption(new QLabel, Text::NotifyType), 0, 1);
  filled_ = addBox(Text::OrderFilled, &AccountNotices::filled, 1, 1);
  filled_->setEnabled(false);
  furtherOrderNotices_ = {addBox(Text::OrderRejected, &AccountNotices::rejected, 2, 1),
                          addBox(Text::OrderCancelled, &AccountNotices::cancelled, 3, 1),
                          addBox(Text::ModifyRejected, &AccountNotices::modifyRejected, 4, 1)};
  for (QCheckBox* box : furtherOrderNotices_) connect(box, &QCheckBox::clicked, this, &OptionGroup::changed);

  grid->setRowMinimumHeight(5, 4);
  grid->addWidget(texts.caption(new QLabel, Text::NotifyLanguage), 6, 0);
  language_ = makeRadios({Text::English, Text::TraditionalChinese, Text::SimplifiedChinese});
  for (QAbstractButton* radio : language_->buttons()) grid->addWidget(radio, grid->rowCount(), 0);
  grid->setColumnStretch(1, 1);
}

QCheckBox* NoticeOptions::addBox(int captionId, bool AccountNotices::*notice, int row, int column) {
  auto* box = texts.caption(new QCheckBox, captionId);
  box->setFixedHeight(kBoxHeight);
  grid->addWidget(box, row, column);
  boxes_.emplace_back(box, notice);
  return box;
}

void NoticeOptions::load(const OptionValues& values, const UserRights& rights) {
  orders_->setEnabled(rights.hasEmailAddress);
  logons_->setEnabled(rights.hasEmailAddress);
  loadAccountValues(values);
}

void NoticeOptions::loadAccountValues(const OptionValues& values) {
  for (const auto& [box, notice] : boxes_) box->setChecked(values.notices.*notice);
  choose(*language_, values.noticeLanguage);
  enableOrderNotices();
  showFacts();
}

void NoticeOptions::store(OptionValues& values) const {
  for (const auto& [box, notice] : boxes_) values.notices.*notice = box->isChecked();
  values.noticeLanguage = language_->checkedId();
}

void NoticeOptions::onKindClicked(QCheckBox& box, const QCheckBox& other, const Disclosure& disclosure) {
  if (!box.isChecked()) {
    const bool isOff = mayOptOut(other.isChecked(), disclosure);
    box.setChecked(!isOff);
    if (!isOff) return;
  } else if (&box == orders_) {
    filled_->setChecked(true);
  }
  enableOrderNotices();
  emit changed();
}

bool NoticeOptions::mayOptOut(bool isOtherOn, const Disclosure& disclosure) {
  if (!isOtherOn) {
    CAlertDlg::Show(Text::SelectOneEmailNotification);
    return false;
  }
  CTermsAndCondition terms;
  terms.m_strTitle = textOf(disclosure.title);
  terms.m_strText = textOf(disclosure.risks);
  terms.m_strAgreeText = textOf(disclosure.consent);
  terms.m_nWidth = disclosure.size.width();
  terms.m_nHeight = disclosure.size.height();
  return terms.DoModal();
}

void NoticeOptions::enableOrderNotices() {
  for (QCheckBox* box : furtherOrderNotices_) box->setEnabled(orders_->isChecked());
}

void NoticeOptions::showFacts() {
  const CHalvexClientApp& app = theApp();
  const CAccountStorage& accounts = theModel().accounts;
  const CAccountType* type = accounts.GetTradingAccountType(app.GetZone());
  const CAccount* account = type ? accounts.GetAccount(type->AccountID) : nullptr;
  if (!account) return lastUpdate_->clear();
  const QString time = FormatDateTime(account->LastUpdateConfirmationTime);
  lastUpdate_->setText(QString(textOf(Text::LastUpdateAt))
                           .remove(u'\r')
                           .replace(QLatin1String("%s"), time.isEmpty() ? textOf(Text::NotAvailable) : time));
}
