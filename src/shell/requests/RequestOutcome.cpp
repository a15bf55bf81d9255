#include "shell/requests/RequestOutcome.h"

#include "core/Format.h"
#include "model/records/AIOrderRecord.h"
#include "model/records/COrders.h"
#include "model/records/HistoryRecords.h"
#include "model/records/RecordText.h"
#include "model/routing/ReplyTable.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/MessageText.h"
#include "shell/views/FormTexts.h"

using namespace Qt::StringLiterals;

namespace {

// Requests whose answer has a code for the outcome. A code that is not listed is a refusal.
struct AnswerCodes {
  QLatin1StringView request;
  QLatin1StringView voucherType;  // empty: any
  const char* attribute;
  QLatin1StringView done, pending;
  int failure, doneText, pendingText = 0, refusedText = 0;
};

constexpr AnswerCodes kAnswerCodes[] = {
    {"CASHVOUCHER_INSERT"_L1, "CASHWITH"_L1, "Status", "2"_L1, "0"_L1, Text::WithdrawalFailed, Text::WithdrawalAccepted,
     Text::WithdrawalNextTradingDay},
    {"CASHVOUCHER_INSERT"_L1, ""_L1, "Status", "0 2 4"_L1, ""_L1, Text::DepositFailed, Text::DepositAccepted},
    {"CASHVOUCHER_UPDATESTATUS"_L1, ""_L1, "Status", "1"_L1, ""_L1, Text::CancelVoucherFailure,
     Text::CancelVoucherSuccess},
    {"CTRF_REQUEST_TRANSFER"_L1, ""_L1, "Result", "1"_L1, "2 3 6 7 11 12 13 30 31 32"_L1, Text::TransferFailed,
     Text::TransferCompleted, Text::TransferAccepted, Text::TransferRejected},
    {"SSO_CHANGE_PIN"_L1, ""_L1, "Result", "1"_L1, ""_L1, Text::PasswordNotChanged, Text::PasswordChanged},
    {"SSO_FORCE_CHANGE_PIN"_L1, ""_L1, "Result", "1"_L1, ""_L1, Text::PasswordNotChanged, Text::PasswordChanged},
    {"SSO_FIRSTTIME_PIN"_L1, ""_L1, "Result", "1"_L1, ""_L1, Text::PasswordNotChanged, Text::PasswordChanged},
    {"RISKQUIZ_INSERT"_L1, ""_L1, "ReturnCode", "1"_L1, ""_L1, Text::WrongAnswer, 0},
    {"SSO_CHANGE_LOGONID"_L1, ""_L1, "Result", "1"_L1, ""_L1, Text::LoginIdNotChanged, Text::LoginIdChanged},
};

const AnswerCodes* codesOf(const XmlNode& request) {
  const auto row = std::ranges::find_if(kAnswerCodes, [&](const AnswerCodes& codes) {
    return request.name() == codes.request &&
           (codes.voucherType.isEmpty() || request.attr("VoucherType") == codes.voucherType);
  });
  return row == std::end(kAnswerCodes) ? nullptr : row;
}

RequestOutcome readCode(const AnswerCodes& codes, const XmlNode& answer) {
  if (!answer.is("ANSWER") || !answer.has(codes.attribute)) return RequestOutcome::Unclear;
  const QString code = answer.attr(codes.attribute);
  const auto isIn = [&code](QLatin1StringView list) { return QString(list).split(u' ').contains(code); };
  return isIn(codes.done)      ? RequestOutcome::Done
         : isIn(codes.pending) ? RequestOutcome::Pending
                               : RequestOutcome::Refused;
}

bool isCancellation(const XmlNode& request) { return request.name().contains(u"CANCEL"); }

// Names the orders that the request changes, with the quantity that it asks for, and of many the first ten. Empty if it
// changes none.
QString changedOrders(const XmlNode& request) {
  const QStringList numbers = (request.attr("OrderNo") + request.attr("OrderNoList")).split(u',', Qt::SkipEmptyParts);
  QStringList orders;
  for (const QString& number : numbers.mid(0, 10))
    if (const COrders* order = theModel().orders.GetOrder(number))
      orders << orderInWords(order->IsBuy, order->Symbol,
                             request.has("Qty") ? request.attr("Qty").toDouble() : order->OrderQty);
  if (numbers.size() > 10) orders << u"…"_s;
  return orders.join(QStringLiteral(", "));
}

// Adds the price that the request asks for, if there is one.
QString atPrice(const QString& order, const XmlNode& request) {
  const double price = request.attr("Price").toDouble();
  return price == 0 ? order : order + QStringLiteral(" @ ") + FormatNumberTrimmed(price);
}

QString nameOf(const XmlNode& request) {
  if (request.is("ORDERS_CREATE")) {
    const double amount = request.attr("CashOrderQty").toDouble();  // the sum for which a fraction of a share is bought
    return atPrice(
        orderInWords(request.attr("BuySell") == u"B", request.attr("Symbol"), request.attr("Qty").toDouble(), amount),
        request);
  }
  if (request.is("AIORDERS_INSERT"))
    return orderInWords(request.attr("ActionSide") == u"B", request.attr("ActionSymbol"),
                        request.attr("ActionQty").toDouble());
  if (const QString changed = changedOrders(request); !changed.isEmpty()) return atPrice(changed, request);
  if (const AIOrderRecord* changed = theModel().orders.GetAIOrder(request.attr("AIRefNo").toInt()))
    return orderInWords(changed->ActionSide == u"B", changed->ActionSymbol, changed->ActionQty);
  if (const CServices* service = theModel().system.GetService(request.attr("ServiceID")))
    return localText(theApp().GetLanguage(), service->Name, service->Name1, service->Name2);
  if (request.has("VoucherNo")) return textOf(Text::VoucherNo) + u' ' + request.attr("VoucherNo");
  if (request.name().startsWith(u"ACCOUNTTRIGGERPRICE"))
    return textOf(Text::PriceAlertTitle) + u' ' + request.attr("Symbol");
  const QString setting = request.attr("SettingName");
  if (setting.startsWith(u"HV_KEYSTROKE")) return textOf(Text::KeystrokeSettingTitle);
  if (setting.startsWith(u"HV_OPT") || request.name().startsWith(u"ACCOUNT_UPDATE"))
    return textOf(Text::PreferenceTitle);
  const QString currency = request.attr("Currency") + request.attr("FromCCY");
  if (currency.isEmpty()) return {};
  const bool takesAll = request.attr("WithdrawIndicator") == u"M";
  const QString amount = request.attr("Amount") + request.attr("FromAmt") + request.attr("Amt");
  return currency + u' ' + (takesAll ? textOf(Text::AllMonies) : FormatAmount(std::abs(amount.toDouble())));
}

}  // namespace

RequestOutcome outcomeOf(const CApiReplyData& reply) {
  const XmlNode& answer = reply.element;
  if (isRefusal(reply)) return RequestOutcome::Refused;
  const XmlNode request = reply.requestText ? XmlNode::parse(*reply.requestText) : XmlNode();
  if (const AnswerCodes* codes = codesOf(request)) return readCode(*codes, answer);
  if (answer.is("ANSWER")) return RequestOutcome::Done;
  if (!answer.is("ANSWERS")) return RequestOutcome::Unclear;
  // A list holds the reasons of a refusal. For a new order, it is a refusal even without reasons: an accepted order
  // gets a number.
  const bool isRefused = request.is("ORDERS_CREATE") || !reasonCodes(answer).isEmpty();
  return isRefused ? RequestOutcome::Refused : RequestOutcome::Done;
}

int failureText(const QString& text) {
  const XmlNode request = XmlNode::parse(text);
  if (const AnswerCodes* codes = codesOf(request)) return codes->failure;
  if (request.is("ORDERS_CREATE") || request.is("AIORDERS_INSERT")) return Text::OrderNotPlaced;
  if (request.is("CTRF_QUOTE_XRATE")) return Text::TransferFailed;
  if (request.is("ACCOUNTSETTINGS_UPDATE")) return Text::SettingsNotTaken;
  return isCancellation(request) ? Text::CancelRejected : Text::ChangeRefused;
}

int successText(const CApiReplyData& reply) {
  const AnswerCodes* codes = codesOf(reply.requestText ? XmlNode::parse(*reply.requestText) : XmlNode());
  if (!codes) return 0;
  return outcomeOf(reply) == RequestOutcome::Pending ? codes->pendingText : codes->doneText;
}

QString orderInWords(bool isBuy, const QString& symbol, double quantity, double amount) {
  QStringList words{textOf(isBuy ? Text::Buy : Text::Sell), symbol};
  if (amount > 0)
    words << Zone(Zone::Global).currency() << FormatAmount(amount);  // only fractions are bought by amount
  else if (quantity != 0)
    words << FormatNumberTrimmed(quantity);  // 0: the quantity was not known yet
  return words.join(u' ');
}

QString requestInWords(const QString& text) {
  const XmlNode request = XmlNode::parse(text);
  const QString name = nameOf(request);
  // A release is named like a new order, since it places the order.
  if (changedOrders(request).isEmpty() || request.name().startsWith(u"ORDERS_HELD_TO_NEW")) return name;
  const int change = isCancellation(request) ? Text::CancelOrderTitle : Text::ModifyOrderTitle;
  return textOf(change) + QStringLiteral(": ") + name;
}

QString refusalOf(const CApiReplyData& reply) {
  const QString reason = refusalReason(reply.element);
  const AnswerCodes* codes = reason.isEmpty() ? codesOf(XmlNode::parse(*reply.requestText)) : nullptr;
  return codes ? labelText(textOf(codes->refusedText ? codes->refusedText : codes->failure)) : reason;
}

QString topicOf(const QString& text) {
  const XmlNode request = XmlNode::parse(text);
  const QString changed = request.attr("OrderNo") + request.attr("OrderNoList");
  if (!changed.isEmpty()) return changed;
  QStringList topic{request.name()};
  for (const char* subject : {"AIRefNo", "ServiceID", "VoucherNo", "VoucherType", "Currency", "Amount", "FromCCY",
                              "FromAmt", "ToAccID", "Symbol"})
    topic << request.attr(subject);
  if (request.is("ORDERS_CREATE") || request.is("AIORDERS_INSERT"))
    for (const char* term : {"BuySell", "Qty", "CashOrderQty", "Price", "TriggerPx", "ActionSymbol", "ActionSide",
                             "ActionQty", "ActionPx"})
      topic << request.attr(term);
  return topic.join(u' ');
}
