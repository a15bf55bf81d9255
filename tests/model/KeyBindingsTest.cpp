#include <gtest/gtest.h>

#include "model/options/KeyBindings.h"

TEST(KeyBindings, ReadsTheKeysThatAreSeparatorsThemselves) {
  const struct {
    const char* text;
    QList<KeyBinding> bindings;
  } cases[] = {
      {"F2,ORDERBOOK;,MINIQUOTE;", {{"F2", "ORDERBOOK"}, {";", "MINIQUOTE"}}},
      {";,PLACEORDER;", {{";", "PLACEORDER"}}},
      {",,PLACEORDER;", {{",", "PLACEORDER"}}},
      {"Ctrl+,,PLACEORDER;", {{"Ctrl+,", "PLACEORDER"}}},
      {"Ctrl+;,PLACEORDER;", {{";", "PLACEORDER"}}},
      {"F2,;F3,SELLINPUT;F4;;;Alt+1,BUYINPUT", {{"F3", "SELLINPUT"}, {"Alt+1", "BUYINPUT"}}},
      {"Esc,CANCEL;Ctrl,ORDERBUY;Ctrl+Shift,ORDERSELL;Shift+Esc,REFRESH",
       {{"Esc", "CANCEL"}, {"Shift+Esc", "REFRESH"}}},
      {"", {}},
  };
  for (const auto& c : cases) EXPECT_EQ(ReadKeyBindings(c.text), c.bindings) << c.text;
}

TEST(KeyBindings, WritesWhatItReads) {
  const QString text = "F2,BUYINPUT;,,ORDERBOOK;;,CANCEL;";
  EXPECT_EQ(WriteKeyBindings(ReadKeyBindings(text)), text);
}

TEST(KeyBindings, GivesAKeyToTheLaterActionAndKeepsBothCaptions) {
  const KeyBindings keys(ReadKeyBindings("F2,BUY;F2,SELL;"));
  EXPECT_EQ(keys.action("F2"), "SELL");
  EXPECT_EQ(keys.key("BUY"), "F2");
  EXPECT_EQ(keys.key("SELL"), "F2");
  EXPECT_EQ(keys.action("F3"), "");
}
