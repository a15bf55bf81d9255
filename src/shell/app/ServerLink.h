// The trading link that the whole program shares: one connection at a time, and the gate for all requests.
#pragma once

#include <functional>
#include <optional>

#include "net/CQuorvinAPIThread.h"
#include "platform/Messages.h"

class CLogonInfo;
struct CServer;

class ServerLink : public RequestGate, private platform::MessageTarget {
 public:
  // `listener` gets all events of the present connection, on the GUI thread, and none of earlier ones.
  explicit ServerLink(std::function<void(ApiClientEvent&)> listener);
  ~ServerLink() override;

  // Closes the present connection and opens a new one. The listener gets the result.
  void open(const CServer& server);
  void close();
  // Sends the data of the logon dialogs over an open connection.
  void logOn(const CLogonInfo& logon);

  // True once the server knows the user who has logged on, or the computer that registers: then requests can be sent.
  bool isConnected() const override { return m_bConnected; }
  void postRequest(const QString& request, CApiProcessor* requester, qintptr callerTag, bool firstElementOnly) override;

  // None without a connection.
  const std::optional<QSslCertificate>& certificate() const { return certificate_; }

 private:
  qintptr onMessage(platform::Message& message) override;
  void follow(const ApiClientEvent& event);

  std::function<void(ApiClientEvent&)> listener_;
  std::unique_ptr<CQuorvinAPIThread> m_pApiThread;
  int connection_ = 0;  // counts the connections
  bool m_bConnected = false;
  // Even an empty certificate would load the TLS library, and the first window would wait for that.
  std::optional<QSslCertificate> certificate_;
};
