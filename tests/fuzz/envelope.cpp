// Messages of the trading server: whatever they hold, each ends in events for the application or in nothing, and their
// rows are read.
#include "core/XmlElement.h"
#include "model/routing/ReplyDecoder.h"
#include "net/CQuorvinAPIClient.h"
#include "tests/fuzz/Input.h"

namespace {

constexpr const char* Types[] = {"APIReqReply", "DFReqReply", "LogonReqReply", "LogoffReqReply", ""};
constexpr const char* Elements[] = {"ANSWERS", "ANSWER", "ERRORS"};
constexpr const char* Requests[] = {"ACCOUNTSERVICE_LISTBYACCOUNTID",
                                    "ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID",
                                    "CASH_PORTFOLIO",
                                    "CTRF_ACCOUNT_LIST",
                                    "ESERVICE_ACTIVITIES",
                                    "ESERVICE_PINVERIFY",
                                    "ESERVICE_REQUESTVERIFY",
                                    "EXCHANGE_CALENDARSTATUS_LIST",
                                    "EXCHANGE_LIST",
                                    "INSTRUMENTBALANCE_LISTSEARCH",
                                    "NOTICEDETAIL_LISTBYUNVIEWED",
                                    "ORDERS_LISTBYACCOUNTID",
                                    "ORDERS_HISTORY_EXPORT",
                                    "PUSH_AIORDERS_INSERT",
                                    "PUSH_ORD_NEW",
                                    "PUSH_TRIGGER_PX_TRIGGERED",
                                    "RISKQUESTIONNAIRE_LISTACTIVE",
                                    "SPREADTABLE_LISTALL",
                                    "SSO_PIN_VERIFY",
                                    "SSO_REQUEST_VERIFY",
                                    "SYMBOL_LISTSINGLE",
                                    "SYMBOL_LIST_SELECTED",
                                    "TRANSACTIONHISTORY_LIST"};
constexpr const char* Attributes[] = {
    "Result",           "OneTimeKey",   "Challenge",       "Mode",           "AccountID",
    "AccountType",      "OrderNo",      "VersionNo",       "Status",         "Price",
    "OrderQty",         "StatusFlag",   "ControlFlag",     "BusinessNature", "Restriction",
    "ConditionControl", "Symbol",       "Exchange",        "Zone",           "SpreadValue",
    "SpreadTableCode",  "ListingDate",  "ExpiryDate",      "Date",           "DateTime",
    "TradeDate",        "LastFillDT",   "Pattern",         "Disclaimer",     "LanguageCode",
    "DetailB64",        "SendDateTime", "TriggerDateTime", "InputDateTime",  "StrikePrice"};

template <size_t N>
const char* pick(Input& input, const char* const (&names)[N]) {
  return names[input.number() % N];
}

QString element(const char* name, Input& input) {
  XmlElement element(name);
  element.attr("API", pick(input, Requests));
  for (int i = input.number() % 8; i > 0; --i) {
    element.attr(pick(input, Attributes), QString::fromUtf8(input.part(input.number() % 32)));
  }
  return element.text();
}

// An envelope as a server could send it, with anything in its places.
QByteArray envelope(Input& input) {
  QString text = "<TASK>";
  while (!input.rest().isEmpty()) {
    text += QStringLiteral("<MESSAGE Type=\"%1\" Session=\"S\" Reference=\"HV1\">").arg(pick(input, Types));
    for (int i = input.number() % 4; i > 0; --i) {
      const QString answer = element(pick(input, Elements), input);
      text += answer.chopped(2) + '>';
      for (int row = input.number() % 4; row > 0; --row) text += element("ROW", input);
      text += "</" + answer.mid(1, answer.indexOf(' ') - 1) + '>';
    }
    text += "</MESSAGE>";
  }
  return (text + "</TASK>").toUtf8();
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size) {
  beQuiet();
  static CQuorvinAPIClient client({.decoder = decodeReply, .callback = [](ApiClientEvent event) {
                                     require(!event.data || !event.data->requester.lock(), "nobody asked for this");
                                   }});
  Input input(data, size);
  client.ProcessReply(input.number() & 1 ? envelope(input) : input.rest().toByteArray());
  return 0;
}
