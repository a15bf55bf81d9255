#include "shell/dialogs/CConnectionDlg.h"

#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QRegularExpressionValidator>

#include "core/CLogonInfo.h"
#include "core/Deployment.h"
#include "look/Look.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/views/FormLayout.h"

namespace {

QPushButton* makeButton(int textId, const QString& name) {
  QPushButton* button = dialogButton(textOf(textId));
  button->setObjectName(name);
  return button;
}

QLineEdit* makeField(const QString& name, int width) {
  auto* field = new QLineEdit;
  field->setObjectName(name);
  field->setFixedHeight(look::kDialogField);
  field->setMinimumWidth(width);
  return field;
}

}  // namespace

CConnectionDlg::CConnectionDlg(CLogonInfo& logon) : m_logon(logon) {
  setWindowTitle(textOf(Text::SettingsTitle));
  QGridLayout* grid = dialogGrid(*this);
  grid->setColumnStretch(1, 1);
  grid->addWidget(new QLabel(textOf(Text::ServerNameOrAddress)), 0, 1);
  grid->addWidget(new QLabel(textOf(Text::Port)), 0, 2);
  for (int slot = 1; slot <= int(m_slots.size()); ++slot) addSlot(*grid, slot);

  QPushButton* defaults = makeButton(Text::RestoreApplicationDefault, "defaults");
  QPushButton* save = makeButton(Text::SaveButton, "save");
  QPushButton* cancel = makeButton(Text::CancelButton, "cancel");
  save->setDefault(true);
  connect(defaults, &QPushButton::clicked, this, &CConnectionDlg::restoreDefaults);
  connect(save, &QPushButton::clicked, this, &CConnectionDlg::save);
  connect(cancel, &QPushButton::clicked, this, &QDialog::reject);
  QHBoxLayout* buttons = dialogButtons({save, cancel});
  buttons->insertWidget(0, defaults);
  grid->setRowMinimumHeight(4, 8);
  grid->addLayout(buttons, 5, 0, 1, 4);
}

void CConnectionDlg::addSlot(QGridLayout& grid, int slot) {
  const QString number = QString::number(slot);
  Slot& fields = m_slots[size_t(slot - 1)];
  fields = {makeField("address" + number, 240), makeField("port" + number, 60)};
  fields.port->setValidator(new QRegularExpressionValidator(QRegularExpression("[0-9]{0,5}"), fields.port));
  fields.port->setMaximumWidth(60);
  const CServer& server = m_logon.ServerSlot(slot);
  if (!server.host.isEmpty() && server.port > 0) {
    fields.address->setText(server.host);
    fields.port->setText(QString::number(server.port));
  }
  constexpr int names[] = {Text::Server1, Text::Server2, Text::Server3};
  QPushButton* reset = makeButton(Text::ResetButton, "reset" + number);
  connect(reset, &QPushButton::clicked, this, [this, slot] { resetSlot(slot); });
  grid.addWidget(new QLabel(textOf(names[slot - 1])), slot, 0);
  grid.addWidget(fields.address, slot, 1);
  grid.addWidget(fields.port, slot, 2);
  grid.addWidget(reset, slot, 3);
}

void CConnectionDlg::resetSlot(int slot) {
  const auto& known = Deployment::current().tradingServers;
  const Deployment::Server server = slot <= known.size() ? known[slot - 1] : Deployment::Server{.port = 0};
  const Slot& fields = m_slots[size_t(slot - 1)];
  fields.address->setText(server.host);
  fields.port->setText(server.port > 0 ? QString::number(server.port) : QString());
  m_logon.SetServer(slot, server.host, server.port);
}

void CConnectionDlg::save() {
  if (!isValid()) return;
  for (int slot = 1; slot <= int(m_slots.size()); ++slot) {
    const Slot& fields = m_slots[size_t(slot - 1)];
    m_logon.SetServer(slot, fields.address->text().trimmed(), fields.port->text().toInt());
  }
  accept();
}

bool CConnectionDlg::isValid() {
  const auto isEmpty = [](const QLineEdit* field) { return field->text().trimmed().isEmpty(); };
  const auto isBlank = [&](const Slot& s) { return isEmpty(s.address) && isEmpty(s.port); };
  if (std::ranges::all_of(m_slots, isBlank)) return refuse(Text::FillInOneServer, *m_slots[0].address);
  for (const Slot& slot : m_slots)
    if (isEmpty(slot.address) != isEmpty(slot.port)) return refuse(Text::FillInServerAndPort, *slot.address);
  for (const Slot& slot : m_slots) {
    const int port = slot.port->text().toInt();
    if (!isBlank(slot) && (port < 1 || port > 65534)) return refuse(Text::InvalidPort, *slot.port);
  }
  return true;
}

bool CConnectionDlg::refuse(int textId, QLineEdit& field) {
  CAlertDlg::Show(textId);
  field.setFocus();
  field.selectAll();
  return false;
}

void CConnectionDlg::restoreDefaults() {
  if (!CMessageDlg::Ask(Text::RestoreApplicationDefault, Text::ConfirmResetAllSettings)) return;
  for (int slot = 1; slot <= int(m_slots.size()); ++slot) resetSlot(slot);
  m_logon.LastLogonServer = m_logon.ServerSlot(1).text;
  theApp().m_bClearSettingsOnLogon = true;
  accept();
}
