#include "practice/trading/TradingServer.h"

#include <QTimer>

#include <algorithm>

#include "practice/PracticeMarket.h"
#include "practice/trading/TradingSession.h"

TradingServer::TradingServer(PracticeMarket& market) : market_(market) {}
TradingServer::~TradingServer() {
  // Destroyed at once, not later: data that a client still sends must not reach a destroyed market.
  for (auto& session : sessions_) std::default_delete<TradingSession>()(session.release());
}

void TradingServer::incomingConnection(qintptr handle) {
  auto socket = std::make_unique<QSslSocket>();
  if (!socket->setSocketDescriptor(handle)) return;
  socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
  socket->setSslConfiguration(tls_);
  sessions_.emplace_back(new TradingSession(market_, std::move(socket)));
}

std::vector<TradingSession*> TradingServer::sessions() const {
  std::vector<TradingSession*> all;
  for (const auto& session : sessions_) all.push_back(session.get());
  return all;
}

void TradingServer::forget(TradingSession* session) {
  std::erase_if(sessions_, [&](const auto& one) { return one.get() == session; });
}

void TradingServer::pushToAll(const QString& element) { queue({QString(), element}); }

void TradingServer::queue(Push push) {
  pushes_.push_back(std::move(push));
  if (std::exchange(isFlushDue_, true)) return;
  QTimer::singleShot(0, this, [this] { flushPushes(); });
}

void TradingServer::flushPushes() {
  isFlushDue_ = false;
  const std::vector<Push> pushes = std::exchange(pushes_, {});
  if (pushes.empty()) return;
  for (TradingSession* session : sessions()) {
    QStringList wanted;
    for (const Push& push : pushes) {
      if (push.accountId.isEmpty() ? session->user() != nullptr : session->wantsPushesOf(push.accountId)) {
        wanted.append(push.element);
      }
    }
    session->push(wanted);
  }
}
