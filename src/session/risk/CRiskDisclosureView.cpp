#include "session/risk/CRiskDisclosureView.h"

#include <QGridLayout>

#include "controls/button/TextLink.h"
#include "look/Look.h"
#include "model/records/RiskProducts.h"
#include "resources/Text.h"
#include "session/form/Alerts.h"
#include "session/risk/CRiskQuizDlg.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CTermsAndCondition.h"
#include "shell/views/CChildFrame.h"

namespace {

constexpr int kAgreeToBonds[] = {Text::BondRisksUnderstood, Text::BondInstructionsAgreed, Text::OtcTradingAgreed};
constexpr int kTextWidth = 630;
constexpr QSize kDisclosureSize(650, 600);

// Null when the client trades nothing in this zone, or the accounts are being loaded.
const CAccountType* accountIn(const QString& zone) { return theModel().accounts.GetTradingAccountType(zone); }

bool isTradable(const RiskProduct& product, const CAccountType* account) {
  return account && (account->*product.isTradable)();
}

// False for joint accounts and those of companies: they are opened to a product on paper only.
bool confirmsOnline(const CAccountType& account) {
  const CAccount* owner = theModel().accounts.GetAccount(account.AccountID);
  return !owner || (owner->AccountNature != u"2" && owner->AccountNature != u"3");
}

}  // namespace

CRiskDisclosureView::CRiskDisclosureView() : form_(*this, texts, Text::ProductRisksTitle), zone_(theApp().GetZone()) {
  captionIcon = look::Icon::Warning;
  addGroup(Text::StructuredProducts, Text::DerivativesKnowledgeNotice, false);
  addGroup(Text::FixedIncomeProducts, Text::FixedIncomeKnowledgeNotice, true);
  texts.add([this] { refreshRows(); });
}

void CRiskDisclosureView::addGroup(int headingId, int explanationId, bool fixedIncome) {
  form_.addHeading(headingId);
  form_.addText(explanationId, kTextWidth);

  auto* products = new QWidget;
  auto* grid = new QGridLayout(products);
  grid->setContentsMargins(0, 0, 0, fixedIncome ? 0 : 12);
  grid->setHorizontalSpacing(16);
  grid->setVerticalSpacing(2);
  grid->setColumnStretch(0, 1);
  for (const RiskProduct& product : riskProducts()) {
    if (product.isFixedIncome != fixedIncome) continue;
    const Row row{product, new QLabel, new TextLink};
    row.state->setFont(look::font(look::kSizes[0].text, QFont::Bold));
    connect(row.link, &TextLink::clicked, this, [this, &product] { readDisclosure(product); });
    const int line = grid->rowCount();
    grid->addWidget(texts.caption(new QLabel, product.nameId), line, 0);
    grid->addWidget(row.state, line, 1);
    grid->addWidget(row.link, line, 2);
    grid->setRowMinimumHeight(line, look::kDialogField);
    rows_.push_back(row);
  }
  form_.addWide(products);
}

void CRiskDisclosureView::OnInitialUpdate() {
  AttachProcessor(true);
  GetParentFrame()->fixSize();
}

void CRiskDisclosureView::OnApiPush(const CApiReplyData& push) {
  if (push.API == u"PUSH_MSR_ACCOUNTTYPE" ||
      (push.API == u"PUSH_MST_CHG" && push.element.attr("TBL") == u"AccountTypeRestriction"))
    refreshRows();
}

void CRiskDisclosureView::refreshRows() {
  const CAccountType* account = accountIn(zone_);
  for (const Row& row : rows_) {
    const bool tradable = isTradable(row.product, account);
    setTextColour(*row.state, tradable ? look::kFocus : look::kError);
    row.state->setText(textOf(tradable ? Text::Tradable : Text::NonTradable));
    row.link->setText(textOf(tradable ? Text::ReadRiskDisclosure : Text::ReadAndConfirmDisclosure));
    row.link->setEnabled(account);
    row.link->updateGeometry();
  }
}

void CRiskDisclosureView::readDisclosure(const RiskProduct& product) {
  const CAccountType* account = accountIn(zone_);
  if (!account) return;
  const bool tradable = isTradable(product, account);
  if (!tradable && !confirmsOnline(*account)) return showAlert(0, Text::NotForSharedAccounts);

  CTermsAndCondition terms;
  terms.m_strTitle = textOf(product.titleId);
  for (const int textId : product.textIds)
    if (textId) terms.m_strText += textOf(textId);
  terms.m_nWidth = kDisclosureSize.width();
  terms.m_nHeight = kDisclosureSize.height();
  terms.m_bInfoOnly = tradable;
  if (product.isFixedIncome)
    terms.SetCheckBoxTexts(textOf(kAgreeToBonds[0]), textOf(kAgreeToBonds[1]), textOf(kAgreeToBonds[2]));
  else
    terms.m_strAgreeText = textOf(Text::UnderstandAndContinue);
  if (!terms.DoModal()) return;
  CRiskQuizDlg quiz(QLatin1String(product.instrumentType), Text::ConfirmSuccess);
  if (quiz.exec() == QDialog::Accepted) refreshRows();
}
