#include "orders/confirm/OrderReply.h"

#include "model/options/OptionValues.h"
#include "model/records/AccountRecords.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/MessageText.h"
#include "shell/frame/ServiceConsent.h"

namespace {

constexpr QStringView kPreClosed = u"50320";

OrderReply tellReasons(const XmlNode& answers, const CAccountType* account, ServicePrompt prompt,
                       const QString& order) {
  if (const CServices* service = order.isEmpty() ? serviceAskedFor(answers, account) : nullptr)
    prompt(*service, *account);
  else
    alertReasons(answers, order);
  return OrderReply::Refused;
}

QStringList errorNumbers(const XmlNode& errors) {
  QStringList numbers;
  if (errors.is("ERROR")) numbers << errors.attr("ErrNo");
  for (const XmlNode& row : errors.children()) numbers << row.attr("ErrNo");
  return numbers;
}

OrderReply tellErrors(const XmlNode& errors, bool tellsOddLotPrice, const QString& order) {
  const QStringList numbers = errorNumbers(errors);
  if (tellsOddLotPrice && order.isEmpty() && numbers.contains(QStringLiteral("50326"))) {
    CAlertDlg::Show(Text::OddLotPriceTooFar);
    return OrderReply::PriceRefused;
  }
  alertReasons(errors, order);
  return numbers.value(numbers.size() - 1) == kPreClosed ? OrderReply::MarketClosed : OrderReply::Refused;
}

}  // namespace

OrderReply tellOrderReply(const XmlNode& answer, const QString& order, const CAccountType* account,
                          bool tellsOddLotPrice, ServicePrompt prompt) {
  if (answer.is("ANSWER")) return OrderReply::Accepted;
  if (answer.is("ANSWERS")) return tellReasons(answer, account, prompt, order);
  return tellErrors(answer, tellsOddLotPrice, order);
}

bool alertReasons(const XmlNode& answers, const QString& order) {
  if (!order.isEmpty()) {
    CInformationDlg::TellAside(Text::OrderNotPlaced, order + u'\n' + refusalReason(answers), look::Icon::Warning);
    return false;
  }
  CAlertDlg alert;
  alert.m_nHeadingId = Text::OrderNotPlaced;
  alert.SetReply(answers);
  alert.DoModal();
  return true;
}

const CServices* serviceAskedFor(const XmlNode& answers, const CAccountType* account) {
  if (!account || theApp().m_mainStorage.options.current().noRemindExtraCredit) return nullptr;
  for (const QString& code : reasonCodes(answers))
    if (const CServices* service = FindServiceToConfirm(code, account->AccountID, account->AccountType)) return service;
  return nullptr;
}

QString refusalText(const XmlNode& answer) {
  if (!answer.is("ANSWERS") && !answer.is("ERRORS") && !answer.is("ERROR")) return {};
  return textOf(Text::OrderNotPlaced) + QStringLiteral(": ") + refusalReason(answer).simplified();
}

std::optional<QString> preClosedReason(const XmlNode& answer) {
  const QStringList numbers = answer.is("ERRORS") || answer.is("ERROR") ? errorNumbers(answer) : QStringList();
  if (numbers.isEmpty() || numbers.count(kPreClosed) != numbers.size()) return {};
  return serverErrorText(answer).simplified();
}
