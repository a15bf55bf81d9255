#include "orders/confirm/OrderReply.h"

#include "model/options/CurrentOptions.h"
#include "model/records/AccountRecords.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/MessageText.h"
#include "shell/frame/ServiceConsent.h"

namespace {

QStringList errorNumbers(const XmlNode& answer) {
  QStringList numbers;
  if (answer.is("ERROR")) numbers << answer.attr("ErrNo");
  if (answer.is("ERRORS"))
    for (const XmlNode& row : answer.children()) numbers << row.attr("ErrNo");
  return numbers;
}

}  // namespace

QString refusalText(const XmlNode& answer) {
  if (!answer.is("ANSWERS") && !answer.is("ERRORS") && !answer.is("ERROR")) return {};
  return textOf(Text::OrderNotPlaced) + QStringLiteral(": ") + refusalReason(answer).simplified();
}

bool isOddLotPriceRefused(const XmlNode& answer) { return errorNumbers(answer).contains(u"50326"); }

const CServices* serviceAskedFor(const XmlNode& answer, const CAccountType* account) {
  if (!answer.is("ANSWERS") || !account || currentOptions().noRemindExtraCredit) return nullptr;
  for (const QString& code : reasonCodes(answer))
    if (const CServices* service = FindServiceToConfirm(code, account->AccountID, account->AccountType)) return service;
  return nullptr;
}

std::optional<QString> preClosedReason(const XmlNode& answer) {
  const QStringList numbers = errorNumbers(answer);
  if (numbers.isEmpty() || numbers.count(u"50320") != numbers.size()) return {};
  return serverErrorText(answer).simplified();
}
