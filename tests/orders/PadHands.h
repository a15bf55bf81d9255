// Any order pad under hands that type on while answers come, and while windows are filled anew.
#pragma once

#include <QCheckBox>
#include <QDateTimeEdit>

#include "orders/PadFixture.h"
#include "orders/pad/SideChoice.h"
#include "platform/Clock.h"
#include "resources/Text.h"
#include "support/Hands.h"

template <class Fixture>
class PadHands : public Fixture {
 protected:
  using enum PadField;

  // Ready to buy.
  PadControls readyPad(WindowKind kind, const char* code) {
    const PadControls pad = this->openPad(kind);
    this->enter(pad.code(), QLatin1String(code));
    this->settleAll();
    settleTheRest(pad);
    retype(pad.quantity(), QStringLiteral("1000"));
    this->settleAll();
    return pad;
  }
  // All but the symbol, its price and the quantity.
  static void settleTheRest(const PadControls& pad) {
    if (pad.view.editorOf(Side)) pad.choose(pad.field(Side), QStringLiteral("B"));
    for (const PadField spread : {BuySpread, SellSpread})
      if (pad.view.editorOf(spread)) pad.template field<CFloatEdit>(spread).SetValue(1);
    pad.setSecondLeg(12);
  }
  // Each has to be looked up again.
  void forgetSymbols() {
    this->app.m_mainStorage.symbols.Clear();
    this->app.m_mainStorage.symbols.RequestAll();
    this->settleAll();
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
    this->click(buyButton(pad));
    ASSERT_EQ(this->ordersSent(), 1) << qPrintable(this->alerts.take().join(u'|'));
    EXPECT_TRUE(saysSending(pad));
    this->click(buyButton(pad));
    EXPECT_EQ(this->ordersSent(), 1) << "the same press";

    retype(pad.quantity(), QStringLiteral("30"));
    EXPECT_EQ(pad.code().text().toStdString(), "") << "the next order inherits nothing";
    this->answerAll();
    hands::type(QStringLiteral("00"));
    EXPECT_EQ(pad.quantity().value(), 3000);
    EXPECT_FALSE(saysSending(pad));
    this->closeForGood(pad);
  }

  // All stays in the pad after an order: until the answer it is the same press, and then another order.
  void pressOnForAnOrderThatStays(WindowKind kind, const char* code, std::function<void(const PadControls&)> press) {
    SCOPED_TRACE(int(kind));
    const PadControls pad = readyPad(kind, code);
    for (const PadField field : {Symbol, Price, Quantity}) this->click(*pad.view.fields().at(field).lock);
    const int before = this->ordersSent();
    platform::TestClock clock;
    for (int orders = 1; orders <= 3; ++orders) {
      clock.advance(std::chrono::seconds(1));
      for (int again = 0; again < 3; ++again) press(pad);
      EXPECT_EQ(this->ordersSent() - before, orders);
      this->settleAll();
    }
    this->closeForGood(pad);
  }

  // The key that leads to the list begins the next order.
  static void goOnAndChoose(QComboBox& list, const QString& entry) {
    hands::hold(Qt::Key_Tab, 0);
    PadControls::choose(list, entry);
  }

  static void chooseMarketOrder(const PadControls& pad) {
    auto& types = pad.field(OrderType);
    for (int i = 0; i < types.count() && !pad.price().isReadOnly(); ++i) pad.choose(types, types.itemText(i));
    ASSERT_TRUE(pad.price().isReadOnly());
  }
  // The type that the pad had before.
  int placeMarketOrder(const PadControls& pad) {
    const int usual = pad.field(OrderType).currentIndex();
    chooseMarketOrder(pad);
    letTimePass(2);
    this->click(buyButton(pad));
    letTimePass(2);
    return usual;
  }

  // The price of the next order must not become the quantity of another one at any price.
  void beginTheNextOrderWhileOneIsOut(WindowKind kind, const char* code) {
    SCOPED_TRACE(int(kind));
    this->gate.requests.clear();
    const PadControls pad = readyPad(kind, code);
    auto& types = pad.field(OrderType);
    const int usual = placeMarketOrder(pad);
    ASSERT_EQ(this->ordersSent(), 1) << qPrintable(this->alerts.take().join(u'|'));
    this->focus(pad.code());
    pad.code().selectAll();
    hands::type(QStringLiteral("9"));
    EXPECT_EQ(pad.code().text().toStdString(), "9");
    EXPECT_EQ(types.currentIndex(), usual);
    EXPECT_FALSE(pad.price().isReadOnly());
    EXPECT_EQ(pad.quantity().value(), 0);
    this->answerAll();
    EXPECT_EQ(pad.code().text().toStdString(), "9");
    this->closeForGood(pad);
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
    this->closeForGood(pad);
  }
};
