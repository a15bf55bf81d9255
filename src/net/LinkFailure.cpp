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
  switch (failure) {
    case LinkFailure::None:
    case LinkFailure::Lost:
      break;
    case LinkFailure::Unreachable:
      return Text::ServerUnreachable;
    case LinkFailure::NoAnswer:
      return Text::ServerSilent;
    case LinkFailure::ProxyNeedsPassword:
      return Text::ProxyNeedsPassword;
    case LinkFailure::HandshakeFailed:
      return Text::NoSecureConnection;
    case LinkFailure::CertificateExpired:
      return Text::CertificateExpired;
    case LinkFailure::CertificateNotYetValid:
      return Text::CertificateNotYetValid;
    case LinkFailure::CertificateRevoked:
      return Text::CertificateRevoked;
    case LinkFailure::CertificateUntrusted:
      return Text::CertificateUntrusted;
    case LinkFailure::CertificateForAnother:
      return Text::CertificateForAnother;
    case LinkFailure::AuthorityUnreadable:
      return Text::AuthorityUnreadable;
    case LinkFailure::Garbled:
      return Text::UnreadableData;
  }
  return Text::LinkLost;
}
