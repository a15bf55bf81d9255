// Whom the trading server has proved itself to be.
#pragma once

#include "shell/views/ProgramDialog.h"

class QSslCertificate;

class CCertificateDlg : public ProgramDialog {
 public:
  explicit CCertificateDlg(const QSslCertificate& certificate);
};
