// Every kind of order pad under hands that type on while answers come, and while windows are filled anew.
#include <QCheckBox>

#include "controls/edit/DateEdits.h"
#include "orders/GlobalPadFixture.h"
#include "orders/pad/SideChoice.h"
#include "platform/Clock.h"
#include "resources/Text.h"
#include "support/Hands.h"

using namespace Qt::StringLiterals;

namespace {

using enum PadField;

constexpr WindowKind kHongKongPads[] = {
    WindowKind::OrderInputHKG, WindowKind::OrderInputLongHKG,      WindowKind::OrderInputQuickHKG,
    WindowKind::OrderInputOCO, WindowKind::OrderInputS1,           WindowKind::OrderInputS2,
    WindowKind::OrderInputS3,  WindowKind::OrderInputS4,           WindowKind::OrderInputS5,
    WindowKind::OrderInputS6,  WindowKind::OrderSimpleInputHKGBuy, WindowKind::OrderSimpleAutoHKGBuy,
};
constexpr WindowKind kGlobalPads[] = {
    WindowKind::OrderInputGlobal,          WindowKind::OrderInputGlobalS1,
    WindowKind::OrderSimpleInputGlobalBuy, WindowKind::OrderSimpleAutoGlobalBuy,
    WindowKind::OrderInputOCOGlobal,       WindowKind::OrderFractionalShareInputGlobalBuy,
};

template <class Fixture>
class Hands : public Fixture {
 protected:
  // Ready to buy.
  PadControls readyPad(WindowKind kind, const char* code) {
    const PadControls pad = this->openPad(kind);
    this->enter(pad.code(), QLatin1String(code));
    this->settleAll();
    if (pad.view.editorOf(Side)) pad.choose(pad.field(Side), u"B"_s);
    for (const PadField spread : {BuySpread, SellSpread})
      if (pad.view.editorOf(spread)) pad.template field<CFloatEdit>(spread).SetValue(1);
    retype(pad.quantity(), u"1000"_s);
    this->settleAll();
    return pad;
  }
  void retype(QLineEdit& field, const QString& text) {
    this->focus(field);
    field.selectAll();
    hands::type(text);
  }
  static OrderButton& buyButton(const PadControls& pad) {
    return *static_cast<OrderButton*>(pad.view.sides().buttons().first());
  }
  static bool saysSending(const PadControls& pad) { return buyButton(pad).text().contains(textOf(Text::SendingOrder)); }

  // All that the user can type or choose: "00728 41.250 1,000 …".
  static std::string contents(const PadControls& pad) {
    QStringList texts;
    for (const auto& [name, field] : pad.view.fields().all()) {
      if (auto* list = qobject_cast<QComboBox*>(field.editor)) texts << QString::number(list->currentIndex());
      if (auto* text = qobject_cast<QLineEdit*>(field.editor)) texts << text->text();
      if (auto* date = qobject_cast<QDateTimeEdit*>(field.editor)) texts << date->text();
      if (auto* box = qobject_cast<QCheckBox*>(field.editor)) texts << QString::number(box->isChecked());
    }
    return texts.join(u' ').toStdString();
  }

  void typeOnWhileAnOrderIsOut(WindowKind kind, const char* code) {
    SCOPED_TRACE(int(kind));
    this->gate.requests.clear();
    const PadControls pad = readyPad(kind, code);
    const QString symbol = pad.code().text();
    letTimePass(2);
    this->click(buyButton(pad));
    ASSERT_EQ(this->ordersSent(), 1) << qPrintable(this->alerts.take().join(u'|'));
    EXPECT_TRUE(saysSending(pad));
    letTimePass(600);  // the guard against trembling fingers has run out
    this->click(buyButton(pad));
    EXPECT_EQ(this->ordersSent(), 1) << "the same order is on its way";

    retype(pad.quantity(), u"30"_s);
    this->answerAll();
    hands::type(u"00"_s);
    EXPECT_EQ(pad.quantity().value(), 3000);
    EXPECT_EQ(pad.code().text(), symbol) << "the pad is cleared as a whole, or not at all";
    EXPECT_FALSE(saysSending(pad));

    letTimePass(2);
    this->click(buyButton(pad));
    EXPECT_EQ(this->ordersSent(), 2);
    this->settleAll();
    EXPECT_EQ(pad.code().text().toStdString(), "");
    EXPECT_EQ(pad.quantity().value(), 0);
    pad.view.positionKey.clear();
    this->close(pad);
  }

  void changeLanguage(WindowKind kind, const char* code) {
    SCOPED_TRACE(int(kind));
    const PadControls pad = readyPad(kind, code);
    for (const auto& [name, field] : pad.view.fields().all()) {
      auto* list = qobject_cast<QComboBox*>(field.editor);
      if (list && list->isEnabled() && name != Exchange && name != Side)
        pad.choose(*list, list->itemText(list->count() - 1));
    }
    const std::string before = contents(pad);
    for (const int language : {0, 1}) {  // the first as after a lost link
      this->app.m_pLogonInfo->Language = language;
      this->app.mainFrame().RefreshLanguage();
      this->settleAll();
      EXPECT_EQ(contents(pad), before) << language;
    }
    this->app.m_pLogonInfo->Language = 0;
    this->app.mainFrame().RefreshLanguage();
    pad.view.positionKey.clear();
    this->close(pad);
  }
};

using PadHandsTest = Hands<PadFixture>;
using GlobalPadHandsTest = Hands<GlobalPadFixture>;

}  // namespace

TEST_F(PadHandsTest, WhatIsTypedWhileAnOrderIsOutStays) {
  for (const WindowKind kind : kHongKongPads) typeOnWhileAnOrderIsOut(kind, "728");
}

TEST_F(GlobalPadHandsTest, WhatIsTypedWhileAnOrderIsOutStays) {
  gate.answers["SYMBOL_LISTSINGLE"].replace("/>", " IsFractionalShare='Y'/>");
  for (const WindowKind kind : kGlobalPads) typeOnWhileAnOrderIsOut(kind, "acrn");
}

TEST_F(PadHandsTest, AnotherLanguageAndAReconnectionChangeNoOrder) {
  for (const WindowKind kind : kHongKongPads) changeLanguage(kind, "728");
}

TEST_F(GlobalPadHandsTest, AnotherLanguageAndAReconnectionChangeNoOrder) {
  gate.answers["SYMBOL_LISTSINGLE"].replace("/>", " IsFractionalShare='Y'/>");
  for (const WindowKind kind : kGlobalPads) changeLanguage(kind, "acrn");
}

TEST_F(PadHandsTest, TheAnswerToAnOrderLeavesTheNextOneAlone) {
  bindKey("F5", "BBESTASKSEND");
  const struct {
    const char* answer;
    bool byPriceKey;  // the next one is begun before the order has left
  } cases[] = {{"<ANSWER OrderNo='1'/>", false},
               {"<ANSWER OrderNo='1'/>", true},
               {"<ERRORS><ROW ErrNo='50326'/></ERRORS>", false},
               {"<ERROR ErrNo='1' ErrDesc='no credit'/>", false},
               {"<NONSENSE/>", false}};
  for (const auto& c : cases) {
    gate.answers["ORDERS_CREATE"] = c.answer;
    const PadControls pad = readyPad(Full, "728");
    c.byPriceKey ? press(Qt::Key_F5) : click(buyButton(pad));
    letTimePass(2);
    retype(pad.code(), u"91"_s);
    settleAll();
    app.mainFrame().activateWindow();
    settle();
    EXPECT_EQ(focused(), &pad.code()) << c.answer;
    hands::type(u"4"_s);
    EXPECT_EQ(pad.code().text().toStdString(), "914") << c.answer;
    close(pad);
  }
}

TEST_F(PadHandsTest, AHeldEnterMovesOnOnce) {
  const PadControls pad = readyPad(WindowKind::OrderSimpleInputHKGBuy, "728");
  focus(pad.code());
  hands::hold(Qt::Key_Return, 30);
  EXPECT_EQ(focused(), &pad.price());
  focus(buyButton(pad));
  hands::hold(Qt::Key_Return, 30);
  EXPECT_EQ(ordersSent(), 1);
}

TEST_F(PadHandsTest, AListThatIsLockedByKeyKeepsTheKeyboard) {
  bindKey("F5", "LOCKORDERTYPE");
  const PadControls pad = readyPad(WindowKind::OrderSimpleInputHKGBuy, "728");
  focus(pad.field(OrderType));
  hands::hold(Qt::Key_F5, 0);
  EXPECT_TRUE(pad.view.fields().isLocked(OrderType));
  hands::hold(Qt::Key_Return, 0);
  EXPECT_EQ(ordersSent(), 0);
  EXPECT_NE(focused(), &pad.field(OrderType)) << "Enter still moves on";
}

TEST_F(PadHandsTest, DatesAndTimesAreTypedAsTheyRead) {
  const platform::TestClock clock(QDateTime(QDate(2026, 12, 26), QTime(8, 0)));
  const PadControls pad = readyPad(Full, "728");
  setOption("HV_KEYSTROKE_ORDERENTRY", "9,BBESTASKSEND;0,ORDERCLEAR;2,ORDERCLEAR;");
  click(pad.button(">>>"));
  pad.choose("Good-Till");
  const auto clickIn = [this](QWidget& field) {
    click(field);
    press(Qt::Key_A, Qt::ControlModifier);
  };
  auto& date = pad.field<QDateEdit>(Expiry);
  for (const char* typed : {"2027/03/11", "20270311"}) {
    date.setDate(QDate(2026, 12, 26));
    clickIn(date);
    hands::type(QLatin1String(typed));
    EXPECT_EQ(date.date(), QDate(2027, 3, 11)) << typed;
  }
  auto& time = *pad.view.findChild<TimeEdit*>();
  pad.choose("Time To Send");
  for (const char* typed : {"09:30:00", "093000"}) {
    time.setTime(QTime(22, 15, 7));
    clickIn(time);
    hands::type(QLatin1String(typed));
    EXPECT_EQ(time.time(), QTime(9, 30)) << typed;
  }
  EXPECT_EQ(ordersSent(), 0);
  EXPECT_EQ(pad.code().text().toStdString(), "00728");
}
