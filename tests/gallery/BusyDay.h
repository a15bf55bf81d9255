// A busy day's orders at the practice market: the order book with them, and the dialogs that change them.
#pragma once

#include <QMap>
#include <QString>

class COrders;
class MarketThread;
class Pictures;
class Visitor;

class BusyDay {
 public:
  // Places them, and returns when the program knows them all.
  explicit BusyDay(MarketThread& market);

  void showBook(Pictures& pictures) const;
  void showDialogs(const Pictures& pictures, Visitor& visitor) const;

 private:
  COrders& order(const char* name) const;

  QMap<QString, QString> numbers_;  // of the orders that have a name
};
