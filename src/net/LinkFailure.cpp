#include "net/LinkFailure.h"

#include <array>

namespace {

constexpr std::array<std::array<const char*, 3>, 11> Texts = {{
    {"", "", ""},
    {"The connection to the server was lost.", "與伺服器的連線已中斷。", "与服务器的连接已中断。"},
    {"The server can't be reached. Check the network of this computer.", "無法連接伺服器，請檢查此電腦的網絡。",
     "无法连接服务器，请检查此电脑的网络。"},
    {"The server doesn't answer.", "伺服器沒有回應。", "服务器没有响应。"},
    {"No secure connection to the server could be made. Nothing was sent.",
     "無法與伺服器建立安全連線，沒有傳送任何資料。", "无法与服务器建立安全连接，没有发送任何数据。"},
    {"The server's certificate has expired. Nothing was sent.", "伺服器的證書已過期，沒有傳送任何資料。",
     "服务器的证书已过期，没有发送任何数据。"},
    {"The server's certificate is not valid yet. Nothing was sent. Check the date of this computer.",
     "伺服器的證書尚未生效，沒有傳送任何資料。請檢查此電腦的日期。",
     "服务器的证书尚未生效，没有发送任何数据。请检查此电脑的日期。"},
    {"The server's certificate was revoked. Nothing was sent.", "伺服器的證書已被撤銷，沒有傳送任何資料。",
     "服务器的证书已被吊销，没有发送任何数据。"},
    {"The server's certificate was not issued by a trusted authority. Nothing was sent.",
     "伺服器的證書並非由可信任的機構簽發，沒有傳送任何資料。",
     "服务器的证书并非由可信任的机构签发，没有发送任何数据。"},
    {"The server's certificate belongs to another server. Nothing was sent.",
     "伺服器的證書屬於另一個伺服器，沒有傳送任何資料。", "服务器的证书属于另一个服务器，没有发送任何数据。"},
    {"The server sent data that can't be read. The connection was closed.", "伺服器傳來無法讀取的資料，連線已關閉。",
     "服务器传来无法读取的数据，连接已关闭。"},
}};

}  // namespace

LinkFailure linkFailure(QAbstractSocket::SocketError error) {
  switch (error) {
    case QAbstractSocket::HostNotFoundError:
    case QAbstractSocket::ConnectionRefusedError:
    case QAbstractSocket::NetworkError:
      return LinkFailure::Unreachable;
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

QString linkFailureText(LinkFailure failure, int language) {
  return QString::fromUtf8(Texts.at(size_t(failure)).at(language == 1 || language == 2 ? size_t(language) : 0));
}
