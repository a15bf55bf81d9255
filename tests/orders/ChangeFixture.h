// A client with an order to buy 2,000 shares of 00728 at 41.25, 500 of them filled, and the dialogs that change it.
#pragma once

#include <QLabel>
#include <QPushButton>
#include <QTimer>

#include <map>

#include "controls/edit/CFloatEdit.h"
#include "orders/OrdersFixture.h"
#include "platform/windows/KeyboardPlace.h"

class ChangeFixture : public OrdersFixture {
 protected:
  ChangeFixture() {
    file("ORDERTYPE_LISTALL",
         "<ANSWERS><ROW OrdType='EL' Exchange='HKG' IsPriceRequired='Y'/><ROW OrdType='AO' Exchange='HKG'/></ANSWERS>");
    for (const char* symbol :
         {"<ANSWER Symbol='00728' Exchange='HKG' SymbolShortName='PEARL RIVER POWER' Name1='珠江電力' Currency='HKD' "
          "LotSize='500' SpreadTableCode='1'/>",
          "<ANSWER Symbol='00005' Exchange='HKG' SymbolShortName='HARBOUR BANK' LotSize='400' SpreadTableCode='1'/>"})
      file("SYMBOL_LISTSINGLE", symbol);
    gate.answers["ORDERS_REQUEST_MODIFY"] = gate.answers["ORDERS_REQUEST_CANCEL"] = "<ANSWER OrderNo='88214'/>";
    setOrder();
    gate.requests.clear();
  }

  // A new order, the same but for these terms.
  using Terms = std::map<std::string, std::string>;
  COrders& setOrder(Terms terms = {}) {
    terms.merge(Terms{{"Symbol", "00728"},
                      {"Exchange", "HKG"},
                      {"AccountID", "H1"},
                      {"AccountType", "M"},
                      {"Side", "B"},
                      {"OrdType", "LL"},
                      {"Price", "41.25"},
                      {"OrderQty", "2000"},
                      {"CumQty", "500"},
                      {"LeaveQty", "1500"},
                      {"Status", "601"},
                      {"StatusFlag", "NNN0"},
                      {"TimeInForce", "DAY"},
                      {"VersionNo", "1"}});
    const std::string number = terms["OrderNo"] = std::to_string(++lastNo_);
    std::string row = "<ANSWERS><ROW";
    for (const auto& [name, value] : terms) row += ' ' + name + "='" + value + "'";
    file("ORDERS_LISTBYACCOUNTID", QByteArray::fromStdString(row + "/></ANSWERS>"));
    order_ = app.m_mainStorage.orders.GetOrder(QString::fromStdString(number));
    return *order_;
  }
  COrders& order() { return *order_; }
  void pushOrder(const char* push, const QByteArray& terms) {
    this->push(push, "<ANSWER OrderNo='" + order_->OrderNo.toLatin1() + "' VersionNo='" +
                         QByteArray::number(order_->VersionNo + 1) + "' " + terms + "/>");
  }

  void show(QWidget& dialog) {
    dialog.show();
    dialog.activateWindow();
    ASSERT_TRUE(waitFor([&] { return dialog.isActiveWindow(); }));
  }
  static CFloatEdit& field(const QWidget& dialog, const char* caption) {
    for (CFloatEdit* edit : dialog.findChildren<CFloatEdit*>())
      if (edit->accessibleName() == QLatin1String(caption)) return *edit;
    throw std::runtime_error(caption);
  }
  static bool has(const QWidget& dialog, const char* caption) {
    for (CFloatEdit* edit : dialog.findChildren<CFloatEdit*>())
      if (edit->accessibleName() == QLatin1String(caption)) return true;
    return false;
  }
  template <class Button = QPushButton>
  static Button& button(const QWidget& dialog, const char* word) {
    for (Button* button : dialog.findChildren<Button*>())
      if (button->text().section(u'\n', 0, 0) == QLatin1String(word)) return *button;
    throw std::runtime_error(word);
  }
  static void pressIn(QWidget& dialog, int key, Qt::KeyboardModifiers modifiers = Qt::NoModifier) {
    dialog.activateWindow();  // an alert may just have closed
    EXPECT_TRUE(waitFor([&] { return dialog.isActiveWindow(); }));
    QTest::keyClick(dialog.window()->windowHandle(), Qt::Key(key), modifiers);
  }
  // What the alerts say that `act` leads to; empty when there is none.
  template <class Act>
  static QString told(Act act) {
    QString text;
    QTimer watch;
    QObject::connect(&watch, &QTimer::timeout, [&text] {
      auto* alert = qobject_cast<QDialog*>(platform::frontDialog());
      if (!alert || !alert->isVisible()) return;
      for (const QLabel* label : alert->findChildren<QLabel*>()) text += label->text();
      alert->accept();
    });
    watch.start(0);
    act();
    settle();
    return text;
  }

 private:
  int lastNo_ = 88213;
  COrders* order_ = nullptr;
};
