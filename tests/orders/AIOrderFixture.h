// The small market of OrdersFixture, with what AI orders need of it.
#pragma once

#include "orders/OrdersFixture.h"
#include "platform/windows/Application.h"
#include "platform/windows/Hand.h"
#include "support/AlertWatch.h"
#include "support/ListReading.h"

class AIOrderFixture : public OrdersFixture {
 protected:
  AIOrderFixture() {
    app.m_aiOrderInputs.CreateSlotSet(5, WindowKind::AIOrdersInput);
    for (const char* code : {"00005", "00728"})
      file("SYMBOL_LISTSINGLE", QByteArray("<ANSWER Symbol='") + code + "' Exchange='HKG' SymbolShortName='SHARE " +
                                    code + "' LotSize='500' SpreadTableCode='1'/>");
    gate.answers["AIORDERS_INSERT"] = "<ANSWER AIRefNo='1'/>";
  }

  // It watches 00005 and trades 00728. Attributes that are given take the place of the usual ones.
  const AIOrderRecord& insert(int number, const char* status, const QMap<QString, QString>& given = {}) {
    platform::Application::hand().forget();  // else it might come last in the list
    QMap<QString, QString> all = {{"AIRefNo", QString::number(number)},
                                  {"Status", status},
                                  {"AccountID", "U1"},
                                  {"AccountType", "M"},
                                  {"Exchange", "HKG"},
                                  {"Symbol", "00005"},
                                  {"BidPx", "10"},
                                  {"AskPx", "10.02"},
                                  {"ConditionControl", "NYNNN"},
                                  {"BidFilledQty", "3000"},
                                  {"ActionExchange", "HKG"},
                                  {"ActionSymbol", "00728"},
                                  {"ActionSide", "B"},
                                  {"ActionPx", "41.2"},
                                  {"ActionQty", "2000"},
                                  {"ActionOrdType", "EL"},
                                  {"StatusFlag", "NNN"}};
    all.insert(given);
    QString element = "<ANSWER";
    for (const auto [name, value] : all.asKeyValueRange()) element += QString(" %1='%2'").arg(name, value);
    push("PUSH_AIORDERS_INSERT", (element + "/>").toUtf8());
    return *app.m_mainStorage.orders.GetAIOrder(number);
  }
  // These attributes of the last request of that name: "a b c".
  std::string lastSent(const char* request, std::initializer_list<const char*> names) const {
    const XmlNode element = XmlNode::parse(lastRequest(request));
    QStringList values;
    for (const char* name : names) values << element.attr(name);
    return values.join(u' ').toStdString();
  }

  AlertWatch alerts;
  platform::TestClock clock;
};
