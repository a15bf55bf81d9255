#include "net/CQuorvinAPIThread.h"

#include <QThreadPool>

#include "platform/UsersTurn.h"

namespace {

constexpr auto GoodbyeLimit = std::chrono::seconds(3);

}  // namespace

CQuorvinAPIThread::CQuorvinAPIThread(ApiClientSettings settings) : settings_(std::move(settings)) {}

CQuorvinAPIThread::~CQuorvinAPIThread() {
  ended_ = true;
  // The thread comes to this after the requests that were posted before, so those are still sent.
  if (post([this] { quit(); })) saidGoodbye_.try_acquire_for(GoodbyeLimit);
  stop();
}

void CQuorvinAPIThread::end(std::unique_ptr<CQuorvinAPIThread> link) {
  if (!link) return;
  link->ended_ = true;
  link->connected_ = false;
  // The destructor waits until the logoff has been sent: not on this thread, which is that of the windows.
  QThreadPool::globalInstance()->start([last = std::shared_ptr(std::move(link))]() mutable { last.reset(); });
}

bool CQuorvinAPIThread::PostLogonRequest(LogonPost logon) {
  return connected_ && post([this, logon = std::move(logon)]() mutable { client_->Logon(std::move(logon)); });
}

bool CQuorvinAPIThread::PostSsoLogonRequest(LogonPost logon) {
  return connected_ && post([this, logon = std::move(logon)]() mutable { client_->SsoLogon(std::move(logon)); });
}

bool CQuorvinAPIThread::PostApiRequest(const QString& request, CApiProcessor* requester, qintptr callerTag,
                                       bool firstElementOnly) {
  const auto weak = requester ? requester->weak() : std::weak_ptr<CApiProcessor*>();
  return connected_ && post([=, this, askedAt = platform::questionTime()] {
           client_->SendApiRequest(request, weak, callerTag, firstElementOnly, askedAt);
         });
}

bool CQuorvinAPIThread::initInstance() {
  ApiClientSettings settings = settings_;
  settings.callback = [this](ApiClientEvent event) { onClientEvent(std::move(event)); };
  client_ = std::make_unique<CQuorvinAPIClient>(std::move(settings));
  client_->ConnectSsl();
  return true;
}

void CQuorvinAPIThread::exitInstance() {
  client_.reset();
  saidGoodbye_.release();
}

void CQuorvinAPIThread::onClientEvent(ApiClientEvent event) {
  if (ended_) return;
  if (event.kind == ApiClientEvent::Connection) connected_ = event.first != 0;
  if (settings_.callback) settings_.callback(std::move(event));
}
