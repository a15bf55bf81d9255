#include "shell/app/ServerLink.h"

#include "core/AppMessages.h"
#include "core/CLogonInfo.h"
#include "core/Deployment.h"
#include "core/Edition.h"
#include "model/routing/ReplyDecoder.h"

namespace {

TradingHost withTrust(const CServer& server) {
  const Deployment& deployment = Deployment::current();
  TradingHost trusted{.host = server.host, .port = quint16(server.port), .domain = deployment.certificateDomain};
  const QString& file = deployment.certificateAuthority;
  if (file.isEmpty()) return trusted;
  trusted.authorities = QSslCertificate::fromPath(file, QSsl::Pem, QSslCertificate::PatternSyntax::FixedString);
  if (trusted.authorities->isEmpty()) qWarning() << "No certificate can be read from" << file;
  return trusted;
}

}  // namespace

ServerLink::ServerLink(std::function<void(ApiClientEvent&)> listener) : listener_(std::move(listener)) {}

ServerLink::~ServerLink() { close(); }

void ServerLink::open(const CServer& server) {
  close();
  qInfo("Connecting to %s:%d", qUtf8Printable(server.host), int(server.port));
  const platform::TargetId here = targetId();
  const int connection = ++connection_;
  const auto tell = [=](ApiClientEvent event) {
    platform::post(here, WM_APP_API_COMMAND, connection, 0, std::make_unique<ApiClientEvent>(std::move(event)));
  };
  m_pApiThread = std::make_unique<CQuorvinAPIThread>(
      ApiClientSettings{withTrust(server), edition::demonstration, decodeReply, tell});
  m_pApiThread->start();
}

void ServerLink::close() {
  if (m_bConnected) qInfo("The session with the server ends");
  ++connection_;
  m_bConnected = false;
  certificate_.reset();
  CQuorvinAPIThread::end(std::move(m_pApiThread));
}

void ServerLink::logOn(const CLogonInfo& logon) {
  if (!m_pApiThread) return;
  LogonPost post{.logonId = logon.LogonID,
                 .pinDigest = logon.PinDigest(),
                 .logonType = logon.LogonType,
                 .registrationId = logon.RegistrationID,
                 .deviceUuid = logon.DeviceID,
                 .devicePrivateKey = logon.PKey,
                 .clientCode = logon.ClientCode};
  if (logon.LogonType == u"SL")
    m_pApiThread->PostSsoLogonRequest(std::move(post));
  else
    m_pApiThread->PostLogonRequest(std::move(post));
}

void ServerLink::postRequest(const QString& request, CApiProcessor* requester, qintptr callerTag,
                             bool firstElementOnly) {
  if (!m_bConnected) return;
  if (firstElementOnly)
    m_pApiThread->PostApiRequestSingle(request, requester);
  else
    m_pApiThread->PostApiRequest(request, requester, callerTag);
}

qintptr ServerLink::onMessage(platform::Message& message) {
  if (message.wParam != connection_) return 0;
  const auto event = message.payload.take<ApiClientEvent>();
  follow(*event);
  listener_(*event);
  return 0;
}

void ServerLink::follow(const ApiClientEvent& event) {
  switch (event.kind) {
    case ApiClientEvent::Connection:
      m_bConnected = false;
      certificate_ = event.certificate.isNull() ? std::nullopt : std::optional(event.certificate);
      break;
    case ApiClientEvent::LogonReply:
      m_bConnected = event.first == 1 && event.second == 1;
      break;
    case ApiClientEvent::SsoLogon:
    case ApiClientEvent::ClassicLogon:
      m_bConnected = event.first == 1;
      break;
    default:
      break;
  }
}
