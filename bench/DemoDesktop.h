// The whole program with a user who logs on to a practice market as DEMO, and finds eight windows there.
#pragma once

#include <QElapsedTimer>
#include <QLineEdit>
#include <QPushButton>
#include <QTimer>

#include "features/Features.h"
#include "look/Look.h"
#include "platform/windows/Application.h"
#include "practice/PracticeMarket.h"
#include "practice/setup/ReadyUser.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CMdiBackground.h"

class DemoDesktop {
 public:
  static constexpr auto account = "880101";

  // On the market's thread, before the program starts.
  static void prepare(PracticeMarket& market) {
    registerThisComputer(market, "DEMO");
    market.settings.of(account)["HV_W_Wnd"] =
        "HV_W_OrdInputHK,HV_W_OrdInputHK,HV_W_OrdInputHK2,HV_W_OrdInputHK3,HV_W_OrdInputOCO,HV_W_OrdBkHK,HV_W_OrdBkHK,"
        "HV_W_Clock;Y";
  }

  explicit DemoDesktop(platform::Application& application) {
    look::dress();
    application.setQuitOnLastWindowClosed(false);
    app_.emplace().InitInstance({QString()});
    registerFeatures(*app_);
  }

  // Once the event loop runs. The risk notice is accepted at once. `opened` is told the milliseconds since the PIN.
  void logOn(std::function<void(double)> opened) {
    user_.callOnTimeout([this, opened] {
      if (app_->mainFrame().desktop().frames().size() != 8)
        return sincePin_.isValid() ? press(Text::Agree) : enterPin();
      user_.stop();
      app_->mainFrame().repaint();
      opened(double(sincePin_.nsecsElapsed()) / 1e6);
    });
    // The user types for a moment, in which the market makes its next key.
    QTimer::singleShot(2000, &user_, [this] { user_.start(5); });
    QMetaObject::invokeMethod(
        &user_, [this] { app_->RunLogonDialog(); }, Qt::QueuedConnection);
  }

 private:
  void enterPin() {
    for (QWidget* dialog : QApplication::topLevelWidgets())
      for (auto* pin : dialog->findChildren<QLineEdit*>())
        if (pin->echoMode() == QLineEdit::Password) {
          pin->setText("888888");
          sincePin_.start();
        }
    press(Text::LogInButton);
  }

  void press(int textId) {
    QWidget* dialog = QApplication::activeModalWidget();
    if (!dialog) return;
    for (auto* button : dialog->findChildren<QPushButton*>())
      if (button->text() == app_->GetText(textId) && button->isEnabled())
        QMetaObject::invokeMethod(
            button, [button] { button->click(); }, Qt::QueuedConnection);
  }

  std::optional<CHalvexClientApp> app_;
  QTimer user_;
  QElapsedTimer sincePin_;
};
