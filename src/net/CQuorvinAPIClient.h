// One session with the trading server: envelopes, References, the logon, and what the server answers.
//
// The API thread makes it, connects it and sends through it. Frames are unpacked and parsed on another
// one, the packet thread.
#pragma once

#include <atomic>
#include <mutex>

#include "net/ApiClientEvent.h"
#include "net/CApiRequestingQueue.h"
#include "net/CSSLSocketConnector.h"
#include "net/SecondFactor.h"
#include "net/frames/TransportFrame.h"
#include "platform/MessageThread.h"

struct ApiClientSettings {
  TradingHost server;
  bool demonstration = false;
  ReplyDecoder decoder;
  ApiClientCallback callback;
};

class CQuorvinAPIClient {
 public:
  // A request that is no longer than this fits one message, however badly it compresses.
  static constexpr qsizetype SafeRequestLength = CSSLSocketConnector::LongestMessage - 384;

  explicit CQuorvinAPIClient(ApiClientSettings settings);
  // Logs off, says goodbye and joins the packet thread.
  ~CQuorvinAPIClient();

  // Returns at once; the event Connection tells how it went.
  void ConnectSsl() { connector_.ConnectServer(settings_.server); }

  // Logs on with the logon id, or as a registered computer with the client code. False when that is empty: nothing is
  // sent then.
  bool Logon(LogonPost logon);
  bool SsoLogon(LogonPost logon);
  QString GetSession() const;
  bool SendApiRequest(const QString& request, std::weak_ptr<CApiProcessor*> requester, qintptr callerTag,
                      bool firstElementOnly, std::chrono::milliseconds askedAt = {});

  // Handles the text of one message, on the packet thread.
  void ProcessReply(const QByteArray& utf8);

 private:
  bool LogonReq(LogonPost logon);
  bool LogoffReq() { return SendEnvelope(requests_.NextReference(), {}, "LogoffReq"); }
  bool Logoff() { return !loggedOn_.exchange(false) || LogoffReq(); }
  bool SendEnvelope(const QString& reference, const QString& body, const char* type);
  bool SendText(const QString& text);
  void awaitSignOfLife();

  // On the packet thread
  void ProcessPacketLoop(const QByteArray& bytes);
  int OnLogonReqReply(const XmlNode& message);
  int OnLogoffReqReply(const XmlNode& message);
  void OnAPIReqReply(const XmlNode& message);
  void OnDFReqReply(const XmlNode& message);
  bool OnSecondFactorReply(const XmlNode& reply);
  void OnOneTimeKey(ApiClientEvent::Kind kind, const XmlNode& reply);
  void forgetLogon();
  void OnPinReply(ApiClientEvent::Kind kind, std::optional<VerifiedLogon> logon, const XmlNode& reply);
  bool sendOwnRequest(const QString& request) { return SendEnvelope(requests_.NextReference(), request, "APIReq"); }
  std::unique_ptr<CApiReplyData> readElement(const XmlNode& message, const XmlNode& element) const;

  const ApiClientSettings settings_;
  CApiRequestingQueue requests_;
  std::atomic<bool> firstElementOnly_ = false;
  std::atomic<bool> registering_ = false;
  std::atomic<bool> loggedOn_ = false;
  std::atomic<bool> answersHeartbeats_ = false;
  platform::Timer silence_;  // runs from a heartbeat to the next byte; belongs to the API thread

  mutable std::mutex parameters_;  // guards the next two
  QString session_;
  LogonPost logon_;

  CSSLSocketConnector connector_;
  bool wasSecure_ = false;
  RecordStream<TransportFraming> frames_;  // the packet thread's
  platform::MessageThread packets_;  // gets the bytes and the end of the connection in the order in which they came
};
