// A desktop with a small Hong Kong market behind it: a client with an account, two shares and a CBBC.
#pragma once

#include <QTest>

#include "orders/Orders.h"
#include "support/Dialogs.h"
#include "support/ShellFixture.h"

class OrdersFixture : public ShellFixture {
 protected:
  OrdersFixture();

  void setOption(const char* name, const char* value);
  void bindKey(const char* key, const char* action);
  // Lets posted messages arrive and the server answer until nothing is left to do.
  void settleAll();
  // A service that would cure refusals with this code.
  void loadServiceFor(const char* rejectCode, const QByteArray& offer = "Borrow more?");
  // What was sent since the last call, by name.
  QStringList sent();
  QString lastRequest(const char* name) const;
  // As the user presses it, wherever the focus is.
  void press(int key, Qt::KeyboardModifiers modifiers = Qt::NoModifier);
  void type(const QString& text);

 private:
  qsizetype seen_ = 0;
};
