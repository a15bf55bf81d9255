// A program with the session's windows, a logged-on user, and controls that are found by what stands on them.
#pragma once

#include <QAbstractButton>
#include <QFormLayout>
#include <QLabel>
#include <QLineEdit>

#include "core/Deployment.h"
#include "session/Session.h"
#include "support/AlertWatch.h"
#include "support/ShellFixture.h"

class SessionFixture : public ShellFixture {
 protected:
  SessionFixture() {
    Deployment::use({.localPassPhrase = QStringLiteral("for the registered users")});
    registerSession(app);
    app.m_pLogonInfo->LogonID = QStringLiteral("CHANTM");
    app.m_pLogonInfo->SetPin(QStringLiteral("Old12345"));
  }

  ~SessionFixture() override { Deployment::use({}); }

  static QAbstractButton& button(const QWidget& window, const QString& caption) {
    for (QAbstractButton* button : window.findChildren<QAbstractButton*>())
      if (button->text() == caption && button->isVisibleTo(&window)) return *button;
    ADD_FAILURE() << "There is no button " << caption.toStdString();
    std::abort();
  }
  // The first edit of the row that begins with this label.
  static QLineEdit& field(const QWidget& window, const QString& label) {
    for (const auto* rows : window.findChildren<QFormLayout*>())
      for (int row = 0; row < rows->rowCount(); ++row) {
        const QLayoutItem* head = rows->itemAt(row, QFormLayout::LabelRole);
        const QLayoutItem* body = rows->itemAt(row, QFormLayout::FieldRole);
        if (!head || !body || qobject_cast<QLabel*>(head->widget())->text() != label) continue;
        if (auto* edit = qobject_cast<QLineEdit*>(body->widget())) return *edit;
        return *body->widget()->findChild<QLineEdit*>();
      }
    ADD_FAILURE() << "There is no field " << label.toStdString();
    std::abort();
  }

  static bool says(const QWidget& window, const QString& sentence) {
    return std::ranges::any_of(window.findChildren<QLabel*>(), [&](const QLabel* label) {
      return label->isVisibleTo(&window) && label->text() == sentence;
    });
  }

  QString text(int id) const { return app.GetText(id); }
  QString lastRequest() const { return gate.requests.isEmpty() ? QString() : gate.requests.last(); }

  AlertWatch alerts;
};
