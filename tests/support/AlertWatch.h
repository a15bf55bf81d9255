// Answers every message box of the program at once, and remembers what it said.
#pragma once

#include <QApplication>
#include <QTimer>

#include "platform/UsersTurn.h"
#include "shell/dialogs/MessageDialog.h"

class AlertWatch : public QObject {
 public:
  AlertWatch() { qApp->installEventFilter(this); }

  bool answers = true;       // else the boxes stay
  bool confirms = true;      // what the user answers
  bool stoppedUser = false;  // at least one let them do nothing else

  // Since the last time it was asked.
  QStringList take() { return std::exchange(said_, {}); }

 protected:
  bool eventFilter(QObject* object, QEvent* event) override {
    if (auto* box = event->type() == QEvent::Show ? qobject_cast<MessageDialog*>(object) : nullptr) {
      said_ << box->GetPlainText();
      stoppedUser |= box->isModal();
      if (answers)
        QTimer::singleShot(0, box, [this, box] {
          const platform::Turn turn(platform::Turn::User);
          box->done(confirms ? QDialog::Accepted : QDialog::Rejected);
        });
    }
    return false;
  }

 private:
  QStringList said_;
};
