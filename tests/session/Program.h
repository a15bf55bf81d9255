// The program against a practice market, with a user in front of it. The user is a thread of his own: he looks at what
// is on screen, types and presses, and waits for what appears, while the program runs as it always does.
//
//   Program program;
//   program.run([&] {
//     auto& front = program.await<CSSOLogonDlg>();
//     program.type(front, 1070, "888888");
//     program.press(front, 300047);
//     …
//   });
#pragma once

#include <gtest/gtest.h>

#include <QAbstractButton>
#include <QFormLayout>
#include <QLabel>
#include <QLineEdit>

#include <optional>
#include <thread>

#include "session/AlertWatch.h"
#include "session/Session.h"
#include "shell/app/CHalvexClientApp.h"
#include "support/Wait.h"

class Program {
 public:
  Program() {
    registerSession(app);
    app.m_pLogonInfo->Language = 0;
  }

  QString text(int id) const { return app.GetText(id); }

  // As the program's own main function does. Returns when the user has finished.
  void run(const std::function<void()>& script) {
    std::atomic<bool> isDone = false;
    std::thread user([&] {
      try {
        script();
      } catch (const std::exception& missing) {
        ADD_FAILURE() << missing.what();
      }
      isDone = true;
      QMetaObject::invokeMethod(qApp, [] { QCoreApplication::exit(); }, Qt::QueuedConnection);
    });
    const auto logOn = [this] {
      if (!app.RunLogonDialog()) QCoreApplication::exit();
    };
    QMetaObject::invokeMethod(qApp, logOn, Qt::QueuedConnection);
    QCoreApplication::exec();
    // The program may have ended before him.
    waitFor([&] { return isDone.load(); }, 60000);
    user.join();
    // His exit must not end the program that starts next.
    QCoreApplication::sendPostedEvents(qApp);
  }

  // What follows is for the user.

  template <class Look>
  auto see(Look look) const {
    std::optional<std::invoke_result_t<Look>> seen;
    QMetaObject::invokeMethod(qApp, [&] { seen.emplace(look()); }, Qt::BlockingQueuedConnection);
    return *seen;
  }
  template <class Condition>
  bool waitUntil(Condition condition) const {
    QElapsedTimer elapsed;
    for (elapsed.start(); elapsed.elapsed() < 10000; QThread::msleep(5))
      if (see(condition)) return true;
    return false;
  }

  // The dialog of this class, once it is there.
  template <class Dialog>
  Dialog& await() const {
    Dialog* found = nullptr;
    const auto isThere = [&] {
      for (QWidget* window : QApplication::topLevelWidgets())
        if (auto* dialog = dynamic_cast<Dialog*>(window); dialog && dialog->isVisible()) found = dialog;
      return found != nullptr;
    };
    if (!waitUntil(isThere)) throw std::runtime_error(std::string("There is no ") + typeid(Dialog).name());
    return *found;
  }

  // What it leads to may keep the program busy: the user does not wait for that.
  void press(QWidget& window, int captionId) const {
    const auto isPressed = [&] {
      for (QAbstractButton* button : window.findChildren<QAbstractButton*>())
        if (button->text() == text(captionId) && button->isVisible() && button->isEnabled())
          return QMetaObject::invokeMethod(button, &QAbstractButton::click, Qt::QueuedConnection);
      return false;
    };
    if (!waitUntil(isPressed)) throw std::runtime_error("Nothing to press: " + text(captionId).toStdString());
  }
  // Into the field of the row with this label.
  void type(QWidget& window, int labelId, const QString& typed) const {
    const auto isTyped = [&] {
      for (const auto* rows : window.findChildren<QFormLayout*>())
        for (int row = 0; row < rows->rowCount(); ++row) {
          const QLayoutItem* head = rows->itemAt(row, QFormLayout::LabelRole);
          if (!head || qobject_cast<QLabel*>(head->widget())->text() != text(labelId)) continue;
          QWidget* field = rows->itemAt(row, QFormLayout::FieldRole)->widget();
          auto* edit = qobject_cast<QLineEdit*>(field);
          if (!edit) edit = field->findChild<QLineEdit*>();
          if (!edit->isEnabled()) return false;
          edit->setText(typed);
          return true;
        }
      return false;
    };
    if (!waitUntil(isTyped)) throw std::runtime_error("Nowhere to type: " + text(labelId).toStdString());
  }
  // Until one of the window's labels shows this.
  bool reads(const QWidget& window, const QString& sentence) const {
    return waitUntil([&] {
      for (const QLabel* label : window.findChildren<QLabel*>())
        if (label->isVisible() && label->text() == sentence) return true;
      return false;
    });
  }
  // The next message box; its default button is pressed at once.
  QStringList hears() {
    QStringList said;
    waitUntil([&] { return !(said = alerts.take()).isEmpty(); });
    return said;
  }

  CHalvexClientApp app;
  AlertWatch alerts;
};
