#include "net/LinkFailure.h"

#include "resources/Text.h"

LinkFailure linkFailure(QAbstractSocket::SocketError error) {
  switch (error) {
    case QAbstractSocket::HostNotFoundError:
    case QAbstractSocket::ConnectionRefusedError:
    case QAbstractSocket::NetworkError:
    case QAbstractSocket::SocketAccessError:  // a proxy that lets no one connect to this port
    case QAbstractSocket::ProxyConnectionRefusedError:
    case QAbstractSocket::ProxyConnectionClosedError:
    case QAbstractSocket::ProxyConnectionTimeoutError:
    case QAbstractSocket::ProxyNotFoundError:
    case QAbstractSocket::ProxyProtocolError:
      return LinkFailure::Unreachable;
    case QAbstractSocket::ProxyAuthenticationRequiredError:
      return LinkFailure::ProxyNeedsPassword;
    case QAbstractSocket::SocketTimeoutError:
      return LinkFailure::NoAnswer;
    case QAbstractSocket::SslHandshakeFailedError:
    case QAbstractSocket::SslInternalError:
    case QAbstractSocket::SslInvalidUserDataError:
      return LinkFailure::HandshakeFailed;
    default:
      return LinkFailure::Lost;
  }
}

LinkFailure linkFailure(QSslError::SslError error) {
  switch (error) {
    case QSslError::CertificateExpired:
      return LinkFailure::CertificateExpired;
    case QSslError::CertificateNotYetValid:
      return LinkFailure::CertificateNotYetValid;
    case QSslError::CertificateRevoked:
      return LinkFailure::CertificateRevoked;
    case QSslError::HostNameMismatch:
      return LinkFailure::CertificateForAnother;
    default:
      return LinkFailure::CertificateUntrusted;
  }
}

Text::Id linkFailureText(LinkFailure failure) {
  using enum LinkFailure;
  constexpr std::pair<LinkFailure, Text::Id> kTexts[] = {
      {Unreachable, Text::ServerUnreachable},
      {NoAnswer, Text::ServerSilent},
      {ProxyNeedsPassword, Text::ProxyNeedsPassword},
      {HandshakeFailed, Text::NoSecureConnection},
      {CertificateExpired, Text::CertificateExpired},
      {CertificateNotYetValid, Text::CertificateNotYetValid},
      {CertificateRevoked, Text::CertificateRevoked},
      {CertificateUntrusted, Text::CertificateUntrusted},
      {CertificateForAnother, Text::CertificateForAnother},
      {AuthorityUnreadable, Text::AuthorityUnreadable},
      {Garbled, Text::UnreadableData},
  };
  for (const auto& [known, text] : kTexts)
    if (known == failure) return text;
  return Text::LinkLost;
}
