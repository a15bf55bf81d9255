#include "quotes/subscription/CUSQuoteTnC.h"

#include <QLabel>
#include <QPushButton>
#include <QScreen>
#include <QTextEdit>
#include <QVBoxLayout>

#include "controls/button/TextLink.h"
#include "look/Look.h"
#include "model/requests/Requests.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/TickLine.h"
#include "shell/frame/ServiceConsent.h"
#include "shell/frame/WebPages.h"
#include "shell/views/FormLayout.h"

namespace {

QWidget* serviceTerms() {
  auto* box = new QTextEdit;
  box->setReadOnly(true);
  box->setTabChangesFocus(true);
  box->setAccessibleName(textOf(Text::UsQuoteTermsHeading));
  box->document()->setDocumentMargin(8);
  box->setFont(look::font(13, QFont::Normal, look::Language(theApp().GetLanguage())));
  QTextCharFormat bold;
  bold.setFontWeight(QFont::Bold);
  QTextCursor text(box->document());
  text.insertText(textOf(Text::UsQuoteTermsHeading), bold);
  text.insertText("\n\n" + textOf(Text::UsQuoteTerms), QTextCharFormat());
  box->moveCursor(QTextCursor::Start);
  return box;
}

QWidget* agreementLink() {
  const QString address = theApp().GetGeneralSetting(QStringLiteral("NASDAQAgreementURL"));
  auto* link = new TextLink;
  link->setText(buttonText(address));
  link->setEnabled(!address.isEmpty());
  QObject::connect(link, &TextLink::clicked, link, [address] { openPage(QUrl(address)); });
  return link;
}

}  // namespace

CUSQuoteTnC::CUSQuoteTnC() {
  const CHalvexClientApp& app = theApp();
  setWindowTitle(textOf(Text::TermsAndConditions));
  auto* form = new QVBoxLayout(this);
  form->setContentsMargins(16, 16, 16, 16);
  form->setSpacing(2);
  form->addWidget(serviceTerms(), 1);
  const auto addSection = [&](int headingId, QWidget* body, Qt::Alignment alignment = {}) {
    auto* heading = new QLabel(textOf(headingId));
    heading->setFont(look::font(look::kSizes[0].text, QFont::Bold, look::Language(app.GetLanguage())));
    form->addSpacing(10);
    form->addWidget(heading);
    form->addWidget(body, 0, alignment);
  };
  auto* note = new QLabel(textOf(Text::UsQuoteReviewNote));
  note->setWordWrap(true);
  auto* declaration = new TickLine(textOf(Text::UsQuoteDeclaration));
  auto* consent = new TickLine(textOf(Text::UsQuoteAcknowledgement));
  addSection(Text::ImportantNotes, note);
  addSection(Text::NasdaqGlobalSubscriberAgreement, agreementLink(), Qt::AlignLeft);
  addSection(Text::DeclarationByClient, declaration);
  addSection(Text::AcknowledgementByClient, consent);

  QPushButton* confirm = dialogButton(textOf(Text::ConfirmButton));
  QPushButton* cancel = dialogButton(textOf(Text::CancelButton));
  form->addSpacing(12);
  form->addLayout(dialogButtons({confirm, cancel}));
  confirm->setDefault(true);
  confirm->setEnabled(false);
  for (TickLine* line : {declaration, consent})
    connect(&line->box(), &QCheckBox::toggled, this,
            [=] { confirm->setEnabled(declaration->box().isChecked() && consent->box().isChecked()); });
  connect(confirm, &QPushButton::clicked, this, &QDialog::accept);
  connect(cancel, &QPushButton::clicked, this, &QDialog::reject);
  resize(QSize(750, 750).boundedTo(screen()->availableSize() * 0.9));
}

bool acceptsUsQuoteTerms() { return CUSQuoteTnC().exec() == QDialog::Accepted; }

void renewUsQuotes(const CApiProcessor& requester) {
  const auto stillThere = requester.weak();
  if (!acceptsUsQuoteTerms() || stillThere.expired()) return;
  if (const CAccountType* account = Zone::Global.tradingAccount())
    changeServices(BuildClientRtqRenewRequest(account->AccountID));
}
