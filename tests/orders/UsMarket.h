// What a server tells of the United States: the exchange, a global account G1, and the share AAPL.
#pragma once

#include <QByteArray>

inline constexpr struct {
  const char* request;
  const char* answer;
} kUsMarket[] = {
    {"EXCHANGE_LISTALL",
     "<ANSWERS><ROW Exchange='USEX' Zone='ZoneB' IsActive='Y' AllowTrade='Y' PrxPrecision='4'/>"
     "<ROW Exchange='SGEX' Zone='ZoneB' IsActive='Y' AllowTrade='N' PrxPrecision='2'/></ANSWERS>"},
    {"EXCHANGEACCOUNTTYPE_LISTALL", "<ANSWERS><ROW Exchange='USEX' AccountType='MG'/></ANSWERS>"},
    {"ACCOUNTTYPE_LIST_TUPLE", "<ANSWERS><ROW AccountID='G1' AccountType='MG' AccountTypeStatus='1'/></ANSWERS>"},
    {"ORDERTYPE_LISTALL",
     "<ANSWERS><ROW OrdType='PL' Exchange='USEX' IsPriceRequired='Y'/><ROW OrdType='SMO' Exchange='USEX'/>"
     "<ROW OrdType='PL' Exchange='SGEX' IsPriceRequired='Y'/></ANSWERS>"},
    {"SPREADTABLE_LISTALL",
     "<ANSWERS><ROW Exchange='USEX' SpreadTableCode='1' FromPrice='0.0001' ToPrice='1' SpreadValue='0.0001'/>"
     "<ROW Exchange='USEX' SpreadTableCode='1' FromPrice='1' ToPrice='99999' SpreadValue='0.01'/></ANSWERS>"},
    {"SYMBOL_LISTSINGLE",
     "<ANSWER Symbol='AAPL' Exchange='USEX' SymbolShortName='APPLE' Currency='USD' LotSize='100' "
     "SpreadTableCode='1'/>"},
};
