// Whom the trading server has proved itself to be.
#pragma once

#include <QDialog>

class QSslCertificate;

class CCertificateDlg : public QDialog {
  Q_OBJECT

 public:
  explicit CCertificateDlg(const QSslCertificate& certificate);
};
