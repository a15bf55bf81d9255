// A desktop and a client with two accounts, H1 in Hong Kong and G1 abroad, which own nothing yet. It is Monday,
// 28 December 2026, and time stands still.
#pragma once

#include <QTest>

#include "platform/Clock.h"
#include "support/AlertWatch.h"
#include "support/ListControls.h"
#include "support/ShellFixture.h"

class PortfolioFixture : public ShellFixture {
 protected:
  // Without a type there is no account in Hong Kong, and none abroad either.
  explicit PortfolioFixture(const QByteArray& hongKongType = "M");

  ListControls openList(WindowKind kind, const CHalvexClientDoc& document = {});
  void speak(int language);

  // The server. Attributes are written as in XML: "Ledger='500'".
  void knowSymbol(const QByteArray& exchange, const QByteArray& code, const QByteArray& attributes);
  void pushHolding(const QByteArray& exchange, const QByteArray& code, const QByteArray& attributes);
  void pushPortfolio(const QByteArray& attributes);
  void pushCash(const QByteArray& currency, const QByteArray& attributes);
  // Until the windows show what has been pushed.
  void passAMoment();
  const CInstrumentBalance& holding(const char* exchange, const char* code) const;
  // Presses Refresh, and gives this answer to the request that it sends.
  void refresh(const ListControls& window, const QByteArray& answer);

  // The user
  void clickAt(const QPoint& at, Qt::KeyboardModifiers modifiers = {});
  void doubleClickAt(const QPoint& at);
  void typeInto(QWidget& field, const QString& text);
  static void pressKey(Qt::Key key);

  platform::TestClock clock;
  AlertWatch alerts;

 private:
  QByteArray hongKong_;  // the attributes that name the account
};
