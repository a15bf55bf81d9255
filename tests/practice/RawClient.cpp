#include "practice/RawClient.h"

#include <gtest/gtest.h>

#include <QElapsedTimer>
#include <QSslConfiguration>

#include "core/Crypto.h"

using namespace Qt::StringLiterals;

QString sealed(const QString& pin, const QString& oneTimeKey) {
  return QString::fromLatin1(RsaEncryptBase64(Base64Decode(oneTimeKey), ComputeSha256(pin.toUtf8()).toHex()));
}

RawClient::RawClient(MarketThread& market) {
  QSslConfiguration tls = QSslConfiguration::defaultConfiguration();
  tls.setCaCertificates(QSslCertificate::fromPath(market.folder() + u"/authority.pem"_s));
  socket.setSslConfiguration(tls);
  socket.connectToHostEncrypted(u"127.0.0.1"_s, market.ports().trading, u"trade1.practice.halvex.example"_s);
  EXPECT_TRUE(socket.waitForEncrypted()) << qPrintable(socket.errorString());
}

void RawClient::read(int atMostMs) {
  if (!socket.bytesAvailable()) socket.waitForReadyRead(atMostMs);
  const QByteArray bytes = socket.readAll();
  incoming_.add(bytes, [&](QByteArrayView frame) {
    const XmlNode task = XmlNode::parse(TransportFramePayload(frame));
    for (const XmlNode& message : task.children()) {
      if (message.attr("Type") != u"DFReqReply") {
        replies_.push_back(message);
        continue;
      }
      for (const XmlNode& push : message.children()) pushes.push_back(push);
    }
  });
}

XmlNode RawClient::exchange(const char* type, const QString& body) {
  const QString reference = u"HV"_s + QString::number(++reference_);
  const QString envelope =
      u"<TASK><MESSAGE Type=\"%1\" Session=\"%2\" Reference=\"%3\" Mode=\"P\" Product=\"2\">"_s.arg(
          QLatin1StringView(type), session, reference) +
      body + u"</MESSAGE></TASK>"_s;
  socket.write(EncodeTransportFrame(envelope.toUtf8()));
  QElapsedTimer time;
  time.start();
  while (time.elapsed() < 15000 && socket.state() == QAbstractSocket::ConnectedState) {
    for (auto reply = replies_.begin(); reply != replies_.end(); ++reply) {
      if (reply->attr("Reference") != reference) continue;
      const XmlNode found = *reply;
      replies_.erase(reply);
      return found;
    }
    read(100);
  }
  return {};
}

XmlNode RawClient::ask(const QString& body) { return exchange("APIReq", body).firstChild(); }

XmlNode RawClient::waitForPush(const char* name, int atMostMs) {
  QElapsedTimer time;
  time.start();
  do {
    for (auto push = pushes.begin(); push != pushes.end(); ++push) {
      if (push->attr("API") != QLatin1StringView(name)) continue;
      const XmlNode found = *push;
      pushes.erase(push);
      return found;
    }
    read(20);
  } while (time.elapsed() < atMostMs);
  return {};
}

QString RawClient::logon(const QString& logonId, const QString& pin) {
  const XmlNode reply = exchange("LogonReq", QString());
  session = reply.attr("Session");
  const XmlNode key = ask(XmlElement("ESERVICE_REQUESTVERIFY").attr("LogonID", logonId));
  const XmlNode answer =
      ask(XmlElement("ESERVICE_PINVERIFY").attr("LogonID", logonId).attr("PIN", sealed(pin, key.attr("OneTimeKey"))));
  clientCode = answer.attr("ClientCode");
  return answer.attr("Result");
}

QString RawClient::logon(const SsoUser& user, const QString& pin) {
  session = exchange("LogonReq", QString()).attr("Session");
  const XmlNode keys = ask(XmlElement("SSO_REQUEST_VERIFY")
                               .attr("ClientCode", user.clientCode)
                               .attr("VerifyType", "1")
                               .attr("UUID", user.deviceId)
                               .attr("RegistrationID", user.registrationId));
  const QByteArray response = RsaDecryptBase64(Base64Decode(user.privateKey), keys.attr("Challenge").toLatin1());
  return ask(XmlElement("SSO_PIN_VERIFY")
                 .attr("ClientCode", user.clientCode)
                 .attr("PIN", sealed(pin, keys.attr("OneTimeKey")))
                 .attr("Response", QString::fromLatin1(response)))
      .attr("Result");
}

void RawClient::enter(const QString& logonId, const QString& pin) {
  ASSERT_EQ(logon(logonId, pin), u"1");
  XmlElement choice("E_ACCOUNT_LOGON_TUPLE");
  QString chosen[4];
  for (const XmlNode& row : ask(XmlElement("E_ACCOUNT_LIST_ALL").attr("ClientCode", clientCode)).children()) {
    const int first = row.attr("IsGlobal") == u"Y" ? 2 : 0;
    if (!chosen[first].isEmpty()) continue;
    chosen[first] = row.attr("AccountID");
    chosen[first + 1] = row.attr("AccountType");
  }
  account = chosen[0];
  accountType = chosen[1];
  const XmlNode entered = ask(choice.attr("HAccountID", chosen[0])
                                  .attr("HAccountType", chosen[1])
                                  .attr("GAccountID", chosen[2])
                                  .attr("GAccountType", chosen[3]));
  ASSERT_EQ(entered.attr("Result"), u"1");
  for (const int kind : {4, 12}) {
    ask(XmlElement("PUSH_REGISTER").attr("RegisterType", kind).attr("TargetCode", entered.attr("LogonAccountID")));
  }
}
