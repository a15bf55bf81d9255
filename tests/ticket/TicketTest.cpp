#include "ticket/TicketTest.h"

#include "model/routing/ReplyDecoder.h"

void TicketTest::file(const char* api, const QByteArray& answer) {
  CApiReplyData reply;
  reply.API = QLatin1String(api);
  reply.element = XmlNode::parse(answer);
  reply.rows = decodeReply(reply.API, reply.element);
  model.RouteApiMessage(reply);
}

TicketTest::TicketTest() {
  file("SPREADTABLE_LISTALL",
       "<ANSWERS><ROW Exchange='HKG' SpreadTableCode='1' FromPrice='0.01' ToPrice='10' SpreadValue='0.01'/>"
       "<ROW Exchange='HKG' SpreadTableCode='1' FromPrice='10' ToPrice='20' SpreadValue='0.02'/>"
       "<ROW Exchange='SSE' SpreadTableCode='1' FromPrice='0.01' ToPrice='2000' SpreadValue='0.01'/></ANSWERS>");
  file("ORDERTYPE_LISTALL",
       "<ANSWERS><ROW OrdType='PL' Exchange='HKG' IsPriceRequired='Y'/><ROW OrdType='SMO' Exchange='HKG'/>"
       "<ROW OrdType='MIDPX' Exchange='HKG'/></ANSWERS>");
  file("SYMBOL_LISTSINGLE",
       "<ANSWER Symbol='600519' Exchange='SSE' InstrumentType='STOCK' LotSize='1000' SpreadTableCode='1'/>");
  file("SYMBOL_LISTSINGLE",
       "<ANSWER Symbol='00005' Exchange='HKG' InstrumentType='STOCK' LotSize='1000' SpreadTableCode='1'/>");
  file("SYMBOL_LISTSINGLE",
       "<ANSWER Symbol='60001' Exchange='HKG' InstrumentType='CBBC' LotSize='1000' SpreadTableCode='1'/>");
  bank = model.symbols.GetSymbol(QStringLiteral("00005"), QStringLiteral("HKG"));
  bull = model.symbols.GetSymbol(QStringLiteral("60001"), QStringLiteral("HKG"));
  shanghai = model.symbols.GetSymbol(QStringLiteral("600519"), QStringLiteral("SSE"));
  account.AccountID = QStringLiteral("H1");
  account.AccountType = QStringLiteral("M");
}

OrderDraft TicketTest::draft() const {
  OrderDraft order;
  order.account = &account;
  order.symbol = bank;
  order.symbolText = bank->Symbol;
  order.exchangeText = bank->Exchange;
  order.orderType = QStringLiteral("EL");
  order.price = 12;
  order.quantity = 2000;
  order.algo.sellSpread = 2;
  order.greyBroker = QStringLiteral("C");
  order.ocoPrice = 11;
  order.ocoCondition = TriggerCondition::AtOrAbove;
  return order;
}
