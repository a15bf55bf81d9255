#include "prefs/hotkeys/HotkeyBindings.h"

#include <gtest/gtest.h>

#include "trading/PriceWord.h"

namespace {

const UserRights kBeginner, kSkilled{.level = 1}, kExpert{.level = 2, .bothZones = true};
const UserRights kBeginnerWithQuotes{.quoteProvider = "MegaHub"};

QString wordsIn(const HotkeyRows& rows, HotkeyRow::State state) {
  QStringList words;
  for (const HotkeyRow& row : rows)
    if (row.state == state) words << row.word;
  return words.join(u' ');
}

}  // namespace

TEST(HotkeyBindings, WhatIsLeftOfAStoredTextAfterApply) {
  const HotkeyRows windows = windowRows(Zone::HongKong, kBeginner), buy = priceWordRows(PriceKeyPage::Buy, kExpert);
  const char* prices = "F6,B2NDBID;F7,B9THASK;F8,STLMAXB;F5,BBESTBID;";
  const struct {
    const char* what;
    HotkeyRows rows;
    const char *stored, *saved;
  } cases[] = {
      {"nothing", windows, "", ""},
      {"in the order of the page", buy, prices, "F5,BBESTBID;F6,B2NDBID;F7,B9THASK;F8,STLMAXB;"},
      {"hidden and locked rows stay", windows, "F1,AIORDER;F2,MINIQUOTE;F3,LOCKLAYOUT;F4,SWITCHEXCHANGE;",
       "F2,MINIQUOTE;F3,LOCKLAYOUT;F4,SWITCHEXCHANGE;F1,AIORDER;"},
      {"damaged", windows, ";;F2,;rubbish;F3,ORDERBOOK;F4,OFANEWERVERSION;F5,placeorder;F6,ODDLOT",
       "F3,ORDERBOOK;F6,ODDLOT;"},
      {"the later of two", windows, "F2,ORDERBOOK;F3,ORDERBOOK;", "F3,ORDERBOOK;"},
      {"keys that part entries", windows, ";,BUYINPUT;,,SELLINPUT;Ctrl+,,ORDERBOOK;",
       ";,BUYINPUT;,,SELLINPUT;Ctrl+,,ORDERBOOK;"},
      {"of the global zone", windows, "F2,CASHBALANCE;", ""},
      {"carried by the global page", windowRows(Zone::Global, kExpert),
       "F1,PLACEORDER2;F2,CASHBALANCE;F3,MINIQUOTE;F4,BUYAUTO;", "F1,PLACEORDER2;F2,CASHBALANCE;F3,MINIQUOTE;"},
      {"Hong Kong's order types", orderEntryRows(Zone::Global), "F1,EL;F2,ORDERSELL;F3,ORDERBUY;F4,REFRESH;",
       "F3,ORDERBUY;F2,ORDERSELL;"},
      {"carried by the global book", orderBookRows(Zone::Global, kBeginner), "F1,MODBESTBID;F2,MODIFYINCLOT;",
       "F2,MODIFYINCLOT;F1,MODBESTBID;"},
      {"of another side", buy, "F1,SBESTBIDM8SEND;F2,BBESTBIDM8SEND;", ""},
      {"no expert: the best prices", priceWordRows(PriceKeyPage::Buy, kSkilled), prices, "F5,BBESTBID;"},
      {"though they are locked", priceWordRows(PriceKeyPage::Buy, kBeginner), prices, "F5,BBESTBID;"},
      {"with quotes: all that can be changed", priceWordRows(PriceKeyPage::Buy, kBeginnerWithQuotes), prices,
       "F5,BBESTBID;F6,B2NDBID;F8,STLMAXB;"},
  };
  for (const auto& c : cases) {
    HotkeyBindings bindings;
    bindings.LoadKeystrokes(c.rows, c.stored);
    EXPECT_EQ(bindings.BuildKeystrokes().join(u'|').toStdString(), c.saved) << c.what;
  }
}

TEST(HotkeyBindings, OnlyKeysThatAreSavedStandInTheWay) {
  for (const UserRights& rights : {kSkilled, kExpert}) {
    HotkeyBindings bindings;
    bindings.LoadKeystrokes(orderEntryRows(Zone::HongKong), "F5,ORDERBUY;");
    bindings.LoadKeystrokes(priceWordRows(PriceKeyPage::Buy, rights), "F5,B9THBID;");
    EXPECT_EQ(bindings.otherOwners("ORDERBUY", "F5"), rights.isExpert() ? QStringList{"B9THBID"} : QStringList());
    EXPECT_EQ(bindings.firstDuplicate(), rights.isExpert() ? "F5" : "");
  }
}

TEST(HotkeyRows, FollowTheUsersRights) {
  using enum HotkeyRow::State;
  const UserRights mayIncrease{.level = 2, .mayIncreaseQuantity = true};
  const std::pair<QString, const char*> cases[] = {
      {wordsIn(windowRows(Zone::HongKong, kBeginner), Locked), "NEXTORDERWINDOW NEXTORDERBOOK LOCKLAYOUT"},
      {wordsIn(windowRows(Zone::HongKong, kSkilled), Hidden),
       "MINIQUOTE SWITCHEXCHANGE AIORDER NEXTAIORDER AIORDERCONTROLLER"},
      {wordsIn(windowRows(Zone::Global, kExpert), Hidden), "PLACEORDER2 MINIQUOTE"},
      {wordsIn(orderBookRows(Zone::HongKong, kBeginner), Open),
       "REFRESH DETAIL MODIFYPRICE MODIFYQTY CANCEL RELEASE HIDDEN AVERAGE NOTED CHANGETAB"},
      {wordsIn(orderBookRows(Zone::HongKong, kExpert), Hidden), "MODIFYINCLOT"},
      {wordsIn(orderBookRows(Zone::HongKong, {.level = 1, .mayIncreaseQuantity = true}), Hidden), "MODIFYINCLOT"},
      {wordsIn(orderBookRows(Zone::Global, mayIncrease), Hidden), "MODIFYINCLOT MODBESTBID MODBESTASK"},
      {wordsIn(priceWordRows(PriceKeyPage::Sell, kBeginner), Open), ""},
      {wordsIn(priceWordRows(PriceKeyPage::Sell, {.quoteProvider = "megahub"}), Open), ""},
      {wordsIn(priceWordRows(PriceKeyPage::SellHolding, kSkilled), Open), "SHBESTBID SHBESTASK"},
      {wordsIn(priceWordRows(PriceKeyPage::Sell, kBeginnerWithQuotes), Locked), ""},
  };
  for (const auto& [words, expected] : cases) EXPECT_EQ(words.toStdString(), expected);
}

// A word that is put together wrongly would be a key that does nothing, or sends what it should only fill in.
TEST(HotkeyRows, TheMainWindowUnderstandsThePriceWords) {
  const std::pair<PriceKeyPage, size_t> pages[] = {
      {PriceKeyPage::Buy, 47}, {PriceKeyPage::Sell, 49}, {PriceKeyPage::SellHolding, 36}};
  for (const auto& [words, count] : pages) {
    const HotkeyRows rows = priceWordRows(words, kExpert);
    EXPECT_EQ(rows.size(), count);
    for (const HotkeyRow& row : rows) {
      const bool isThePadsOwn = row.word.contains(QRegularExpression("^STL|[PM](8|10)"));
      if (row.state == HotkeyRow::Hidden || isThePadsOwn) continue;
      EXPECT_TRUE(parsePriceWord(row.word)) << row.word.toStdString();
    }
  }
}
