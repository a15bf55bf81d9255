#include <QScrollBar>

#include "controls/grid/GridView.h"
#include "core/AppMessages.h"
#include "orders/ChangeFixture.h"
#include "orders/change/COrderModifyDlg.h"
#include "orders/change/COrderModifyGroupDlg.h"
#include "orders/change/ChangeRequests.h"
#include "orders/change/OrderFacts.h"
#include "orders/change/OrderLookups.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/KeyMessage.h"
#include "platform/windows/KeyboardPlace.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "support/AlertWatch.h"
#include "support/Dialogs.h"
#include "support/Files.h"
#include "support/Hands.h"
#include "support/Listener.h"

namespace {

constexpr char kPrice[] = "Price", kQuantity[] = "Quantity", kTrigger[] = "New Trigger Px", kOco[] = "New Price";

class ChangeOrderTest : public ChangeFixture {
 protected:
  static void confirm(QWidget& dialog) { button(dialog, "Confirm").click(); }
  // By the dialog that opens for it. The answer is still to come.
  bool sendChange(const OrderChange& change) {
    inNextDialog([](QWidget& dialog) { confirm(dialog); });
    return changeOrder(order(), change);
  }
  static bool says(const QWidget& dialog, const QString& text) {
    return std::ranges::any_of(dialog.findChildren<QLabel*>(),
                               [&](const QLabel* label) { return label->isVisible() && label->text() == text; });
  }
};

TEST_F(ChangeOrderTest, TheDialogLeavesTheQuotesInSight) {
  struct Quotes : CProcessorView {};
  app.m_windows.provide<Quotes>(WindowKind::RealTimeQuoteView);
  app.mainFrame().resize(1366, 740);
  app.mainFrame().show();
  CChildFrame& quotes = *app.m_windows.openOrRaise(WindowKind::RealTimeQuoteView);
  quotes.setPlace({594, 0, 770, 240});
  settle();
  inNextDialog([&](QWidget& dialog) {
    const QRect place(dialog.mapToGlobal(QPoint()), dialog.size());
    EXPECT_FALSE(place.intersects({quotes.mapToGlobal(QPoint()), quotes.size()}));
    EXPECT_TRUE(app.mainFrame().geometry().contains(place));
    dialog.close();
  });
  changeOrder(order(), {});
}

TEST_F(ChangeOrderTest, AClickOnTheNameOfAFieldLeadsIntoIt) {
  COrderModifyDlg dialog(order(), {});
  show(dialog);
  for (const char* name : {kQuantity, kPrice}) {
    for (const QLabel* label : dialog.findChildren<QLabel*>()) {
      if (label->text() != QLatin1String(name)) continue;
      hands::click(label->mapToGlobal(label->rect().center()));
    }
    EXPECT_EQ(dialog.focusWidget(), &field(dialog, name));
    EXPECT_TRUE(field(dialog, name).hasSelectedText());
  }
}

// Over a slow line, the digits that follow the key for the dialog may be read together with it.
TEST_F(ChangeOrderTest, ThePriceMovesByTicksAndTheQuantityByLots) {
  COrderModifyDlg dialog(order(), {});
  show(dialog);
  CFloatEdit &price = field(dialog, kPrice), &quantity = field(dialog, kQuantity);
  EXPECT_EQ(dialog.focusWidget(), &price);
  pressIn(dialog, Qt::Key_Up);
  EXPECT_EQ(price.value(), 41.3);
  pressIn(dialog, Qt::Key_Return);
  EXPECT_EQ(dialog.focusWidget(), &quantity) << "Enter moves on";
  EXPECT_TRUE(gate.requests.isEmpty());

  for (const double typed : {2000, 2001}) {
    quantity.SetValue(typed);
    pressIn(dialog, Qt::Key_Plus, Qt::KeypadModifier);
    EXPECT_EQ(quantity.value(), 2000) << "nobody gets more than they ordered";
  }
  for (const double expected : {1500, 1000, 500, 500}) {
    pressIn(dialog, Qt::Key_Down);
    EXPECT_EQ(quantity.value(), expected) << "never below what is filled";
  }
  pressIn(dialog, Qt::Key_1);
  pressIn(dialog, Qt::Key_Period, Qt::KeypadModifier);
  EXPECT_EQ(quantity.value(), 1000);

  confirm(dialog);
  EXPECT_EQ(lastRequest("ORDERS_REQUEST_MODIFY"),
            R"(<ORDERS_REQUEST_MODIFY OrderNo="88214" Qty="1000" Price="41.3000" Channel="1" PreRiskCheck="0" )"
            R"(RiskReason="" Skill="N" Priority="5" TriggerPx="" OCOPx="" OCOTrigPx="" />)");
  confirm(dialog);
  EXPECT_EQ(gate.requests.size(), 1) << "one click, one change";
  EXPECT_EQ(dialog.result(), QDialog::Accepted);
}

TEST_F(ChangeOrderTest, ACancellationSaysSoAndDoesNotLookLikeAPurchase) {
  const auto look = [this](QWidget&& dialog) {
    show(dialog);
    EXPECT_TRUE(says(dialog, "Cancel Order"));
    EXPECT_FALSE(says(dialog, "Buy"));
    EXPECT_TRUE(dialog.findChild<GridView*>()->csvLines().contains("Buy/Sell,Buy"));
  };
  look(COrderModifyDlg(order(), {.what = OrderChange::Cancel}));
  look(COrderModifyGroupDlg(order(), {.what = OrderChange::Cancel}));
}

TEST_F(ChangeOrderTest, AfterARefreshTheNewTriggerPriceIsSentBack) {
  setOrder({{"StatusFlag", "NNN1"}, {"TriggerPx", "42"}, {"OCOPx", "39"}, {"OCOTrigPx", "39"}});
  file("ORDERS_LISTBYACCOUNTID",
       "<ANSWERS><ROW OrderNo='88215' VersionNo='2' Status='501' StatusFlag='NNN1' Price='41.25' OrderQty='2000' "
       "TriggerPx='43' OCOPx='38'/></ANSWERS>");
  EXPECT_EQ(order().OCOPx, 38);
  EXPECT_EQ(order().OCOTrigPx, 39) << "the row does not have it";
  COrderModifyDlg dialog(order(), {.what = OrderChange::Quantity, .quantity = 1000});
  confirm(dialog);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_MODIFY").contains(R"(TriggerPx="43.000")"));
}

TEST_F(ChangeOrderTest, TheSymbolOfATriggerIsAskedForWhenItIsMissing) {
  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='00011' Exchange='HKG' LotSize='100' SpreadTableCode='1'/>";
  setOrder({{"StatusFlag", "NNN1"}, {"TriggerPx", "90"}}).TriggerSymbol = "00011";  // as a push brings it
  COrderModifyDlg dialog(order(), {.what = OrderChange::Quantity, .quantity = 1000});
  settleAll();
  EXPECT_EQ(told([&] { confirm(dialog); }), "");
  EXPECT_NE(lastRequest("ORDERS_REQUEST_MODIFY"), "");
}

TEST_F(ChangeOrderTest, ARefusalNamesTheFieldAndKeepsWhatWasTyped) {
  const struct {
    double price, quantity;
    const char* text;
    const char* field;
  } cases[] = {
      {41.25, 2000, "No change in new Price and Quantity", kPrice},
      {41.30, 499, "New Qty cannot less than Executed Quantity", kQuantity},
      {41.25, 2500, "Not allow to increase Quantity", kQuantity},
      {41.26, 2000, "Price not on spread", kPrice},
      {0, 2000, "Please fill-in Price", kPrice},
      {41.25, 1200, "Quantity is not a multiple of lot size", kQuantity},
  };
  COrderModifyDlg dialog(order(), {});
  show(dialog);
  for (const auto& c : cases) {
    field(dialog, kPrice).SetValue(c.price);
    field(dialog, kQuantity).SetValue(c.quantity);
    const QString text = told([&] { confirm(dialog); });
    EXPECT_EQ(text, c.text);
    EXPECT_EQ(field(dialog, kPrice).value(), c.price);
    EXPECT_EQ(field(dialog, kQuantity).value(), c.quantity);
    EXPECT_EQ(dialog.focusWidget(), &field(dialog, c.field)) << c.text;
    EXPECT_TRUE(button(dialog, "Confirm").isEnabled());
  }
  EXPECT_TRUE(gate.requests.isEmpty());
  field(dialog, kQuantity).SetValue(500);
  EXPECT_EQ(told([&] { confirm(dialog); }), "") << "what is filled may stay";
}

// The digits that follow belong to the price.
TEST_F(ChangeOrderTest, TheSecondOfTwoQuickEntersAtAMessageAboveLeavesNoField) {
  platform::TestClock clock;
  COrderModifyDlg dialog(order(), {});
  dialog.setModal(true);
  show(dialog);
  inNextDialog([&clock](QWidget& message) {
    awaitKeyboard(message);
    hands::hold(Qt::Key_Return, 0, "\r");
    EXPECT_TRUE(message.isVisible()) << "the second of a double Enter closes it unread";
    clock.advance(std::chrono::milliseconds(700));
    hands::hold(Qt::Key_Return, 0, "\r");
  });
  const platform::Turn byUser(platform::Turn::User);
  CAlertDlg::Show(Text::ConnectionBrokenAdvice);
  clock.advance(std::chrono::milliseconds(100));
  pressIn(dialog, Qt::Key_Return);
  EXPECT_EQ(dialog.focusWidget(), &field(dialog, kPrice));
  clock.advance(std::chrono::milliseconds(700));
  pressIn(dialog, Qt::Key_Return);
  EXPECT_EQ(dialog.focusWidget(), &field(dialog, kQuantity));
}

TEST_F(ChangeOrderTest, OnlyExpertsWithLeaveIncreaseTheQuantity) {
  app.m_nUserLevel = 2;
  setOption("HV_OPT_ALLOW_INC_QTY", "Y");
  file("GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingName='HV_AllowIncrementQty' SettingCategory='SYSTEM' SettingValue='Y'/></ANSWERS>");
  COrderModifyDlg dialog(order(), {.what = OrderChange::Quantity});
  show(dialog);
  pressIn(dialog, Qt::Key_Up);
  EXPECT_EQ(told([&] { confirm(dialog); }), "");
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_MODIFY").contains(R"(Qty="2500" Price="41.2500")"));
}

TEST_F(ChangeOrderTest, TheTriggerFollowsItsOwnInstrument) {
  const struct {
    const char* symbol;
    const char* price;
    double wanted;
    const char* refusal;
    const char* sent;
  } cases[] = {{"", "41.25", 41.26, "Trigger Price not on spread", "41.300"},
               {"", "41.25", 0, "Trigger Price not on spread", "41.300"},
               {"00005", "9.99", 9.995, "Trigger Price not on spread", "10.000"},
               {"HSI", "23456", 23457, "", "23457"}};
  for (const auto& c : cases) {
    setOrder({{"StatusFlag", "NNN1"}, {"TriggerSymbol", c.symbol}, {"TriggerPx", c.price}});
    COrderModifyDlg dialog(order(), {});
    show(dialog);
    CFloatEdit& trigger = field(dialog, kTrigger);
    trigger.SetValue(c.wanted);
    EXPECT_EQ(told([&] { confirm(dialog); }), c.refusal) << c.symbol;
    if (*c.refusal) {
      trigger.SetValue(QByteArray(c.price).toDouble());
      trigger.setFocus();
      pressIn(dialog, Qt::Key_Up);
      confirm(dialog);
    }
    EXPECT_TRUE(
        lastRequest("ORDERS_REQUEST_MODIFY").contains(QStringLiteral("TriggerPx=\"%1\"").arg(QLatin1String(c.sent))))
        << qPrintable(lastRequest("ORDERS_REQUEST_MODIFY"));
  }
}

TEST_F(ChangeOrderTest, OneOfTwoLegsHasOnePriceForBoth) {
  const std::string leg = std::string("NNN0") + std::string(43, 'N') + "S";
  setOrder({{"StatusFlag", leg}, {"OCOPx", "40"}, {"OCOTrigPx", "40.05"}});
  COrderModifyDlg dialog(order(), {});
  show(dialog);
  field(dialog, kOco).SetValue(39.5);
  confirm(dialog);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_MODIFY").contains(R"(TriggerPx="" OCOPx="39.500" OCOTrigPx="39.500")"))
      << qPrintable(lastRequest("ORDERS_REQUEST_MODIFY"));

  COrderModifyDlg triggered(
      setOrder({{"StatusFlag", "NNN1" + leg.substr(4)}, {"TriggerPx", "42"}, {"OCOPx", "40"}, {"OCOTrigPx", "40"}}),
      {});
  field(triggered, kTrigger).SetValue(43);
  confirm(triggered);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_MODIFY").contains(R"(TriggerPx="43.000" OCOPx="" OCOTrigPx="")"));

  setOrder({{"StatusFlag", leg + "NNNNY"}});
  EXPECT_FALSE(has(COrderModifyDlg(order(), {}), kOco)) << "the other leg has been reached";
}

TEST_F(ChangeOrderTest, AnUnchangeablePriceIsLockedAndNotProposed) {
  setOrder({{"OrdType", "AO"}, {"Price", "0"}});
  COrderModifyDlg dialog(order(), {.what = OrderChange::Price, .price = 42});
  show(dialog);
  EXPECT_EQ(field(dialog, kPrice).value(), 0);
  EXPECT_TRUE(field(dialog, kPrice).isReadOnly());
  for (const char* again : {"", "after a refusal"}) {
    hands::type(QStringLiteral("400"));
    EXPECT_EQ(field(dialog, kQuantity).value(), 2000) << again;
    EXPECT_EQ(told([&] { confirm(dialog); }), "No change in new Price and Quantity");
  }
  field(dialog, kQuantity).setFocus();
  pressIn(dialog, Qt::Key_Down);
  EXPECT_EQ(told([&] { confirm(dialog); }), "");
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_MODIFY").contains(R"(Qty="1500" Price="0.0000")"));
}

TEST_F(ChangeOrderTest, AScreenReaderTellsTheOrderAndItsChangeWithTheButton) {
  const struct {
    OrderChange change;
    const char* spoken;
  } cases[] = {{{.what = OrderChange::Cancel}, "Buy 00728 2,000, PEARL RIVER POWER, Order Price 41.250"},
               {{.what = OrderChange::Price, .price = 41.3},
                "Buy 00728 2,000, PEARL RIVER POWER, Price 41.300, Quantity 2,000"}};
  for (const auto& [change, spoken] : cases) {
    COrderModifyDlg dialog(order(), change);
    show(dialog);
    EXPECT_EQ(dialog.focusWidget()->accessibleDescription().toStdString(), spoken);
  }
}

TEST_F(ChangeOrderTest, ACancelIsAskedForAndSent) {
  COrderModifyDlg dialog(order(), {.what = OrderChange::Cancel});
  show(dialog);
  EXPECT_FALSE(has(dialog, kPrice));
  pressIn(dialog, Qt::Key_Return);
  EXPECT_EQ(lastRequest("ORDERS_REQUEST_CANCEL"),
            R"(<ORDERS_REQUEST_CANCEL OrderNo="88214" Channel="1" Skill="N" Priority="5" />)");
  EXPECT_EQ(dialog.result(), QDialog::Accepted) << "the next keys are for the next order";
}

TEST_F(ChangeOrderTest, AProposedPriceNeedsOnlyEnter) {
  inNextDialog([this](QWidget& dialog) {
    pressIn(dialog, Qt::Key_Return);
    settleAll();
  });
  EXPECT_TRUE(changeOrder(order(), {.what = OrderChange::Price, .price = 41.3}));
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_MODIFY").contains(R"(Qty="2000" Price="41.3000")"));
  inNextDialog([](QWidget& dialog) { pressIn(dialog, Qt::Key_Escape); });
  EXPECT_FALSE(changeOrder(setOrder(), {.what = OrderChange::Cancel}));
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_CANCEL").isEmpty());
}

// The next keys are for the next order.
TEST_F(ChangeOrderTest, ARefusedChangeIsANoteThatNamesWhatWasAskedForAndNoDialog) {
  platform::TestClock clock;
  AlertWatch alerts;
  gate.answers["ORDERS_REQUEST_MODIFY"] = "<ERRORS><ROW ErrNo='1' ErrDesc='too late'/></ERRORS>";
  EXPECT_TRUE(sendChange({.what = OrderChange::Price, .price = 41.5}));
  settleAll();
  clock.advance(std::chrono::seconds(5));
  EXPECT_EQ(alerts.take(), QStringList(QStringLiteral("Modify Order: Buy 00728 2,000 @ 41.5\ntoo late")));
  EXPECT_FALSE(alerts.stoppedUser);
  EXPECT_FALSE(platform::frontDialog());
}

TEST_F(ChangeOrderTest, APriceIsTypedOnWhileTheOrderWaitsForCredit) {
  COrderModifyDlg dialog(order(), {});
  show(dialog);
  hands::type(QStringLiteral("40"));
  pushOrder("PUSH_ORD_MOD_REQ_CRD", "Status='629'");
  ASSERT_TRUE(waitFor([&] { return !button(dialog, "Confirm").isEnabled(); }));
  hands::type(QStringLiteral(".5"));
  EXPECT_EQ(field(dialog, kPrice).value(), 40.5);
}

TEST_F(ChangeOrderTest, ARefusalLeavesThePriceWholeThatIsBeingTypedForTheNextOrder) {
  gate.answers["ORDERS_REQUEST_MODIFY"] = "<ERRORS><ROW ErrNo='1' ErrDesc='too late'/></ERRORS>";
  AlertWatch alerts;
  sendChange({.what = OrderChange::Price, .price = 41.5});
  COrderModifyDlg next(setOrder(), {.what = OrderChange::Price});
  next.setModal(true);
  show(next);
  CFloatEdit& price = field(next, kPrice);
  price.setFocus();
  hands::type(QStringLiteral("32"));
  answerAll();
  const auto* note = app.mainFrame().findChild<CInformationDlg*>();
  EXPECT_TRUE(note && !note->isModal());
  hands::type(QStringLiteral(".50"));
  EXPECT_EQ(price.value(), 32.5);
}

// It has not been made yet, so the order still shows what it was.
TEST_F(ChangeOrderTest, ASecondChangeGoesOnFromTheOneThatTheOrderDoesNotShowYet) {
  sendChange({.what = OrderChange::Price, .price = 41.5});
  inNextDialog([](QWidget& dialog) {
    EXPECT_EQ(field(dialog, kPrice).value(), 41.5);
    field(dialog, kQuantity).SetValue(1500);
    confirm(dialog);
  });
  EXPECT_TRUE(changeOrder(order(), {.what = OrderChange::Quantity}));
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_MODIFY").contains(R"(Qty="1500" Price="41.5000")"));

  EXPECT_TRUE(isAboutToChange(order())) << "a step would start from the old price";
  const auto goesOnFromIt = [this] {
    return isAboutToChange(order()) &&
           modifyRequest(order(), {.price = 41.6})->contains(R"(Qty="1500" Price="41.6000")") &&
           modifyRequest(order(), {.quantity = 1000})->contains(R"(Qty="1000" Price="41.5000")");
  };
  EXPECT_TRUE(goesOnFromIt());
  settleAll();
  EXPECT_TRUE(goesOnFromIt()) << "granted, but not made yet";
  pushOrder("PUSH_ORD_MOD_APP", "Price='41.25' OrderQty='2000' CumQty='500' LeaveQty='1500' Status='621'");
  EXPECT_TRUE(goesOnFromIt()) << "the exchange is at it";

  pushOrder("PUSH_ORD_MOD_APP", "Price='41.25' OrderQty='2000' CumQty='500' LeaveQty='1500' Status='623'");
  EXPECT_FALSE(isAboutToChange(order())) << "the exchange has refused it";
  EXPECT_TRUE(modifyRequest(order(), {.price = 41.6})->contains(R"(Qty="2000" Price="41.6000")"));
}

TEST_F(ChangeOrderTest, ALateAnswerToAnEarlierChangeBringsNoOldPriceBack) {
  sendChange({.what = OrderChange::Price, .price = 41.5});
  const CApiReplyData late = gate.takeAnswer();
  pushOrder("PUSH_ORD_MOD_APP", "Price='41.5' OrderQty='2000' CumQty='500' LeaveQty='1500' Status='601'");
  sendChange({.what = OrderChange::Price, .price = 41.6});
  settleAll();
  pushOrder("PUSH_ORD_MOD_APP", "Price='41.6' OrderQty='2000' CumQty='500' LeaveQty='1500' Status='601'");
  EXPECT_TRUE(modifyRequest(order(), {.quantity = 1000})->contains(R"(Qty="1000" Price="41.6000")"));
  EXPECT_FALSE(isAboutToChange(order()));
  app.m_router.OnApiReplyMessage(late);
  EXPECT_TRUE(modifyRequest(order(), {.quantity = 1500})->contains(R"(Qty="1500" Price="41.6000")"));
}

TEST_F(ChangeOrderTest, ALostLinkIsTold) {
  COrderModifyDlg dialog(order(), {.what = OrderChange::Price, .price = 41.5});
  show(dialog);
  gate.connected = false;
  EXPECT_TRUE(told([&] { confirm(dialog); }).contains("Nothing was sent"));
  EXPECT_TRUE(dialog.isVisible());
  EXPECT_TRUE(button(dialog, "Confirm").isEnabled());
  dialog.close();

  gate.connected = true;
  setOrder();  // the last one counts as acted on
  sendChange({.what = OrderChange::Price, .price = 41.5});
  gate.connected = false;
  gate.forgetAnswers();
  EXPECT_TRUE(told([&] {
                platform::post(app.mainFrame().targetId(), WM_APP_API_DISCONNECTED);
                settleAll();
              }).contains(app.GetText(Text::OrderChangeInDoubt)));
  gate.connected = true;
  settleAll();
  EXPECT_EQ(gate.requests.size(), 1) << "nothing is sent again by itself";
}

TEST_F(ChangeOrderTest, WhatTheUserHasNotChangedStaysAsTheOrderHasIt) {
  COrderModifyDlg dialog(order(), {.what = OrderChange::Quantity, .quantity = 1500});
  show(dialog);
  pushOrder("PUSH_ORD_MOD_APP",
            "Price='45' OrderQty='2000' CumQty='500' LeaveQty='1500' Status='601' StatusFlag='NNN0'");
  confirm(dialog);  // before the user can have seen it
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_MODIFY").contains(R"(Qty="1500" Price="45.0000")"));
}

TEST_F(ChangeOrderTest, AnOrderThatChangesUnderTheDialogIsShownAndCheckedAsItIs) {
  COrderModifyDlg dialog(order(), {});
  show(dialog);
  pushOrder("PUSH_ORD_MOD_APP",
            "Price='41.2' OrderQty='1500' CumQty='1000' LeaveQty='500' Status='601' StatusFlag='NNN0'");
  EXPECT_TRUE(waitFor([&] { return says(dialog, "41.200") && says(dialog, app.GetText(Text::OrderHasChanged)); }));
  EXPECT_EQ(field(dialog, kQuantity).value(), 1500);
  field(dialog, kQuantity).SetValue(2000);
  EXPECT_EQ(told([&] { confirm(dialog); }), "Not allow to increase Quantity");
  field(dialog, kQuantity).SetValue(500);
  EXPECT_EQ(told([&] { confirm(dialog); }), "New Qty cannot less than Executed Quantity");

  const Listener reader;
  pushOrder("PUSH_ORD_FIL", "Price='41.2' OrderQty='1500' CumQty='1500' LeaveQty='0' Status='801'");
  confirm(dialog);
  EXPECT_FALSE(button(dialog, "Confirm").isEnabled()) << "a filled order can't be changed any more";
  EXPECT_EQ(reader.heard, QStringList(app.GetText(Text::OrderNoLongerAllows)));
  for (int enter = 0; enter < 4; ++enter) pressIn(dialog, Qt::Key_Return);
  EXPECT_TRUE(dialog.isVisible()) << "who confirms by Enter must not take this for done";
  EXPECT_TRUE(says(dialog, app.GetText(Text::OrderNoLongerAllows)));
  EXPECT_TRUE(gate.requests.isEmpty());
}

TEST_F(ChangeOrderTest, AnOrderHasNotGoneWhileTheOrderBookIsLoading) {
  COrderModifyDlg dialog(order(), {});
  show(dialog);
  app.m_mainStorage.AllLoaded = false;
  app.m_mainStorage.orders.Clear();
  EXPECT_TRUE(waitFor([&] { return says(dialog, app.GetText(Text::OrderMayHaveChanged)); }));
  EXPECT_FALSE(button(dialog, "Confirm").isEnabled());
  app.m_mainStorage.AllLoaded = true;
  EXPECT_TRUE(waitFor([&] { return says(dialog, app.GetText(Text::OrderNoLongerAllows)); }));
}

TEST_F(ChangeOrderTest, AQuantityOfNothingIsNoChange) {
  COrderModifyDlg dialog(setOrder({{"CumQty", "0"}, {"Status", "301"}}), {});
  show(dialog);
  field(dialog, kQuantity).SetValue(0);
  EXPECT_EQ(told([&] { confirm(dialog); }), "Please fill-in Quantity");
}

TEST_F(ChangeOrderTest, OnlyAFreshEnterOnConfirmSends) {
  COrderModifyDlg dialog(order(), {.price = 41.3});
  show(dialog);
  QKeyEvent held(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier, {}, true);
  QApplication::sendEvent(dialog.window()->windowHandle(), &held);
  pressIn(dialog, Qt::Key_Slash);
  EXPECT_EQ(dialog.focusWidget(), &field(dialog, kQuantity)) << "the slash goes back";
  button(dialog, "Cancel").setFocus();
  pressIn(dialog, Qt::Key_Return);
  EXPECT_FALSE(dialog.isVisible());
  EXPECT_TRUE(gate.requests.isEmpty());
}

// A price that is typed without looking is there when they look, and has changed nothing.
TEST_F(ChangeOrderTest, WhereAnotherOrderMayBeMeantWhatIsTypedStaysAndOnlyConfirmSendsIt) {
  platform::TestClock clock;
  setOption("HV_KEYSTROKE_ORDERENTRY", "F9,ORDSUBMIT;");
  const auto type = [&](const std::vector<int>& keys, bool looksAndConfirms) {
    gate.requests.clear();
    QString price;
    inNextDialog([&](QWidget& dialog) {
      const auto press = [&](int key) { QTest::keyClick(dialog.window()->windowHandle(), Qt::Key(key)); };
      for (const int key : {Qt::Key_4, Qt::Key_0, Qt::Key_Period, Qt::Key_5}) press(key);
      for (const int key : keys) {
        clock.advance(std::chrono::seconds(1));
        press(key);
      }
      price = field(dialog, kPrice).text();
      looksAndConfirms ? confirm(dialog) : static_cast<QDialog&>(dialog).reject();
    });
    const platform::Turn byUser(platform::Turn::User);
    EXPECT_EQ(changeOrder(order(), {.isChoiceCertain = false}), looksAndConfirms);
    EXPECT_EQ(price.toDouble(), 40.5);
    return gate.requests.size();
  };
  using enum Qt::Key;
  for (const std::vector<int>& habit : std::vector<std::vector<int>>{
           {Key_Return, Key_Return, Key_Return, Key_Return}, {Key_Tab, Key_Tab, Key_Return}, {Key_F9}})
    EXPECT_EQ(type(habit, false), 0) << habit.size();
  EXPECT_EQ(type({Key_Return}, true), 1);
}

TEST_F(ChangeOrderTest, NothingIsSentForAnOrderThatHasGone) {
  COrderModifyDlg dialog(order(), {.what = OrderChange::Cancel});
  show(dialog);
  ASSERT_TRUE(says(dialog, "PEX"));
  app.m_mainStorage.orders.Clear();
  confirm(dialog);
  EXPECT_TRUE(gate.requests.isEmpty());
  EXPECT_FALSE(says(dialog, "PEX")) << "its last status is not true any more";
}

TEST_F(ChangeOrderTest, HotkeysStepAndSubmit) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "Ctrl+Up,QTYDOWN;F7,PXUP;F9,ORDSUBMIT;");
  COrderModifyDlg dialog(order(), {});
  show(dialog);
  pressIn(dialog, Qt::Key_Up, Qt::ControlModifier);
  EXPECT_EQ(dialog.focusWidget(), &field(dialog, kQuantity));
  pressIn(dialog, Qt::Key_F7);
  pressIn(dialog, Qt::Key_F9);
  QTest::keyClick(dialog.window()->windowHandle(), Qt::Key_F9);  // it has closed
  EXPECT_EQ(gate.requests.size(), 1);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_MODIFY").contains(R"(Qty="1500" Price="41.3000")"));
}

TEST_F(ChangeOrderTest, AKeyThatStepsNumbersDoesWhatItIsBoundTo) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "Up,PXUP;Num +,ORDSUBMIT;Num -,ORDERBUY;");
  COrderModifyDlg dialog(order(), {.what = OrderChange::Quantity});
  show(dialog);
  field(dialog, kQuantity).SetValue(1500);
  pressIn(dialog, Qt::Key_Minus, Qt::KeypadModifier);
  EXPECT_EQ(field(dialog, kQuantity).value(), 1500) << "it means nothing here";
  pressIn(dialog, Qt::Key_Up);
  pressIn(dialog, Qt::Key_Plus, Qt::KeypadModifier);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_MODIFY").contains(R"(Qty="1500" Price="41.3000")"));
}

TEST_F(ChangeOrderTest, ItsSizeIsRememberedAndKeepsWhatWasTyped) {
  COrderModifyDlg dialog(order(), {});
  show(dialog);
  field(dialog, kPrice).SetValue(41.5);
  for (const auto& [size, width] : {std::pair{"S", 253}, {"L", 430}, {"M", 331}}) {
    button(dialog, size).click();
    EXPECT_EQ(dialog.width(), width);
  }
  EXPECT_EQ(field(dialog, kPrice).value(), 41.5);
  COrderModifyDlg next(order(), {});
  show(next);
  EXPECT_EQ(next.width(), 331);
  EXPECT_FALSE(contentOf(qEnvironmentVariable("HALVEX_SETTINGS")).contains("H1")) << "whose account it is, is hidden";
  const auto* facts = next.findChild<GridView*>();
  EXPECT_EQ(facts->columnWidth(0) + facts->columnWidth(1), facts->viewport()->width()) << "the values are in sight";
}

TEST_F(ChangeOrderTest, OnAScreenThatIsTooLowWhatIsSaidOfTheOrderScrollsAboveTheButtons) {
  struct LongDialog : OrderDialog {
    explicit LongDialog(COrders& order) : OrderDialog(order, Text::ModifyOrderTitle) { finish(); }
    void FillFromOrder() override { showFacts(std::vector<OrderFact>(60, {Text::Price, order_.OrderNo})); }
    bool isPossible() const override { return true; }
    void OnConfirm() override {}
  } dialog(order());
  show(dialog);
  pushOrder("PUSH_ORD_MOD_APP", "Price='41.2' OrderQty='2000' LeaveQty='1500' Status='601' StatusFlag='NNN0'");
  EXPECT_TRUE(waitFor([&] { return says(dialog, app.GetText(Text::OrderHasChanged)); }));
  EXPECT_LT(dialog.height(), dialog.screen()->availableGeometry().height());
  EXPECT_GT(dialog.findChild<GridView*>()->verticalScrollBar()->maximum(), 0);
}

TEST_F(ChangeOrderTest, ASplitOrderIsChangedByItsParts) {
  const struct {
    double quantity;
    QStringList sent;  // the part, and what becomes of it
  } cases[] = {{2000, {"1 cancel"}}, {1500, {"1 cancel", "2 500"}}, {3500, {"3 1500"}}};
  app.m_nUserLevel = 2;
  setOption("HV_OPT_ALLOW_INC_QTY", "Y");
  file("GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingName='HV_AllowIncrementQty' SettingCategory='SYSTEM' SettingValue='Y'/>"
       "<ROW SettingName='HV_Flags' SettingCategory='SYSTEM' SettingValue='YPP'/></ANSWERS>");
  app.m_mainStorage.orders.SetGroupingEnabled(true);
  const std::string member = std::string("NNN0") + std::string(19, 'N') + "Y";
  const int first = order().OrderNo.toInt() + 1;
  for (int i = 0; i < 3; ++i)
    setOrder({{"StatusFlag", member},
              {"ROrderNo", std::to_string(first)},
              {"OrderQty", "1000"},
              {"CumQty", "0"},
              {"LeaveQty", "1000"},
              {"Status", "301"}});
  COrders* whole = app.m_mainStorage.orders.GetDisplayOrder(QString::number(first));
  ASSERT_TRUE(whole && whole->IsGroupSummary);
  for (const auto& c : cases) {
    gate.requests.clear();
    COrderModifyGroupDlg dialog(*whole, {.what = OrderChange::Quantity});
    show(dialog);
    field(dialog, kQuantity).SetValue(c.quantity);
    EXPECT_EQ(told([&] { confirm(dialog); }), "");
    QStringList sent;
    for (const QString& request : gate.requests) {
      const QString part = QString::number(request.section('"', 1, 1).toInt() - first + 1);
      sent << part + (request.startsWith("<ORDERS_REQUEST_CANCEL") ? " cancel" : ' ' + request.section('"', 3, 3));
    }
    EXPECT_EQ(sent, c.sent) << c.quantity;
    settleAll();
    EXPECT_EQ(dialog.result(), QDialog::Accepted);
  }
}

}  // namespace
