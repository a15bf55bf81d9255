// The same user with an account in the United States, and that zone on the screen.
#pragma once

#include "orders/PadFixture.h"

class GlobalPadFixture : public PadFixture {
 protected:
  static constexpr WindowKind GlobalBuy = WindowKind::OrderSimpleInputGlobalBuy,
                              GlobalSell = WindowKind::OrderSimpleInputGlobalSell;

  GlobalPadFixture() {
    file("EXCHANGE_LISTALL", "<ANSWERS><ROW Exchange='USEX' Zone='ZoneB' IsActive='Y' AllowTrade='Y'/></ANSWERS>");
    file("EXCHANGEACCOUNTTYPE_LISTALL", "<ANSWERS><ROW Exchange='USEX' AccountType='G'/></ANSWERS>");
    file("ACCOUNTTYPE_LIST_TUPLE", "<ANSWERS><ROW AccountID='US7' AccountType='G' AccountTypeStatus='1'/></ANSWERS>");
    QByteArray types, channels;
    for (const QByteArray code : {"MIDPX", "MO", "PL", "SLO", "SMO"}) {
      const QByteArray row = "<ROW Exchange='USEX' OrdType='" + code;
      types += row + (code.endsWith("MO") ? "'/>" : "' IsPriceRequired='Y'/>");
      channels += row + "' Channel='1' Active='Y'/>";
    }
    file("ORDERTYPE_LISTALL", "<ANSWERS>" + types + "</ANSWERS>");
    file("ORDERTYPECHANNEL_LISTSEARCH", "<ANSWERS>" + channels + "</ANSWERS>");
    file("TIMEINFORCE_LISTALL", "<ANSWERS><ROW Exchange='USEX' TimeInForce='DAY'/></ANSWERS>");
    file("TIMEINFORCECHANNEL_LISTSEARCH",
         "<ANSWERS><ROW Exchange='USEX' TimeInForce='DAY' Channel='1' Active='Y'/></ANSWERS>");
    file("EXCHANGE_PXPRECISION_LISTALL",
         "<ANSWERS><ROW Exchange='USEX' FromPrice='1' ToPrice='9999' PxPrecision='2'/></ANSWERS>");
    file("SPREADTABLE_LISTALL",
         "<ANSWERS><ROW Exchange='USEX' SpreadTableCode='1' FromPrice='0.01' ToPrice='9999' SpreadValue='0.01'/>"
         "</ANSWERS>");
    gate.answers["SYMBOL_LISTSINGLE"] =
        "<ANSWER Symbol='ACRN' Exchange='USEX' SymbolShortName='ACORN' Currency='USD' LotSize='1' SpreadTableCode='1' "
        "SecurityType='CS'/>";
    gate.answers["BALANCESFORNEWORDERS"] =
        "<ANSWER Symbol='ACRN' Exchange='USEX' SecurityType='CS' RTNom='12.3456' DlyNom='12' ClosingPrice='11'/>";
    app.mainFrame().SetZoneAccess(false, true, true);
    settleAll();
  }

  // With 1 of ACRN at 12.34.
  PadControls filledGlobalPad(WindowKind kind) {
    const PadControls pad = openPad(kind);
    enter(pad.code(), "acrn");
    settleAll();
    return pad;
  }
  void bindGlobalKey(const char* key, const char* action) {
    setOption("HV_KEYSTROKE_GLOBAL_ORDERENTRY", (QByteArray(key) + "," + action + ";").constData());
  }
};
