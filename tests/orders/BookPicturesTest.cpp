// Pictures of the order book on a busy day, for the eye: build/pictures/orders.
#include <QDir>

#include "orders/BookFixture.h"
#include "orders/book/COrderBookAlert.h"

namespace {

const QString kFolder = QStringLiteral(HALVEX_BINARY_DIR "/pictures/orders/");

class BookPictures : public BookFixture {
 protected:
  BookPictures() {
    EXPECT_TRUE(QDir().mkpath(kFolder));
    const std::tuple<const char*, const char*, const char*> symbols[] = {
        {"00386", "NORTH SEA OIL", "北海石油"},      {"00728", "PEARL RIVER POWER", "珠江電力"},
        {"00914", "LION ROCK CEMENT", "獅子山水泥"}, {"00941", "TELEWAVE", "電波通訊"},
        {"01186", "HARBOUR BANK", "海港銀行"},       {"01810", "BRIGHT DEVICES", "明亮電子"},
        {"02007", "GREEN HILL LAND", "綠丘置地"},    {"02331", "SOUTHERN TEXTILE", "南方紡織"},
        {"03690", "FERRY FOODS", "渡輪食品"},        {"08102", "MIDLEVELS BIOTECH", "半山生物科技"}};
    for (const auto& [code, name, chinese] : symbols)
      file("SYMBOL_LISTSINGLE", QByteArray("<ANSWER Exchange='HKG' Symbol='") + code + "' SymbolShortName='" + name +
                                    "' Name1='" + chinese + "' LotSize='500' SpreadTableCode='1'/>");
    const struct {
      char side;
      int status;
      const char* more;
    } orders[] = {
        {'B', 402, "Symbol='02007' Price='4.11' OrderQty='10000' LeaveQty='0'"},
        {'B', 801, "Symbol='03690' Price='117.9' OrderQty='700' CumQty='700' LeaveQty='0' ExecutedPrice='117.9' NetAmt='82530'"},
        {'S', 301, "Symbol='03690' Price='118.3' OrderQty='700' LeaveQty='700'"},
        {'B', 101, "Symbol='00728' Price='40.8' OrderQty='1000' LeaveQty='1000' TimeInForce='GT'"},
        {'S', 801, "Symbol='00941' Price='71.85' OrderQty='2500' CumQty='2500' LeaveQty='0' ExecutedPrice='71.85' NetAmt='179625'"},
        {'B', 311, "Symbol='02018' Price='22.35' OrderQty='3000' LeaveQty='3000'"},
        {'B', 301, "Symbol='01810' Price='16.98' OrderQty='12000' LeaveQty='12000'"},
        {'S', 402, "Symbol='00914' Price='18.5' OrderQty='6000' LeaveQty='0'"},
        {'B', 209, "Symbol='00941' Price='71.6' OrderQty='8000' LeaveQty='8000'"},
        {'S', 601, "Symbol='02331' Price='7.9' OrderQty='16000' CumQty='6000' LeaveQty='10000' ExecutedPrice='7.9' NetAmt='47400'"},
        {'B', 801, "Symbol='00386' Price='4.72' OrderQty='50000' CumQty='50000' LeaveQty='0' ExecutedPrice='4.72' NetAmt='236000'"},
        {'B', 501, "Symbol='02007' Price='4.16' OrderQty='30000' LeaveQty='30000' TriggerPx='4.1' StatusFlag='NNN2'"},
        {'S', 301, "Symbol='01186' Price='1070' OrderQty='400' LeaveQty='400'"},
        {'B', 401, "Symbol='08102' Price='0.255' OrderQty='400000' LeaveQty='0' RejectReason='Exceeds the credit limit'"},
        {'B', 101, "Symbol='03968' Price='33.05' OrderQty='5000' LeaveQty='5000' StatusFlag='NNNNNNNNNNNNNNH'"},
        {'S', 801, "Symbol='00728' Price='41.3' OrderQty='1500' CumQty='1500' LeaveQty='0' ExecutedPrice='41.3' NetAmt='61950'"},
        {'B', 201, "Symbol='02331' Price='7.83' OrderQty='20000' LeaveQty='20000'"},
        {'S', 321, "Symbol='00914' Price='18.42' OrderQty='10000' LeaveQty='10000'"},
        {'B', 601, "Symbol='01186' Price='1062.5' OrderQty='1200' CumQty='400' LeaveQty='800' ExecutedPrice='1062.5' NetAmt='425000'"},
        {'B', 301, "Symbol='00728' Price='41.25' OrderQty='2000' LeaveQty='2000'"}};
    int number = 88194;
    for (const auto& o : orders) addOrder(++number, o.side, o.status, o.more);
    pushOrder("PUSH_ORD_MOD_REJ", 88208, "Status='401' Price='0.255' OrderQty='400000'");
    pushOrder("PUSH_ORD_MOD_REJ", 88211, "Status='201' Price='7.83' OrderQty='20000' LeaveQty='20000'");
    file("ORDERS_FILL_LISTBYACCOUNTID",
         "<ANSWERS><ROW OrderNo='88213' SeqNo='1' FillQty='400' Price='1062.5' Status='1' CounterPartyID='1234'/>"
         "<ROW OrderNo='88210' SeqNo='1' FillQty='1500' Price='41.3' Status='1' CounterPartyID='1234'/></ANSWERS>");
    app.m_mainStorage.accounts.SetSetting(
        "HV_KEYSTROKE_ORDERBOOK", "F9,REFRESH;F2,DETAIL;Delete,CANCEL;F3,MODIFYPRICE;F7,NOTED;");
    app.m_mainStorage.accounts.SetSetting("HV_POS_OrdBkHK_0", "0,0,530,1436;0;S");
    app.m_mainStorage.options.LoadFromSettings();
    app.mainFrame().resize(1440, 900);
  }

  void save(QWidget& window, const char* name, int language, int zoom) {
    settle();
    EXPECT_TRUE(window.grab().save(kFolder + QStringLiteral("%1-%2-%3.png").arg(QLatin1String(name)).arg(language).arg("SML"[zoom])));
  }
};

TEST_F(BookPictures, ABusyDayInTwoLanguagesAtThreeSizes) {
  app.m_nUserLevel = 2;
  for (const int language : {0, 1}) {
    app.m_pLogonInfo->Language = language;
    openBook();
    select({88212});
    for (const int zoom : {0, 1, 2}) {
      book->SetZoomType(zoom);
      book->ApplyZoom();
      save(*book->GetParentFrame(), "book", language, zoom);
    }
  }
}

TEST_F(BookPictures, WhatWasRefused) {
  app.m_nUserLevel = 2;
  openBook();
  for (const int language : {0, 1}) {
    app.m_pLogonInfo->Language = language;
    for (const int zoom : {0, 2}) {
      COrderBookAlert list(nullptr, zoom);
      inNextDialog([&](QWidget& dialog) {
        save(dialog, "refused", language, zoom);
        static_cast<QDialog&>(dialog).reject();
      });
      list.exec();
    }
  }
}

}  // namespace
