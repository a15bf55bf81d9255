#include "quotes/subscription/CUSQuoteSubscriptionView.h"

#include <QGridLayout>
#include <QLabel>
#include <QPushButton>

#include "controls/text/LinkedText.h"
#include "core/AppMessages.h"
#include "model/requests/Requests.h"
#include "quotes/subscription/CUSQuoteTnC.h"
#include "quotes/subscription/UsQuoteRequests.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/WebPages.h"
#include "shell/requests/RequestWatch.h"
#include "shell/views/CChildFrame.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kOfferWidth = 600;
constexpr QStringView kServiceActive = u"1", kServiceSuspended = u"2", kServiceHeld = u"3";

const ClientQuoteUsage* quoteUsage() { return theModel().accounts.GetQuoteUsage(); }
bool isPrivateClient(const ClientQuoteUsage& usage) { return usage.Type == u"0" || usage.Type == u"1"; }
bool isProfessional(const ClientQuoteUsage& usage) { return usage.Type == u"2" || usage.Type == u"3"; }

int serviceStatusText(const QString& status) {
  return status == kServiceActive      ? Text::UsQuoteActive
         : status == kServiceSuspended ? Text::UsQuoteSuspended
         : status == kServiceHeld      ? Text::UsQuoteHeld
                                       : Text::UsQuoteInactive;
}

QString planCaption(int textId, int months) {
  return QString(textOf(textId)).replace(u"%d"_s, QString::number(months));
}

}  // namespace

CUSQuoteSubscriptionView::CUSQuoteSubscriptionView()
    : offer_(new QWidget),
      professionalNotice_(sentence(Text::UsQuoteEligibility)),
      status_(new QLabel),
      validity_(new QLabel),
      free_(new QPushButton),
      quote_(new QPushButton),
      error_(new ErrorLine),
      lastDate_(*this, {.setWaiting = [this](bool waits) { waits ? disablePlans() : Refresh(); },
                        .sayError =
                            [this](const QString& sentence) {
                              error_->say(sentence);
                              GetParentFrame()->fitContent();
                            }}) {
  captionIcon = look::Icon::Quote;
  texts.title(this, Text::UsQuoteServiceTitle);

  auto* description = new LinkedText;
  description->setWordWrap(true);
  description->setTextFormat(Qt::RichText);
  texts.add(
      [description] { description->setText(QString(textOf(Text::UsQuoteOffer)).replace("<a>", "<a href='#'>")); });
  connect(description, &QLabel::linkActivated, this, [] { openSettingPage("USQuotePlanTnCURL"); });

  auto* plans = new QHBoxLayout;
  for (QPushButton* button : {free_, quote_}) {
    button->setFixedHeight(64);
    plans->addWidget(button, 1);
  }
  connect(free_, &QPushButton::clicked, this, [this] { choose(Plan::Free); });
  connect(quote_, &QPushButton::clicked, this, [this] { choose(Plan::Quote); });
  activation_.onChange = [this] {
    if (!activation_.doubt().isEmpty()) Refresh();  // the push that reports the activation may not come
  };

  auto* offer = new QVBoxLayout(offer_);
  offer->setContentsMargins({});
  offer->setSpacing(12);
  offer->addLayout(statusRow());
  offer->addWidget(description);
  offer->addLayout(planTable());
  offer->addWidget(sentence(Text::UsQuoteMonthsNote));
  offer->addLayout(plans);
  offer->addWidget(error_);

  auto* whole = new QVBoxLayout(this);
  whole->setContentsMargins(16, 16, 16, 16);
  for (QWidget* part : {offer_, static_cast<QWidget*>(professionalNotice_)}) {
    part->setFixedWidth(kOfferWidth);
    whole->addWidget(part);
  }
}

QLabel* CUSQuoteSubscriptionView::sentence(int textId) {
  QLabel* label = texts.caption(new QLabel, textId);
  label->setWordWrap(true);
  label->setAlignment(Qt::AlignLeft | Qt::AlignTop);
  return label;
}

QLayout* CUSQuoteSubscriptionView::statusRow() {
  auto* row = new QGridLayout;
  row->setHorizontalSpacing(40);
  row->setVerticalSpacing(2);
  row->addWidget(texts.caption(new QLabel, Text::UsQuoteStatus), 0, 0);
  row->addWidget(texts.caption(new QLabel, Text::ServiceValidity), 0, 1);
  row->addWidget(status_, 1, 0);
  row->addWidget(validity_, 1, 1);
  row->setColumnStretch(2, 1);
  for (QLabel* value : {status_, validity_}) {
    value->setFont(look::font(look::kSizes[1].text, QFont::Bold));
    look::setTextColour(*value, look::kInk);
  }
  return row;
}

QLayout* CUSQuoteSubscriptionView::planTable() {
  constexpr std::pair<int, int> rows[] = {{Text::UsQuoteCharge, Text::Free},
                                          {Text::EffectiveTime, Text::UsQuoteUsableAtOnce},
                                          {Text::ObtainService, Text::UsQuoteEarning},
                                          {Text::ServiceValidityStarred, Text::UsQuoteCutOffNote}};
  auto* table = new QGridLayout;
  table->setHorizontalSpacing(16);
  table->setVerticalSpacing(6);
  table->setColumnStretch(1, 1);
  for (const auto& [headId, textId] : rows) {
    const int row = table->rowCount();
    QLabel* text = sentence(textId);
    look::setTextColour(*text, look::kInk);
    table->addWidget(texts.caption(new QLabel, headId), row, 0, Qt::AlignTop);
    table->addWidget(text, row, 1);
  }
  return table;
}

void CUSQuoteSubscriptionView::OnInitialUpdate() {
  AttachProcessor(true);
  GetParentFrame()->fixSize();
  Refresh();
  theApp().RequestUSQuoteRenewal();
}

void CUSQuoteSubscriptionView::OnLanguageChanged() {
  CProcessorView::OnLanguageChanged();
  Refresh();
}

qintptr CUSQuoteSubscriptionView::onMessage(platform::Message& message) {
  if (message.id == WM_APP_API_DISCONNECTED) Refresh();  // no answer will come
  return CProcessorView::onMessage(message);
}

void CUSQuoteSubscriptionView::Refresh() {
  const ClientQuoteUsage none;
  const ClientQuoteUsage& usage = quoteUsage() ? *quoteUsage() : none;
  const CAccountType* account = Zone::Global.tradingAccount();
  const bool mayActivate = account && isPrivateClient(usage);
  const QString validity = FormatDate(isPrivateClient(usage) ? usage.NonPIExpiryDate : usage.PIExpiryDate);
  status_->setText(textOf(serviceStatusText(usage.Status)));
  validity_->setText(validity.isEmpty() ? textOf(Text::NotAvailable) : validity);
  free_->setText(planCaption(Text::ActivateFreeUsQuotesButton, usage.FreeCount));
  quote_->setText(planCaption(Text::ActivateEarnedUsQuotesButton, usage.QuoteCount));
  free_->setEnabled(mayActivate && usage.FreeCount != 0);
  quote_->setEnabled(mayActivate && usage.QuoteCount != 0);
  offer_->setVisible(!isProfessional(usage));
  professionalNotice_->setVisible(isProfessional(usage));
  layout()->activate();
  GetParentFrame()->fitContent();
  if (mayActivate) SendRequest(BuildClientRtqRenewalRequest(account->AccountID));
}

void CUSQuoteSubscriptionView::disablePlans() {
  free_->setEnabled(false);
  quote_->setEnabled(false);
}

void CUSQuoteSubscriptionView::OnApiPush(const CApiReplyData& push) {
  if (push.API == u"PUSH_MSR_CLIENTRTQ") Refresh();
}

void CUSQuoteSubscriptionView::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"CLIENTRTQ_GET_RENEWAL") {
    const bool isActive = quoteUsage() && quoteUsage()->Status == kServiceActive;
    if (reply.element.is("ANSWER") && isActive && reply.element.attr("USQuoteDelay") != u"Y") disablePlans();
    return;
  }
  const bool isLastDate = lastDate_.isAnsweredBy(reply);
  if (isRefusal(reply)) {
    Refresh();
    if (isLastDate) theApp().mainFrame().requestWatch().tellRefusal(reply);
  } else if (isLastDate) {
    onLastDate(reply.element);
  }
}

void CUSQuoteSubscriptionView::choose(Plan plan) {
  const ClientQuoteUsage* usage = quoteUsage();
  if (!usage) return;
  if (usage->Status == kServiceSuspended && theApp().USQuoteRenewal) return theApp().RequestUSQuoteRenewal();
  if (usage->Status == kServiceHeld) return CAlertDlg::Show(Text::ServiceAlreadySuspended);
  chosen_ = plan;
  // Users without real-time quotes are first told when the month ends, and must accept the terms.
  if (!theApp().USQuoteDelay) return finishChoice(CMessageDlg::Ask(Text::ConfirmButton, Text::ConfirmActivate));
  lastDate_.ask(BuildUSQuoteLastDateRequest());
}

void CUSQuoteSubscriptionView::onLastDate(const XmlNode& answer) {
  CMessageDlg reminder;
  const QString lastDay = FormatDate(ParseDate(answer.attr("LastDate")));
  reminder.SetTitleAndText(Text::ConfirmButton, QString(textOf(Text::UsQuoteCutOffReminder)).replace(u"%s"_s, lastDay));
  finishChoice(reminder.DoModal() && acceptsUsQuoteTerms());
}

// The server reports the activation by a push.
void CUSQuoteSubscriptionView::finishChoice(bool isConfirmed) {
  if (GetParentFrame()->isClosed()) return;
  const CAccountType* account = Zone::Global.tradingAccount();
  if (!isConfirmed || !account || !quoteUsage()) return Refresh();
  disablePlans();
  const bool isSent = activation_.send(
      chosen_ == Plan::Free ? BuildClientRtqUseFreeRequest(account->AccountID)
                            : BuildClientRtqUseQuoteRequest(account->AccountID, quoteUsage()->QuoteCount));
  if (!isSent) Refresh();
}
