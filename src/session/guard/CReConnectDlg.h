// The link to the server broke, or could not be made. The program goes on with the server that the user picks, and
// connects to none by itself.
#pragma once

#include "net/LinkFailure.h"
#include "session/form/SessionDialog.h"

class CLogonInfo;
class QGridLayout;

class CReConnectDlg : public SessionDialog {
 public:
  CReConnectDlg(const CLogonInfo& logon, bool linkWasLost, LinkFailure why);

  const QString& selectedServer() const { return selectedServer_; }  // "host:port"

 private:
  void addServer(QGridLayout& grid, int slot, const CLogonInfo& logon);

  QPushButton* proposed_ = nullptr;  // to the server that failed, else to the first
  const bool linkWasLost_;
  QString selectedServer_;
};
