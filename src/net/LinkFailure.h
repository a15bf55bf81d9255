// Why a link could not be made or was lost, as a user is told.
#pragma once

#include <QAbstractSocket>
#include <QSslError>

#include "resources/Text.h"

enum class LinkFailure {
  None,
  Lost,
  Unreachable,
  NoAnswer,
  ProxyNeedsPassword,
  HandshakeFailed,
  CertificateExpired,
  CertificateNotYetValid,
  CertificateRevoked,
  CertificateUntrusted,
  CertificateForAnother,
  AuthorityUnreadable,
  Garbled,
};

LinkFailure linkFailure(QAbstractSocket::SocketError error);
LinkFailure linkFailure(QSslError::SslError error);

// One sentence.
Text::Id linkFailureText(LinkFailure failure);
