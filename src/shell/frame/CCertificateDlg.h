// Shows the certificate by which the trading server has proved its identity.
#pragma once

#include "shell/views/ProgramDialog.h"

class QSslCertificate;

class CCertificateDlg : public ProgramDialog {
 public:
  explicit CCertificateDlg(const QSslCertificate& certificate);
};
