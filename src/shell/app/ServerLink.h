// The trading link as the whole program shares it: one connection at a time, and the way out for every request.
#pragma once

#include <functional>
#include <optional>

#include "net/CQuorvinAPIThread.h"
#include "platform/Messages.h"

class CLogonInfo;
struct CServer;

class ServerLink : public RequestGate, private platform::MessageTarget {
 public:
  // Hears everything that the link tells, on the GUI thread, and nothing of a connection that was closed meanwhile.
  explicit ServerLink(std::function<void(ApiClientEvent&)> listener);
  ~ServerLink() override;

  // Ends the connection there was. The listener hears how it goes.
  void open(const CServer& server);
  void close();
  // On a connection that stands: sends what the logon dialogs have collected.
  void logOn(const CLogonInfo& logon);

  // Requests go out once the server knows who is there: a user who has logged on, or a computer that registers.
  bool isConnected() const override { return m_bConnected; }
  void postRequest(const QString& request, CApiProcessor* requester, qintptr callerTag, bool firstElementOnly) override;

  // None without a connection.
  const std::optional<QSslCertificate>& certificate() const { return certificate_; }

 private:
  qintptr onMessage(platform::Message& message) override;
  void follow(const ApiClientEvent& event);

  std::function<void(ApiClientEvent&)> listener_;
  std::unique_ptr<CQuorvinAPIThread> m_pApiThread;
  int connection_ = 0;  // counts them
  bool m_bConnected = false;
  // Even an empty certificate would load the TLS library, and the first window would wait for that.
  std::optional<QSslCertificate> certificate_;
};
