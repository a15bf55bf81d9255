#include "orders/confirm/OrderServiceConsent.h"

#include <QCheckBox>

#include "model/requests/PadRequests.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/CTermsAndCondition.h"
#include "shell/frame/ServiceConsent.h"
#include "shell/windows/ServicesWindow.h"

namespace {

constexpr const char* kLanguages[] = {"en-US", "zh-TW", "zh-CN"};

bool acceptsTerms(const CServices& service) {
  CTermsAndCondition terms;
  terms.SetService(service);
  return terms.DoModal();
}

}  // namespace

void ConfirmServiceConsent(const CServices& service, const CAccountType& account, const QString& topic) {
  CHalvexClientApp& app = theApp();
  const QString dormant = theModel().system.GetSystemSettingValue(QStringLiteral("ServiceIDForDormantAccount"));
  const QString bcan = theModel().system.GetSystemSettingValue(QStringLiteral("ServiceIDForBCAN"));
  const bool isDormant = service.ServiceID == dormant;
  const bool isBcan = !isDormant && service.ServiceID == bcan;

  auto* question = new CMessageDlg;
  question->topic = topic;
  question->m_nHeadingId = Text::OrderNotPlaced;
  question->SetTitleTextAndRemind(Text::ProductName, offerText(service), !isDormant && !isBcan);
  if (isBcan) {
    question->m_bShowApplyNow = true;
    question->m_nOkCaption = CMessageDlg::LearnMore;
    question->m_nCancelCaption = CMessageDlg::Later;
  }
  question->askAside([&app, question, service, account](bool agreed) {
    if (question->m_bShowNeverRemind) theModel().options.SetNoRemindExtraCredit(agreed && question->m_bNeverRemind);
    if (!agreed) return;
    if (!question->m_bApplyNowPressed) {
      openServices(service);
    } else if (acceptsTerms(service)) {
      changeServices(
          BuildServicesTransactionInsertRequest(service.ServiceID, account.AccountID, account.AccountType,
                                                QStringLiteral("0"), QLatin1String(kLanguages[app.GetLanguage()])),
          Text::PlaceAgainWithConsent);
    }
  });
}

void PromptServiceSubscription(const CServices& service, const CAccountType&, const QString& topic) {
  auto* question = new CMessageDlg;
  question->topic = topic;
  question->m_nHeadingId = Text::OrderNotPlaced;
  question->SetTitleTextAndRemind(Text::ProductName, offerText(service), true);
  question->askAside([question, service](bool agreed) {
    // The tick counts with "Cancel" too, unlike in ConfirmServiceConsent.
    theModel().options.SetNoRemindExtraCredit(question->findChild<QCheckBox*>()->isChecked());
    if (agreed) openServices(service);
  });
}
