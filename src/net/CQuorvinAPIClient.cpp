#include "net/CQuorvinAPIClient.h"

#include "core/CrashReport.h"
#include "core/XmlElement.h"
#include "net/PeerWatch.h"

namespace {

constexpr int ProductCode = 2;
constexpr int NoDemonstrationServer = 50017;

bool isHeartbeat(const QString& request) { return request.startsWith(u"<HEARTBEAT"); }

}  // namespace

CQuorvinAPIClient::CQuorvinAPIClient(ApiClientSettings settings)
    : settings_(std::move(settings)),
      connector_({
          .onSecure =
              [this] {
                wasSecure_ = true;
                ApiClientEvent event{ApiClientEvent::Connection, 2};
                event.certificate = connector_.peerCertificate();
                settings_.callback(std::move(event));
              },
          .onReceived =
              [this](QByteArray bytes) {
                silence_.stop();
                packets_.post([=, this] { ProcessPacketLoop(bytes); });
              },
          .onClosed =
              [this](LinkFailure why) {
                packets_.post([=, this, wasSecure = wasSecure_] {
                  ApiClientEvent event{ApiClientEvent::Connection, 0, wasSecure};
                  event.failure = why;
                  settings_.callback(std::move(event));
                });
              },
      }) {
  packets_.start();
}

CQuorvinAPIClient::~CQuorvinAPIClient() {
  Logoff();
  connector_.Close();
}

bool CQuorvinAPIClient::Logon(LogonPost logon) {
  return !logon.logonId.isEmpty() && LogonReq({.logonId = std::move(logon.logonId),
                                               .pinDigest = std::move(logon.pinDigest),
                                               .logonType = std::move(logon.logonType)});
}

bool CQuorvinAPIClient::SsoLogon(LogonPost logon) {
  logon.logonId.clear();
  return !logon.clientCode.isEmpty() && LogonReq(std::move(logon));
}

QString CQuorvinAPIClient::GetSession() const {
  const std::scoped_lock lock(parameters_);
  return session_;
}

bool CQuorvinAPIClient::LogonReq(LogonPost logon) {
  registering_ = logon.logonType == "SR";
  {
    const std::scoped_lock lock(parameters_);
    logon_ = std::move(logon);
    session_.clear();
  }
  return SendEnvelope(requests_.NextReference(), {}, "LogonReq");
}

bool CQuorvinAPIClient::SendApiRequest(const QString& request, std::weak_ptr<CApiProcessor*> requester,
                                       qintptr callerTag, bool firstElementOnly, std::chrono::milliseconds askedAt) {
  firstElementOnly_ = firstElementOnly;
  // The request is added before it is sent: its answer can come before `SendEnvelope` returns.
  const QString reference =
      requests_.add({std::make_shared<const QString>(request), std::move(requester), callerTag, askedAt});
  if (isHeartbeat(request) && answersHeartbeats_) awaitSignOfLife();
  return SendEnvelope(reference, request, "APIReq");
}

// Ends the connection when nothing has come for `kSilenceLimit` after a heartbeat. `watchPeer` does not notice a
// program that hangs: its system still acknowledges every byte. The seconds are counted one by one, so that a computer
// that has slept reads what has arrived before the limit is reached.
void CQuorvinAPIClient::awaitSignOfLife() {
  silence_.start(std::chrono::seconds(1), [this, left = kSilenceLimit / std::chrono::seconds(1)]() mutable {
    if (--left > 0) return;
    silence_.stop();
    connector_.Drop(LinkFailure::NoAnswer);
  });
}

bool CQuorvinAPIClient::SendEnvelope(const QString& reference, const QString& body, const char* type) {
  // In one call: a "%" in the session would be filled in by the next.
  const QString head =
      QStringLiteral("<TASK><MESSAGE Type=\"%1\" Session=\"%2\" Reference=\"%3\" Mode=\"%4\" Product=\"%5\">")
          .arg(QLatin1String(type), XmlElement::escape(GetSession()), reference, settings_.demonstration ? u"D" : u"P",
               QString::number(ProductCode));
  if (SendText(head + body + QStringLiteral("</MESSAGE></TASK>"))) return true;
  qWarning("%s %s was not sent: %s", type, qUtf8Printable(reference),
           connector_.isSecure() ? "it is too long for one message" : "there is no connection");
  return false;
}

bool CQuorvinAPIClient::SendText(const QString& text) {
  return connector_.Send(EncodeTransportFrame(text.toUtf8())) > 0;
}

void CQuorvinAPIClient::ProcessPacketLoop(const QByteArray& bytes) {
  const bool whole = frames_.add(bytes, [this](QByteArrayView frame) {
    const QByteArray payload = TransportFramePayload(frame);
    if (payload.isNull()) {
      qWarning("A message of %lld bytes from the server could not be unpacked.", qlonglong(frame.size()));
      return;
    }
    // An error in one message must not keep the next ones from being handled.
    try {
      ProcessReply(payload);
    } catch (const std::exception& error) {
      qCritical("A message from the server could not be handled: %s", error.what());
      WriteMiniDump("Halvext", error.what());
    }
  });
  if (const qint64 skipped = frames_.takeSkipped()) {
    qWarning("%lld bytes from the server were skipped: %s", qlonglong(skipped), frames_.skippedWhy());
  }
  if (whole) return;
  qWarning("The server sent %s; the connection is closed.", frames_.broken());
  connector_.Drop(LinkFailure::Garbled);
}

void CQuorvinAPIClient::ProcessReply(const QByteArray& utf8) {
  QString error;
  const XmlNode root = XmlNode::parse(utf8, &error);
  if (!root) {
    qWarning("A message from the server is no XML: %s", qUtf8Printable(error));
    return;
  }
  for (const XmlNode& message : root.children()) {
    const QString type = message.attr("Type");
    if (type == "APIReqReply") {
      OnAPIReqReply(message);
    } else if (type == "DFReqReply") {
      OnDFReqReply(message);
    } else if (type == "LogonReqReply") {
      const int result = OnLogonReqReply(message);
      if (result != 1 || registering_) forgetLogon();
      settings_.callback(ApiClientEvent(ApiClientEvent::LogonReply, result, registering_));
    } else if (type == "LogoffReqReply") {
      settings_.callback(ApiClientEvent(ApiClientEvent::LogoffReply, OnLogoffReqReply(message)));
    } else {
      qWarning("A message from the server was skipped: its type \"%s\" is unknown.", qUtf8Printable(type.left(40)));
    }
  }
}

int CQuorvinAPIClient::OnLogonReqReply(const XmlNode& message) {
  const QString session = message.attr("Session");
  if (session.isEmpty()) return 0;
  LogonPost logon;
  {
    const std::scoped_lock lock(parameters_);
    session_ = session;
    logon = logon_;
  }
  const XmlNode answer = message.firstChild();
  if (!answer) return 0;
  if (settings_.demonstration && answer.attr("Mode") != "D") return NoDemonstrationServer;
  if (answer.attr("Result") != "1") return 0;
  if (logon.logonType == "NS") return sendOwnRequest(BuildServiceVerifyRequest(logon));
  if (logon.logonType == "SL") return sendOwnRequest(BuildSsoVerifyRequest(logon));
  return 1;
}

int CQuorvinAPIClient::OnLogoffReqReply(const XmlNode& message) {
  if (message.firstChild().attr("Result") != "1") return 0;
  loggedOn_ = false;
  return 1;
}

void CQuorvinAPIClient::OnDFReqReply(const XmlNode& message) {
  for (const XmlNode& push : message.children()) {
    auto data = readElement(message, push);
    data->isPush = true;
    ApiClientEvent event{ApiClientEvent::Push};
    event.data = std::move(data);
    settings_.callback(std::move(event));
  }
}

void CQuorvinAPIClient::OnAPIReqReply(const XmlNode& message) {
  const CAPIRequestItem request = requests_.find(message.attr("Reference"));
  // Any reply to a heartbeat counts. A server that has never sent one is not given up for its silence.
  if (request.requestText && isHeartbeat(*request.requestText)) answersHeartbeats_ = true;
  for (const XmlNode& reply : message.children()) {
    if (OnSecondFactorReply(reply)) continue;
    auto data = readElement(message, reply);
    if (!request.requestText) {
      qWarning("Nobody asked for the reply %s (%s); no window gets it.", qUtf8Printable(data->API.left(60)),
               qUtf8Printable(data->Reference.left(20)));
    }
    data->requester = request.requester;
    data->requestText = request.requestText;
    data->callerTag = request.callerTag;
    data->askedAt = request.askedAt;
    data->sentAt = request.sentAt;
    ApiClientEvent event{ApiClientEvent::Reply};
    event.data = std::move(data);
    settings_.callback(std::move(event));
    if (firstElementOnly_) break;
  }
}

std::unique_ptr<CApiReplyData> CQuorvinAPIClient::readElement(const XmlNode& message, const XmlNode& element) const {
  auto data = std::make_unique<CApiReplyData>();
  data->Reference = message.attr("Reference");
  data->API = element.attr("API");
  data->element = element;
  data->receivedAt = platform::wallNow();
  if (settings_.decoder) data->rows = settings_.decoder(data->API, element);
  return data;
}

bool CQuorvinAPIClient::OnSecondFactorReply(const XmlNode& reply) {
  const QString api = reply.attr("API");
  if (api == "SSO_REQUEST_VERIFY") {
    OnOneTimeKey(ApiClientEvent::SsoLogon, reply);
  } else if (api == "ESERVICE_REQUESTVERIFY") {
    OnOneTimeKey(ApiClientEvent::ClassicLogon, reply);
  } else if (api == "SSO_PIN_VERIFY") {
    OnPinReply(ApiClientEvent::SsoLogon, ReadSsoPinReply(reply), reply);
  } else if (api == "ESERVICE_PINVERIFY") {
    OnPinReply(ApiClientEvent::ClassicLogon, ReadServicePinReply(reply), reply);
  } else {
    return false;
  }
  return true;
}

void CQuorvinAPIClient::OnOneTimeKey(ApiClientEvent::Kind kind, const XmlNode& reply) {
  QString request;
  {
    const std::scoped_lock lock(parameters_);
    if (logon_.logonType.isEmpty()) return qWarning("A key for the PIN was skipped: no logon is under way.");
    request =
        kind == ApiClientEvent::SsoLogon ? BuildSsoPinRequest(logon_, reply) : BuildServicePinRequest(logon_, reply);
  }
  forgetLogon();
  // The server's own reason tells the user more than a refused empty PIN would.
  if (reply.is("ERRORS") || reply.is("ERROR")) return OnPinReply(kind, std::nullopt, reply);
  sendOwnRequest(request);
}

// The PIN's digest and this computer's key are overwritten as soon as they have been used.
void CQuorvinAPIClient::forgetLogon() {
  const std::scoped_lock lock(parameters_);
  std::exchange(logon_, {}).forgetSecrets();
}

void CQuorvinAPIClient::OnPinReply(ApiClientEvent::Kind kind, std::optional<VerifiedLogon> logon,
                                   const XmlNode& reply) {
  ApiClientEvent event{kind};
  if (logon) {
    loggedOn_ = true;
    event.first = 1;
    event.logon = std::move(logon);
  } else {
    event.second = ReadRefusalCode(reply);
    event.data = std::make_unique<CApiReplyData>();
    event.data->API = reply.attr("API");
    event.data->element = reply;
  }
  settings_.callback(std::move(event));
}
