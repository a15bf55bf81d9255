// The order book on the desktop, with a busy day's orders behind it.
#pragma once

#include "controls/grid/orders/CGridOrderBook.h"
#include "orders/OrdersFixture.h"
#include "orders/book/OrderBookView.h"
#include "platform/windows/Application.h"
#include "platform/windows/Hand.h"

class BookFixture : public OrdersFixture {
 protected:
  BookFixture();

  OrderBookView* openBook(Zone zone = Zone::HongKong);
  // As the server lists them. `more` are further attributes, or others in place of those that every order has.
  void addOrder(int number, char side, int status, const QByteArray& more = {});
  // As it reports one that has just been placed.
  void placeOrder(int number, char side, int status, const QByteArray& more = {});
  void pushOrder(const char* push, int number, const QByteArray& attributes);

  COrders& order(int number) { return *app.m_mainStorage.orders.GetOrder(QString::number(number)); }
  // The numbers in the list, from top to bottom.
  std::string shown() const;
  void select(std::initializer_list<int> numbers);
  void clickCell(int number, int column);
  // A button or a tab, by its word.
  QPushButton& button(const char* word) const;
  void clickButton(const char* word);
  void clickTab(int tab);
  // As if nobody had touched the program: no row is held.
  static void restHands() { platform::Application::hand().forget(); }
  bool isPaintedAfter(const std::function<void()>& event);
  // The request of this name that was sent last, or nothing when none was since the last call.
  std::string takeRequest(const char* name);

  OrderBookView* book = nullptr;
  CGridOrderBook* grid = nullptr;

 private:
  int version_ = 1;
};
