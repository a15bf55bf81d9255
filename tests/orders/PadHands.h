// Any order pad under hands that type on while answers come, and while windows are filled anew.
#pragma once

#include <QCheckBox>
#include <QDateTimeEdit>

#include "orders/PadFixture.h"
#include "orders/pad/SideChoice.h"
#include "platform/Clock.h"
#include "resources/Text.h"
#include "support/Hands.h"

inline constexpr WindowKind kHongKongPads[] = {
    WindowKind::OrderInputHKG, WindowKind::OrderInputLongHKG,      WindowKind::OrderInputQuickHKG,
    WindowKind::OrderInputOCO, WindowKind::OrderInputS1,           WindowKind::OrderInputS2,
    WindowKind::OrderInputS3,  WindowKind::OrderInputS4,           WindowKind::OrderInputS5,
    WindowKind::OrderInputS6,  WindowKind::OrderSimpleInputHKGBuy, WindowKind::OrderSimpleAutoHKGBuy,
};
inline constexpr WindowKind kGlobalPads[] = {
    WindowKind::OrderInputGlobal,          WindowKind::OrderInputGlobalS1,
    WindowKind::OrderSimpleInputGlobalBuy, WindowKind::OrderSimpleAutoGlobalBuy,
    WindowKind::OrderInputOCOGlobal,       WindowKind::OrderFractionalShareInputGlobalBuy,
};

// "|" is Enter, "!" is F5, "+" is F8, "*" is F12.
inline void strike(const QString& keys) {
  const QHash<QChar, Qt::Key> others{
      {u'|', Qt::Key_Return}, {u'!', Qt::Key_F5}, {u'+', Qt::Key_F8}, {u'*', Qt::Key_F12}};
  for (const QChar key : keys) {
    const QString text = key == u'|' ? QStringLiteral("\r") : others.contains(key) ? QString() : QString(key);
    hands::hold(others.value(key, Qt::Key(key.toUpper().unicode())), 0, text);
  }
}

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
  void own2500Shares() {
    const_cast<std::vector<CEAccount>&>(this->app.GetEAccountList())
        .push_back(CEAccount::CreateFromXml(XmlNode::parse(QByteArray("<ROW AccountID='H1' AccountType='M'/>"))));
    this->push(
        "PUSH_INS_BAL",
        "<ANSWER AccountID='H1' AccountType='M' Exchange='HKG' Symbol='00728' Ledger='2500' MaxSellLedger='2500'/>");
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
