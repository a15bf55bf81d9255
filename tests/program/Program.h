// The program against a practice market, as a user has it: one acts through its windows, and waits for what appears.
//
//   Program program(market, settings);
//   program.run([&] {
//     program.await<CSSOLogonDlg>();
//     …
//   });
#pragma once

#include <QAbstractButton>
#include <QFormLayout>
#include <QLineEdit>

#include "features/Features.h"
#include "look/Look.h"
#include "practice/MarketThread.h"
#include "session/AlertWatch.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "support/Script.h"

class Program {
 public:
  Program() : app_(std::make_unique<CHalvexClientApp>()) {
    registerFeatures(*app_);
    app_->m_pLogonInfo->Language = 0;
  }

  CHalvexClientApp& app() { return *app_; }
  QString text(int id) const { return app_->GetText(id); }

  // As the program's own main function does. Returns when the script has ended, or the program.
  void run(std::function<void()> script) {
    const auto logOn = [this] {
      if (!app_->RunLogonDialog()) QCoreApplication::exit();
    };
    QMetaObject::invokeMethod(qApp, logOn, Qt::QueuedConnection);
    Script::run(std::move(script));
  }

  // The dialog of this class, once it is there. Fails the test after a while.
  template <class Dialog>
  Dialog* await() {
    Dialog* found = nullptr;
    if (!Script::waits([&] { return found = find<Dialog>(); }))
      ADD_FAILURE() << "No " << typeid(Dialog).name() << " has come up";
    return found;
  }
  // Null while there is none.
  template <class Dialog>
  static Dialog* find() {
    for (QWidget* window : QApplication::topLevelWidgets())
      if (auto* dialog = dynamic_cast<Dialog*>(window); dialog && dialog->isVisible()) return dialog;
    return nullptr;
  }

  static void press(QWidget& window, const QString& caption) {
    for (QAbstractButton* button : window.findChildren<QAbstractButton*>())
      if (button->text() == caption && button->isVisible() && button->isEnabled())
        return Script::act(button, [button] { button->click(); });
    ADD_FAILURE() << "There is nothing to press that says " << caption.toStdString();
  }
  void type(QWidget& window, int labelId, const QString& typed) {
    for (const auto* rows : window.findChildren<QFormLayout*>())
      for (int row = 0; row < rows->rowCount(); ++row) {
        const QLayoutItem* head = rows->itemAt(row, QFormLayout::LabelRole);
        if (!head || qobject_cast<QLabel*>(head->widget())->text() != text(labelId)) continue;
        QWidget* field = rows->itemAt(row, QFormLayout::FieldRole)->widget();
        auto* edit = qobject_cast<QLineEdit*>(field);
        return (edit ? edit : field->findChild<QLineEdit*>())->setText(typed);
      }
    ADD_FAILURE() << "There is no field " << text(labelId).toStdString();
  }
  // Whether one of its labels shows this.
  static bool says(const QWidget& window, const QString& sentence) {
    for (const QLabel* label : window.findChildren<QLabel*>())
      if (label->isVisible() && label->text() == sentence) return true;
    return false;
  }

  AlertWatch alerts;

 private:
  std::unique_ptr<CHalvexClientApp> app_;
};
