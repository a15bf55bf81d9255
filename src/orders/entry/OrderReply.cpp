#include "orders/entry/OrderReply.h"

#include "model/records/AccountRecords.h"
#include "orders/entry/OrderServiceConsent.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/frame/ServiceConsent.h"

namespace {

// The service that one of the codes asks for; the first that the account can take counts.
const CServices* serviceFor(const QStringList& codes, const CAccountType* account) {
  if (!account || theApp().m_mainStorage.options.current().noRemindExtraCredit) return nullptr;
  for (const QString& code : codes)
    if (const CServices* service = FindServiceToConfirm(code, account->AccountID, account->AccountType)) return service;
  return nullptr;
}

OrderReply tellReasons(const XmlNode& answers, const CAccountType* account) {
  QStringList codes;
  for (const XmlNode& row : answers.children())
    if (const QString code = row.attr("Code"); !code.isEmpty()) codes << code;
  if (const CServices* service = serviceFor(codes, account)) {
    ConfirmServiceConsent(*service, *account);
  } else {
    CAlertDlg alert;
    alert.m_nHeadingId = Text::OrderNotPlaced;
    alert.SetMessageKeys(codes);
    alert.DoModal();
  }
  return OrderReply::Refused;
}

OrderReply tellErrors(const XmlNode& errors, bool tellsOddLotPrice) {
  QStringList numbers;
  if (errors.is("ERROR")) numbers << errors.attr("ErrNo");
  for (const XmlNode& row : errors.children()) numbers << row.attr("ErrNo");
  if (tellsOddLotPrice && numbers.contains(QStringLiteral("50326"))) {
    CAlertDlg::Show(Text::OddLotPriceTooFar);
    return OrderReply::PriceRefused;
  }
  CAlertDlg alert;
  alert.m_nHeadingId = Text::OrderNotPlaced;
  alert.SetReply(errors);
  alert.DoModal();
  return numbers.value(numbers.size() - 1) == u"50320" ? OrderReply::MarketClosed : OrderReply::Refused;
}

}  // namespace

OrderReply tellOrderReply(const XmlNode& answer, const CAccountType* account, bool tellsOddLotPrice) {
  if (answer.is("ANSWER")) return OrderReply::Accepted;
  if (answer.is("ANSWERS")) return tellReasons(answer, account);
  if (answer.is("ERRORS") || answer.is("ERROR")) return tellErrors(answer, tellsOddLotPrice);
  return OrderReply::Unknown;
}
