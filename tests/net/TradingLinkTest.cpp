#include <gmock/gmock.h>

#include <QTcpServer>

#include "core/CLogonInfo.h"
#include "core/Crypto.h"
#include "net/TestLink.h"
#include "net/TestTradingServer.h"
#include "platform/Clock.h"
#include "support/LogLines.h"

using testing::ElementsAre;

namespace {

class Processor : public CApiProcessor {
 public:
  void OnApiReply(const CApiReplyData& reply) override { replies << reply.API; }
  QStringList replies;
};

QString summary(const ApiClientEvent& event) {
  return QStringLiteral("%1: %2 %3").arg(event.kind).arg(event.first).arg(event.second);
}

LogonPost logonOf(const char* type) {
  return {.logonId = "jane", .pinDigest = CLogonInfo::DigestOfPin("demo1234"), .logonType = type, .clientCode = "C1"};
}

}  // namespace

TEST(TradingLink, LogsOnWithoutSendingThePin) {
  const RsaKeyPair oneTime = GenerateRsaKeyPair(), device = GenerateRsaKeyPair();
  TestTradingServer server(identity());
  XmlNode pinRequest;
  server.answer = [&](const XmlNode& message) -> QString {
    const QString reference = message.attr("Reference");
    const XmlNode request = message.firstChild();
    if (message.attr("Type") == "LogonReq") {
      return server.message("LogonReqReply", reference, "<ANSWER Result=\"1\" />");
    }
    if (request.is("SSO_REQUEST_VERIFY")) {
      const QString challenge = RsaEncryptBase64(Base64Decode(device.publicKey), "the challenge");
      return server.message("APIReqReply", reference,
                            QStringLiteral("<ANSWER API=\"SSO_REQUEST_VERIFY\" OneTimeKey=\"%1\" Challenge=\"%2\" />")
                                .arg(QString(oneTime.publicKey), challenge));
    }
    pinRequest = request;
    return server.message("APIReqReply", reference,
                          "<ANSWER API=\"SSO_PIN_VERIFY\" Result=\"2\" OneTimeKey=\"next\" ClientCode=\"C1\" "
                          "LogonID=\"jane\" PINLastVerifyDateTime=\"20261224090000\" />");
  };

  Link link(server.serverPort());
  ASSERT_TRUE(link.connected());
  EXPECT_EQ(link.next().certificate, QSslCertificate(identity().certificate));
  LogonPost logon = logonOf("SL");
  logon.registrationId = "R9";
  logon.deviceUuid = "PC&1";
  logon.devicePrivateKey = device.privateKey;
  ASSERT_TRUE(link.thread->PostSsoLogonRequest(logon));

  EXPECT_EQ(summary(link.next()), "1: 1 0");
  const ApiClientEvent& verified = link.next();
  EXPECT_EQ(summary(verified), "12: 1 0");
  ASSERT_TRUE(verified.logon);
  EXPECT_EQ(verified.logon->pinState, "3");
  EXPECT_EQ(verified.logon->OneTimeKey, "next");
  EXPECT_EQ(verified.logon->PINLastVerifyDateTime, "20261224090000");

  ASSERT_EQ(server.received.size(), 3);
  EXPECT_EQ(
      server.received[0],
      "<TASK><MESSAGE Type=\"LogonReq\" Session=\"\" Reference=\"HV1\" Mode=\"P\" Product=\"2\"></MESSAGE></TASK>");
  EXPECT_EQ(server.received[1],
            "<TASK><MESSAGE Type=\"APIReq\" Session=\"S%5\" Reference=\"HV2\" Mode=\"P\" Product=\"2\">"
            "<SSO_REQUEST_VERIFY ClientCode=\"C1\" VerifyType=\"1\" UUID=\"PC&amp;1\" RegistrationID=\"R9\" />"
            "</MESSAGE></TASK>");
  EXPECT_EQ(RsaDecryptBase64(Base64Decode(oneTime.privateKey), pinRequest.attr("PIN").toLatin1()),
            ComputeSha256("demo1234").toHex());
  EXPECT_EQ(pinRequest.attr("Response"), "the challenge");
  EXPECT_EQ(pinRequest.attr("VersionNo"), "2.0.0.69");

  // Ending the link logs off, and is no loss.
  CQuorvinAPIThread::end(std::move(link.thread));
  EXPECT_TRUE(waitFor([&] { return server.received.size() == 4; }));
  EXPECT_TRUE(server.received.last().contains("Type=\"LogoffReq\" Session=\"S%5\" Reference=\"HV4\""));
  EXPECT_TRUE(waitFor([&] { return !server.last; }));
  EXPECT_EQ(link.events.size(), 3u);
}

TEST(TradingLink, TellsHowALogonEnded) {
  struct Case {
    const char* type;
    bool demonstration;
    const char* reply;
    const char* event;
  };
  const auto pin = [](const char* result) {
    return QStringLiteral("<ANSWER API=\"SSO_PIN_VERIFY\" Result=\"%1\" />").arg(result).toUtf8();
  };
  for (const Case& c : {
           Case{"SL", false, "<ANSWER Result=\"0\" />", "1: 0 0"},
           Case{"SL", false, "", "1: 0 0"},
           Case{"SR", false, "<ANSWER Result=\"1\" />", "1: 1 1"},
           Case{"SR", false, "<ANSWER Result=\"0\" />", "1: 0 1"},
           Case{"SL", true, "<ANSWER Result=\"1\" Mode=\"P\" />", "1: 50017 0"},
           Case{"SR", true, "<ANSWER Result=\"1\" Mode=\"D\" />", "1: 1 1"},
       }) {
    TestTradingServer server(identity());
    server.answer = [&](const XmlNode& message) {
      return server.message("LogonReqReply", message.attr("Reference"), c.reply);
    };
    Link link(server.serverPort(), {.demonstration = c.demonstration});
    ASSERT_TRUE(link.connected());
    link.next();
    link.thread->PostLogonRequest(logonOf(c.type));
    EXPECT_EQ(summary(link.next()), c.event) << c.type << ' ' << c.reply;
  }

  for (const auto& [result, event] : std::map<QByteArray, QString>{
           {"1", "12: 1 0"}, {"3", "12: 1 0"}, {"5", "12: 0 5"}, {"50021", "12: 0 50021"}, {"x", "12: 0 0"}}) {
    TestTradingServer server(identity());
    Link link(server.serverPort());
    ASSERT_TRUE(link.connected());
    link.next();
    ASSERT_TRUE(waitFor([&] { return server.last; }));
    server.send(server.message("APIReqReply", "HV2", pin(result)));
    const ApiClientEvent& told = link.next();
    EXPECT_EQ(summary(told), event);
    if (result == "3") {
      EXPECT_EQ(told.logon->pinState, "4");
      EXPECT_TRUE(told.logon->pinReminder);
    }
  }
}

TEST(TradingLink, SendsNoPinWithoutAKeyForIt) {
  struct Case {
    const char* reply;
    const char* event;
    qsizetype requests;
  };
  for (const Case& c : {
           Case{"<ERRORS API=\"SSO_REQUEST_VERIFY\"><ROW ErrNo=\"50005\" /></ERRORS>", "12: 0 50005", 2},
           Case{"<ANSWER API=\"SSO_REQUEST_VERIFY\" OneTimeKey=\"damaged\" Challenge=\"\" />", "12: 0 5", 3},
       }) {
    TestTradingServer server(identity());
    server.answer = [&](const XmlNode& message) {
      const QString reference = message.attr("Reference");
      const XmlNode request = message.firstChild();
      if (!request) return server.message("LogonReqReply", reference, "<ANSWER Result=\"1\" />");
      if (request.is("SSO_REQUEST_VERIFY")) return server.message("APIReqReply", reference, c.reply);
      EXPECT_EQ(request.attr("PIN") + request.attr("Response"), "");
      return server.message("APIReqReply", reference, "<ANSWER API=\"SSO_PIN_VERIFY\" Result=\"5\" />");
    };
    Link link(server.serverPort());
    ASSERT_TRUE(link.connected());
    link.next();
    link.thread->PostSsoLogonRequest(logonOf("SL"));
    link.next();
    EXPECT_EQ(summary(link.next()), c.event);
    EXPECT_EQ(server.received.size(), c.requests);
  }
}

TEST(TradingLink, GivesEachReplyToWhoAsked) {
  TestTradingServer server(identity());
  Link link(server.serverPort());
  ASSERT_TRUE(link.connected());
  link.next();
  auto closed = std::make_unique<Processor>();
  Processor open;
  link.thread->PostApiRequest("<A Name=\"陳\" />", closed.get());
  link.thread->PostApiRequest("<B />", &open, 42);
  link.thread->PostApiRequestSingle("<C />", nullptr);
  ASSERT_TRUE(waitFor([&] { return server.received.size() == 3; }));
  EXPECT_TRUE(server.received[0].contains("Reference=\"HV1\" Mode=\"P\" Product=\"2\"><A Name=\"陳\" />"));
  closed.reset();

  // The request sent last wanted a single element.
  server.send(server.message("APIReqReply", "HV1", "<ANSWER API=\"A\" />") +
              server.message("DFReqReply", "", "<PUSH API=\"PUSH_X\" /><PUSH API=\"PUSH_Y\" />") +
              server.message("Unknown", "HV2", "<ANSWER API=\"B\" />") +
              server.message("APIReqReply", "HV2", "<ANSWERS API=\"B\"><ROW /></ANSWERS><ANSWERS API=\"B2\" />") +
              server.message("APIReqReply", "HV99", "<ANSWER API=\"NOBODY\" />"));
  QStringList seen;
  while (seen.size() < 5) {
    const ApiClientEvent& event = link.next();
    ASSERT_TRUE(event.data);
    seen << event.data->API + (event.data->isPush ? " push" : "");
    if (auto to = event.data->requester.lock()) (*to)->OnApiReply(*event.data);
    if (event.data->API != "B") continue;
    EXPECT_EQ(*event.data->requestText, "<B />");
    EXPECT_EQ(event.data->callerTag, 42);
    EXPECT_TRUE(event.data->element.firstChild().is("ROW"));
  }
  EXPECT_THAT(seen, ElementsAre("A", "PUSH_X push", "PUSH_Y push", "B", "NOBODY"));
  EXPECT_THAT(open.replies, ElementsAre("B"));
}

TEST(TradingLink, NeverSpeaksToTheWrongServer) {
  struct Case {
    KeyAndCertificate identity;
    LinkFailure failure;
  };
  const CertificateAuthority stranger = CertificateAuthority::create();
  for (const Case& c : {
           Case{authority().issue({.hostName = "trade.broker.test", .daysValid = 10, .startsDaysAgo = 20}),
                LinkFailure::CertificateExpired},
           Case{authority().issue({.hostName = "trade.broker.test", .daysValid = 10, .startsDaysAgo = -2}),
                LinkFailure::CertificateNotYetValid},
           Case{CertificateAuthority::issueSelfSigned({.hostName = "trade.broker.test"}),
                LinkFailure::CertificateUntrusted},
           Case{stranger.issue({.hostName = "trade.broker.test"}), LinkFailure::CertificateUntrusted},
           Case{authority().issue({.hostName = "trade.other.test"}), LinkFailure::CertificateForAnother},
           Case{authority().issue({.hostName = "x.broker.test.evil.org"}), LinkFailure::CertificateForAnother},
           Case{authority().issue({.hostName = "notbroker.test"}), LinkFailure::CertificateForAnother},
       }) {
    TestTradingServer server(c.identity);
    Link link(server.serverPort());
    const ApiClientEvent& refused = link.next();
    EXPECT_EQ(summary(refused), "7: 0 0");
    EXPECT_EQ(linkFailureText(refused.failure), linkFailureText(c.failure));
    EXPECT_FALSE(link.thread->PostSsoLogonRequest(logonOf("SL")));
    EXPECT_TRUE(waitFor([&] { return !server.last; }));
    EXPECT_EQ(server.bytes, 0);
  }
}

TEST(TradingLink, GivesUpOnAServerThatIsNotThere) {
  QTcpServer mute;  // accepts, and says nothing
  ASSERT_TRUE(mute.listen(QHostAddress::LocalHost));
  ApiClientSettings hasty;
  hasty.server.connectLimit = std::chrono::milliseconds(100);
  Link toMute(mute.serverPort(), hasty);
  const ApiClientEvent& unanswered = toMute.next();
  EXPECT_EQ(summary(unanswered), "7: 0 0");
  EXPECT_EQ(unanswered.failure, LinkFailure::NoAnswer);

  const quint16 port = mute.serverPort();
  mute.close();
  const LogLines log;
  Link toNobody(port);
  EXPECT_EQ(toNobody.next().failure, LinkFailure::Unreachable);
  EXPECT_TRUE(log.tells("ConnectionRefusedError"));
}

TEST(TradingLink, AServerThatHangsIsGivenUpOnlyWhenItHasAnsweredHeartbeats) {
  platform::TestClock clock;
  for (const bool answers : {true, false}) {
    TestTradingServer server(identity());
    Link link(server.serverPort());
    ASSERT_TRUE(link.connected());
    link.next();
    const auto beat = [&] {
      const qsizetype before = server.received.size();
      link.thread->PostApiRequest("<HEARTBEAT />", nullptr);
      ASSERT_TRUE(waitFor([&] { return server.received.size() > before; }));
    };
    beat();
    if (answers) {
      server.send(server.message("APIReqReply", "HV1", "<ANSWER API=\"HEARTBEAT\" />"));
      ASSERT_TRUE(link.next().data);
    }
    const auto isGivenUpWithin = [&](int seconds) {
      const size_t before = link.events.size();
      for (int i = 0; i < seconds; ++i) {
        clock.advance(std::chrono::seconds(1));
        letTimePass(5);  // the link counts on a thread of its own
      }
      return link.events.size() > before;
    };
    EXPECT_FALSE(isGivenUpWithin(20)) << "nobody has asked it anything";
    beat();
    EXPECT_FALSE(isGivenUpWithin(8));
    EXPECT_EQ(isGivenUpWithin(5), answers);
    if (answers) {
      EXPECT_EQ(link.next().failure, LinkFailure::NoAnswer);
    }
  }
}

TEST(TradingLink, GoesOnAfterBadMessagesUntilTheStreamIsBroken) {
  TestTradingServer server(identity());
  Link link(server.serverPort());
  ASSERT_TRUE(link.connected());
  link.next();
  ASSERT_TRUE(waitFor([&] { return server.last; }));
  const LogLines log;
  for (const char* text : {"no XML", "<TASK><MESSAGE", "<TASK />", "<TASK><MESSAGE Type=\"APIReqReply\" /></TASK>",
                           "<TASK><MESSAGE Type=\"LogonReqReply\" /></TASK>"}) {
    server.sendRaw(EncodeTransportFrame(text));
  }
  EXPECT_EQ(summary(link.next()), "1: 0 0");
  EXPECT_TRUE(log.tells("is no XML"));
  server.sendRaw(BuildTransportFrame("not compressed", 100, CompressedFrame));
  EXPECT_TRUE(log.tells("could not be unpacked"));
  server.sendRaw(EncodeTransportFrame("<TASK />").chopped(1) + 'x');
  EXPECT_TRUE(log.tells("without its end mark"));
  server.send(server.message("Gossip", "", "<ANSWER />"));
  EXPECT_TRUE(log.tells("\"Gossip\" is unknown"));
  server.send(server.message("APIReqReply", "HV77", "<ANSWER API=\"ORDERS_CREATE\" />"));
  EXPECT_TRUE(link.next().data->requester.expired());
  EXPECT_TRUE(log.tells("Nobody asked for the reply ORDERS_CREATE"));
  server.send(server.message("DFReqReply", "", "<PUSH API=\"PUSH_X\" />"));
  EXPECT_EQ(link.next().kind, ApiClientEvent::Push);

  server.sendRaw(QByteArray("\x01\xff\xff\xff\xff", 5) + QByteArray(20, ' '));
  const ApiClientEvent& broken = link.next();
  EXPECT_EQ(summary(broken), "7: 0 1");
  EXPECT_EQ(broken.failure, LinkFailure::Garbled);
  EXPECT_TRUE(log.tells("impossible length"));
  EXPECT_TRUE(waitFor([&] { return !server.last; }));
}

TEST(ApiRequestingQueue, ReferencesComeRoundAgain) {
  CApiRequestingQueue queue;
  for (int i = 1; i < CApiRequestingQueue::LastReference; ++i) queue.add({});
  EXPECT_EQ(queue.add({nullptr, {}, 1}), "HV100000");
  EXPECT_EQ(queue.add({nullptr, {}, 2}), "HV1");
  EXPECT_EQ(queue.find("HV1").callerTag, 2);
}

// One request may be answered in several messages. But a client who stays for days must not carry all requests along.
TEST(ApiRequestingQueue, WhatHasBeenAnsweredIsForgottenAfterAWhile) {
  platform::TestClock clock;
  CApiRequestingQueue queue;
  const QString answered = queue.add({nullptr, {}, 1}), unanswered = queue.add({nullptr, {}, 2});
  EXPECT_EQ(queue.find(answered).callerTag, 1);
  clock.advance(50s);
  EXPECT_EQ(queue.find(answered).callerTag, 1);
  clock.advance(50s);
  EXPECT_EQ(queue.find(answered).callerTag, 0);
  EXPECT_EQ(queue.find(unanswered).callerTag, 2);
}
