#include "session/guard/CReConnectDlg.h"

#include <QGridLayout>
#include <QLineEdit>

#include "core/CLogonInfo.h"
#include "look/Look.h"
#include "model/ModelHost.h"
#include "resources/Text.h"

namespace {

constexpr int kServers = 5;
constexpr int kOwnServers = 3;  // the servers that users can set are shown also while they are empty
constexpr int kWidth = 460;

bool isSet(const CServer& server) { return !server.host.isEmpty() && server.port > 0; }

}  // namespace

CReConnectDlg::CReConnectDlg(const CLogonInfo& logon, bool linkWasLost, LinkFailure why)
    : SessionDialog(Text::ProductName), linkWasLost_(linkWasLost) {
  keepOpen();
  setWindowTitle(textOf(Text::ProductName) + u' ' +
                 textOf(linkWasLost ? Text::ConnectionBrokenTitle : Text::UnableToConnectTitle));

  form_.addText(linkWasLost ? Text::ConnectionBrokenAdvice : Text::UnableToConnectAdvice, kWidth);
  auto* servers = new QWidget;
  auto* grid = new QGridLayout(servers);
  grid->setContentsMargins(0, 8, 0, 0);
  grid->setSpacing(6);
  grid->setColumnStretch(1, 1);
  for (int slot = 1; slot <= kServers; ++slot)
    if (slot <= kOwnServers || isSet(logon.ServerSlot(slot))) addServer(*grid, slot, logon);
  form_.addWide(servers);
  connect(form_.addCancel(Text::ShutdownButton), &QPushButton::clicked, this, [this] { reject(); });
  if (proposed_) proposed_->setFocus();
  if (why != LinkFailure::None && why != LinkFailure::Lost) form_.sayError(textOf(linkFailureText(why)));
}

void CReConnectDlg::addServer(QGridLayout& grid, int slot, const CLogonInfo& logon) {
  const CServer& server = logon.ServerSlot(slot);
  const bool isConfigured = isSet(server);
  const bool isBroken = isConfigured && server.text == logon.LastLogonServer;

  auto* address = new QLineEdit(isConfigured ? server.text : QString());
  address->setReadOnly(true);
  address->setFocusPolicy(Qt::NoFocus);
  auto* state = new QLabel;
  if (isConfigured)
    state->setText(textOf(!isBroken ? Text::AvailableServer : linkWasLost_ ? Text::Broken : Text::CannotConnect));
  setTextColour(*state, isBroken ? look::kError : look::kFocus);
  auto* button = new QPushButton(textOf(isBroken ? Text::ReConnect : Text::Connect));
  if (isBroken) setTextColour(*address, look::kError);
  if (isBroken || (isConfigured && !proposed_)) proposed_ = button;
  button->setAutoDefault(isConfigured);
  button->setEnabled(isConfigured);
  connect(button, &QPushButton::clicked, this, [this, text = server.text] {
    selectedServer_ = text;
    accept();
  });

  const int row = slot - 1;
  grid.addWidget(new QLabel(textOf(Text::Server) + u' ' + QString::number(slot)), row, 0);
  grid.addWidget(address, row, 1);
  grid.addWidget(state, row, 2);
  grid.addWidget(button, row, 3);
  for (QWidget* field : {static_cast<QWidget*>(address), static_cast<QWidget*>(button)})
    field->setMinimumHeight(look::kDialogField);
}
