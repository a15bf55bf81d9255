// A client with a margin account in Hong Kong and a cash account abroad, and a server that answers as the test says.
#pragma once

#include "support/AlertWatch.h"
#include "support/BrowserWatch.h"
#include "support/FormUser.h"
#include "support/ShellFixture.h"

class CashFixture : public ShellFixture {
 protected:
  CashFixture();

  FormUser openWindow(WindowKind kind);
  FormUser openVoucherTab(const char* tab, WindowKind kind = WindowKind::CashVoucherView);
  void setGeneralSetting(const QByteArray& name, const QByteArray& value);

  // The requests of this name since the last call, whole.
  QStringList takeSent(const char* name);
  // What the message boxes have said since the last call.
  QString told() { return alerts.take().join(u'|'); }
  // Presses a button in the next dialog that is no message box. Keeps the rows of its lists in `confirmed`, and in
  // `readOut` what a screen reader says beside the name of the button that has the keyboard.
  void inConfirmation(const char* button, std::function<void()> meanwhile = {});
  void loseLink();

  platform::TestClock clock;  // 28 December 2026
  AlertWatch alerts;
  BrowserWatch browser;
  QStringList confirmed;
  QString readOut;
};
