// Why a link could not be made or was lost, as a user is told.
#pragma once

#include <QAbstractSocket>
#include <QSslError>
#include <QString>

enum class LinkFailure {
  None,
  Lost,
  Unreachable,
  NoAnswer,
  HandshakeFailed,
  CertificateExpired,
  CertificateNotYetValid,
  CertificateRevoked,
  CertificateUntrusted,
  CertificateForAnother,
  Garbled,
};

LinkFailure linkFailure(QAbstractSocket::SocketError error);
LinkFailure linkFailure(QSslError::SslError error);

// One sentence. language: 0 or 3 English, 1 Traditional Chinese, 2 Simplified Chinese.
QString linkFailureText(LinkFailure failure, int language = 0);
