// The program against a practice market, as a user has it: one acts through its windows, and waits for what appears.
// What does not appear fails the test and ends the script. Journey.h has the market and the settings around it.
//
//   Program program;
//   program.run([&] {
//     program.logOn("888888");
//     program.acceptRisks();
//     …
//   });
#pragma once

#include <gtest/gtest.h>

#include <QAbstractButton>
#include <QFormLayout>
#include <QLineEdit>

#include "features/Features.h"
#include "look/Look.h"
#include "practice/MarketThread.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/windows/Command.h"
#include "support/AlertWatch.h"
#include "support/Script.h"

class Program {
 public:
  // With the switches of its command line.
  explicit Program(const QStringList& switches = {});

  CHalvexClientApp& app() { return *app_; }
  QString text(int id) const { return app_->GetText(id); }

  // As the program's own main function does. Returns when the script has ended. The program may end before only
  // where the script calls `awaitEnd`.
  void run(std::function<void()> script);
  void awaitEnd();

  // The dialog of this class, once it is there.
  template <class Dialog>
  Dialog* await() {
    Dialog* found = nullptr;
    need([&] { return found = find<Dialog>(); },
         QStringLiteral("No %1 has come up").arg(QLatin1String(typeid(Dialog).name())).toStdString());
    return found;
  }
  // Null while there is none.
  template <class Dialog>
  static Dialog* find() {
    for (QWidget* widget : QApplication::allWidgets())
      if (auto* dialog = dynamic_cast<Dialog*>(widget); dialog && dialog->isVisible()) return dialog;
    return nullptr;
  }

  // Both wait until the control can be used. A field is that of the form's row with this label.
  static void press(QWidget& window, const QString& caption);
  void press(QWidget& window, int captionId) { press(window, text(captionId)); }
  void type(QWidget& window, int labelId, const QString& typed);
  // Keys, in the dialog that is on top, else in the main window.
  void press(Qt::Key key, Qt::KeyboardModifiers held = {});
  // A line feed is Enter.
  void type(const char* keys);
  // An entry of the main window's menu, by its command.
  void choose(Command command);
  // The same with the mouse, in the menus themselves. Returns while a dialog that it opens is still there.
  void click(Command command);

  // Whether one of its labels shows this: now, or in a while.
  static bool says(const QWidget& window, const QString& sentence);
  static bool reads(const QWidget& window, const QString& sentence);
  // What the next message boxes say. They are confirmed at once.
  QStringList hears();

  // The usual way in, for a user who is registered on this computer.
  void logOn(const QString& pin);
  void acceptRisks();
  // Until the link stands, all data are loaded and the user's windows are open.
  void awaitDesktop();

  AlertWatch alerts;

 private:
  static void need(const std::function<bool()>& condition, const std::string& otherwise);

  std::unique_ptr<CHalvexClientApp> app_;
};
