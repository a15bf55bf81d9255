// The client's end of a trading link in a test, and the certificate that it trusts.
#pragma once

#include <deque>

#include "net/CQuorvinAPIThread.h"
#include "practice/setup/CertificateAuthority.h"
#include "support/Wait.h"

inline const CertificateAuthority& authority() {
  static const CertificateAuthority theOne = CertificateAuthority::create();
  return theOne;
}

inline KeyAndCertificate identity() {
  static const KeyAndCertificate theOne = authority().issue({.hostName = "trade.broker.test"});
  return theOne;
}

// The application's side: takes the events over to the test's thread, in order.
class Link {
 public:
  explicit Link(quint16 port, ApiClientSettings settings = {}) {
    if (settings.server.host.isEmpty()) settings.server.host = "127.0.0.1";
    settings.server.port = port;
    settings.server.domain = "broker.test";
    settings.server.authorities = QList{QSslCertificate(authority().own().certificate)};
    settings.callback = [this](ApiClientEvent event) {
      QMetaObject::invokeMethod(&context_, [this, event = std::make_shared<ApiClientEvent>(std::move(event))] {
        events.push_back(std::move(*event));
      });
    };
    thread = std::make_unique<CQuorvinAPIThread>(std::move(settings));
    thread->start();
  }

  bool connected() {
    return waitFor([&] { return !events.empty(); }) && events[0].kind == ApiClientEvent::Connection &&
           events[0].first == 2;
  }
  ApiClientEvent& next() {
    static ApiClientEvent none(ApiClientEvent::Kind(0));
    if (!waitFor([&] { return events.size() > read_; })) return none;
    return events[read_++];
  }

  std::deque<ApiClientEvent> events;
  std::unique_ptr<CQuorvinAPIThread> thread;

 private:
  QObject context_;
  size_t read_ = 0;
};
