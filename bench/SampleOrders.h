// Orders as the trading server writes them, with all their attributes.
#pragma once

#include <QByteArray>
#include <QString>

inline qint64 sampleOrderNo(int number) { return 26122800000000 + number; }

inline QByteArray sampleOrder(int number) {
  const struct {
    const char *exchange, *symbol, *currency;
  } instruments[] = {
      {"HKG", "00005", "HKD"}, {"HKG", "00700", "HKD"}, {"SSE", "600519", "CNY"}, {"USEX", "AAPL", "USD"}};
  const auto& instrument = instruments[number % 4];
  constexpr int statuses[] = {301, 402, 601, 801, 101, 501};
  const QString price = QString::number(10 + number % 900 * 0.05, 'f', 3);
  const QString time = QStringLiteral("20261228%1%2%3")
                           .arg(9 + number % 7, 2, 10, QChar(u'0'))
                           .arg(number % 60, 2, 10, QChar(u'0'))
                           .arg(number / 7 % 60, 2, 10, QChar(u'0'));
  QString row = QStringLiteral("<ROW OrderNo=\"%1\"").arg(sampleOrderNo(number));
  const auto add = [&row](const char* name, const QString& value) {
    row += QLatin1Char(' ') + QLatin1String(name) + QLatin1String("=\"") + value + QLatin1Char('"');
  };
  add("AccountID", "0012345678"), add("AccountType", "M");
  add("Exchange", instrument.exchange), add("Symbol", instrument.symbol), add("Currency", instrument.currency);
  add("SalesRep", "S0042"), add("Dealer", ""), add("Side", number % 2 ? "B" : "S"), add("OrdType", "LL");
  add("Status", QString::number(statuses[number % 6])), add("BSOrderRef", QString::number(number));
  add("TimeInForce", "DAY"), add("SettleCurrency", instrument.currency);
  add("StatusFlag", "NNN0NNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNNN");
  add("InputAddress", "203.0.113.7"), add("RejectCode", ""), add("RejectReason", ""), add("RejectBy", "");
  add("BrokerID", "1234"), add("CounterPartyID", ""), add("PlacedBy", "0012345678"), add("Channel", "N");
  add("Remark", ""), add("ControlFlag", "NNNN"), add("MatchingRefNo", QString::number(7000000 + number));
  add("TriggerSymbol", ""), add("Price", price), add("OrderQty", QString::number(100 * (1 + number % 50)));
  add("CumQty", "0"), add("LeaveQty", QString::number(100 * (1 + number % 50)));
  add("DayOrderQty", QString::number(100 * (1 + number % 50))), add("DayCumQty", "0");
  add("GainPx", "0"), add("StopPx", "0"), add("TriggerPx", "0"), add("VersionNo", "1");
  add("SubmitCount", "1"), add("ExecutedPrice", "0"), add("EODLeaveQty", "0"), add("TotalFees", "28.54");
  add("ROrderNo", ""), add("AIRefNo", "0"), add("BSpd", "0"), add("SSpd", "0"), add("MxLp", "0"), add("GenLvl", "0");
  add("GMBrk", ""), add("AlgoBestPx", "0"), add("AlgoModifyPx", "0"), add("CashOrderQty", "0");
  add("InstructionPre", ""), add("InstructionPost", ""), add("NetAmt", "-10028.54"), add("Side2", "");
  add("OrdType2", ""), add("OCOPx", "0"), add("OrderQty2", "0"), add("OCOTrigPx", "0"), add("TriggerSymbol2", "");
  for (const char* name : {"OrderDateTime", "InputDateTime", "ReleaseDateTime", "QueuedDateTime", "SendDateTime"})
    add(name, time);
  add("RejectDateTime", ""), add("ExpiryDate", "20261228000000"), add("LastFillDT", "");
  return (row + QLatin1String("/>")).toUtf8();
}

inline QByteArray sampleOrders(int count) {
  QByteArray text = "<ANSWERS API=\"ORDERS_LISTBYACCOUNTID\">";
  for (int number = 0; number < count; ++number) text += sampleOrder(number);
  return text + "</ANSWERS>";
}
