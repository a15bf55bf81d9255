#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "core/AppMessages.h"
#include "orders/OrdersFixture.h"
#include "orders/entry/COrderTicketView.h"
#include "shell/windows/Broadcast.h"

namespace {

class PadTest : public OrdersFixture {
 protected:
  COrderTicketView* openPad(WindowKind kind) {
    auto* pad = open<COrderTicketView>(kind);
    settleAll();
    sent();
    return pad;
  }
  static CSymbolEdit& code(QWidget& pad) { return *pad.findChild<CSymbolEdit*>(); }
  static CFloatEdit& price(QWidget& pad) { return *pad.findChildren<CFloatEdit*>()[0]; }
  static CFloatEdit& quantity(QWidget& pad) { return *pad.findChildren<CFloatEdit*>()[1]; }
  static QPushButton* button(QWidget& pad, const QString& word) {
    for (QPushButton* button : pad.findChildren<QPushButton*>())
      if (button->text().startsWith(word) && button->isVisible()) return button;
    return nullptr;
  }
  static QPushButton* lock(QWidget& pad, const QString& tip) {
    for (QPushButton* button : pad.findChildren<QPushButton*>())
      if (button->toolTip() == tip) return button;
    return nullptr;
  }
  void enterCode(COrderTicketView& pad, const QString& text) {
    code(pad).setFocus();
    type(text);
    press(Qt::Key_Tab);
    settleAll();
  }
};

TEST_F(PadTest, ACodeBringsItsInstrumentPriceAndOneLot) {
  COrderTicketView* pad = openPad(WindowKind::OrderInputQuickHKG);
  enterCode(*pad, "728");
  EXPECT_EQ(code(*pad).text(), "00728");
  EXPECT_EQ(sent(), QStringList({"SYMBOL_LISTSINGLE", "BALANCESFORNEWORDERS"}));
  EXPECT_EQ(price(*pad).value(), 41.25);
  EXPECT_EQ(quantity(*pad).value(), 500);
  code(*pad).setFocus();
  press(Qt::Key_Tab);
  settleAll();
  EXPECT_TRUE(sent().isEmpty()) << "nothing has changed";
}

TEST_F(PadTest, EveryPadPlacesAnOrderByTheKeyboardAlone) {
  const struct {
    WindowKind kind;
    const char* side;  // typed into the list of sides, where there is one
    const char* word;
  } pads[] = {{WindowKind::OrderInputQuickHKG, "", "Buy"},
              {WindowKind::OrderInputHKG, "", "Buy"},
              {WindowKind::OrderInputLongHKG, "B", "Buy"},
              {WindowKind::OrderInputOCO, "B", "Buy"}};
  for (const auto& c : pads) {
    gate.requests.clear();
    COrderTicketView* pad = openPad(c.kind);
    enterCode(*pad, "728");
    if (*c.side) {
      pad->focusField(PadField::Side, false);
      type(c.side);
    }
    QPushButton* buy = button(*pad, c.word);
    ASSERT_TRUE(buy) << int(c.kind);
    buy->setFocus();
    press(Qt::Key_Space);
    const QString order = lastRequest("ORDERS_CREATE");
    EXPECT_TRUE(order.contains(R"(Symbol="00728" BuySell="B" Qty="500" Price="41.2500" OrderType="LL")"))
        << qPrintable(order);
    settleAll();
    EXPECT_EQ(price(*pad).value(), 0) << "an accepted order clears the pad";
    pad->GetParentFrame()->closeFrame();
  }
}

TEST_F(PadTest, APriceKeyFillsTheBestPriceAndSendsAtOnce) {
  bindKey("F5", "BBESTASKSEND");
  COrderTicketView* pad = openPad(WindowKind::OrderInputHKG);
  enterCode(*pad, "728");
  press(Qt::Key_F5);
  settleAll();
  const QString order = lastRequest("ORDERS_CREATE");
  EXPECT_TRUE(order.contains(R"(BuySell="B" Qty="500" Price="41.3000")")) << qPrintable(order);
  gate.requests.clear();
  press(Qt::Key_F5);
  settleAll();
  EXPECT_TRUE(gate.requests.isEmpty()) << "an empty pad has nothing to ask for";
}

TEST_F(PadTest, AHoldingThatIsNotThereIsNotSold) {
  bindKey("F6", "SHBESTBIDSEND");
  COrderTicketView* pad = openPad(WindowKind::OrderInputHKG);
  enterCode(*pad, "728");
  press(Qt::Key_F6);
  settleAll();
  EXPECT_EQ(price(*pad).value(), 0);
  EXPECT_EQ(quantity(*pad).value(), 0);
  EXPECT_TRUE(lastRequest("ORDERS_CREATE").isEmpty());
}

TEST_F(PadTest, LocksHoldAndMarksSurviveAnOrder) {
  app.m_nUserLevel = 2;
  COrderTicketView* pad = openPad(WindowKind::OrderInputQuickHKG);
  enterCode(*pad, "728");
  // The price is locked; the instrument is marked to be kept.
  lock(*pad, "Lock Price")->click();
  QTest::mouseDClick(pad->findChildren<PadLabel*>()[0], Qt::LeftButton);
  pad->StepPrice(true);
  EXPECT_EQ(price(*pad).value(), 41.25);
  pad->SubmitOrder(SellSide);
  EXPECT_TRUE(lastRequest("ORDERS_CREATE").contains(R"(BuySell="S")"));
  settleAll();
  EXPECT_EQ(code(*pad).text(), "00728");
  EXPECT_EQ(price(*pad).value(), 41.25);
  EXPECT_EQ(quantity(*pad).value(), 0);
  pad->ClearPad();
  EXPECT_EQ(code(*pad).text(), "");
  EXPECT_EQ(price(*pad).value(), 41.25);
}

TEST_F(PadTest, ARefusalKeepsWhatWasTypedAndGoesToTheField) {
  const struct {
    const char* answer;
    const char* text;  // in the alert
    bool atPrice;
  } cases[] = {
      {"<ERRORS><ROW ErrNo='50326'/></ERRORS>", "Exceed Allowed Odd Lot Price", true},
      {"<ERROR ErrNo='1' ErrDesc='no credit'/>", "no credit", false},
      {"<ANSWERS><ROW OrderNo='1' Code='X9'/></ANSWERS>", "X9 - Please contact Customer Service", false},
  };
  COrderTicketView* pad = openPad(WindowKind::OrderInputHKG);
  enterCode(*pad, "728");
  for (const auto& c : cases) {
    gate.answers["ORDERS_CREATE"] = c.answer;
    pad->StepQuantity(true);  // another order each time
    const double wanted = quantity(*pad).value();
    QString told;
    inNextDialog([&told](QWidget& dialog) {
      for (const QLabel* label : dialog.findChildren<QLabel*>()) told += label->text() + u' ';
      static_cast<QDialog&>(dialog).accept();
    });
    pad->SubmitOrder(BuySide);
    settleAll();
    EXPECT_TRUE(told.contains(QLatin1String(c.text))) << qPrintable(told);
    EXPECT_EQ(quantity(*pad).value(), wanted);
    EXPECT_EQ(app.mainFrame().focusWidget(), c.atPrice ? &price(*pad) : &quantity(*pad)) << c.answer;
  }
}

TEST_F(PadTest, AnOrderFromAnotherWindowWaitsForItsInstrumentAndTheLastOneWins) {
  COrderTicketView* pad = openPad(WindowKind::OrderInputHKG);
  pad->FillOrder({.exchange = "HKG", .symbol = "00005", .quantity = 800, .price = 60, .side = BuySide});
  pad->FillOrder(
      {.exchange = "HKG", .symbol = "00728", .isHeld = true, .quantity = 1000, .price = 41.3, .side = SellSide});
  gate.takeAnswer();  // the first one's comes too late to matter
  settleAll();
  EXPECT_EQ(code(*pad).text(), "00728");
  EXPECT_EQ(price(*pad).value(), 41.3);
  EXPECT_EQ(quantity(*pad).value(), 1000);
  EXPECT_FALSE(button(*pad, "Buy")->isEnabled());
  EXPECT_TRUE(button(*pad, "Sell")->isEnabled());
}

TEST_F(PadTest, TheUserConfirmsTheOrderThatIsSent) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  COrderTicketView* pad = openPad(WindowKind::OrderInputHKG);
  enterCode(*pad, "728");
  inNextDialog([&](QWidget& dialog) {
    price(*pad).SetValue(99);  // whatever arrives meanwhile
    static_cast<QDialog&>(dialog).accept();
  });
  pad->SubmitOrder(BuySide);
  EXPECT_TRUE(lastRequest("ORDERS_CREATE").contains(R"(Price="41.2500")"));
  EXPECT_TRUE(lastRequest("ORDERS_CREATE").contains(R"(ConfirmBox="1")"));
  gate.requests.clear();
  inNextDialog([](QWidget& dialog) { static_cast<QDialog&>(dialog).reject(); });
  pad->SubmitOrder(SellSide);
  EXPECT_TRUE(gate.requests.isEmpty());
}

TEST_F(PadTest, WithoutAConnectionTheUserLearnsThatNothingWasSent) {
  COrderTicketView* pad = openPad(WindowKind::OrderInputHKG);
  enterCode(*pad, "728");
  gate.connected = false;
  QString told;
  inNextDialog([&told](QWidget& dialog) {
    for (const QLabel* label : dialog.findChildren<QLabel*>()) told += label->text();
    static_cast<QDialog&>(dialog).accept();
  });
  pad->SubmitOrder(BuySide);
  EXPECT_TRUE(told.contains("Nothing was sent")) << qPrintable(told);
}

TEST_F(PadTest, ALinkThatIsLostBeforeTheAnswerLeavesTheOrderInDoubt) {
  COrderTicketView* pad = openPad(WindowKind::OrderInputHKG);
  enterCode(*pad, "728");
  pad->SubmitOrder(BuySide);
  gate.forgetAnswers();
  gate.requests.clear();
  QString told;
  inNextDialog([&told](QWidget& dialog) {
    for (const QLabel* label : dialog.findChildren<QLabel*>()) told += label->text();
    static_cast<QDialog&>(dialog).accept();
  });
  for (int i = 0; i < 2; ++i) broadcastToChildren(app.mainFrame().desktop(), WM_APP_API_DISCONNECTED);
  settleAll();
  EXPECT_TRUE(told.contains("check the order book")) << qPrintable(told);
  EXPECT_EQ(quantity(*pad).value(), 500) << "what was typed stays";
  EXPECT_TRUE(gate.requests.isEmpty()) << "nothing is sent by itself";
}

}  // namespace
