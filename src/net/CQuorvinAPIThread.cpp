#include "net/CQuorvinAPIThread.h"

#include <QThreadPool>

#include "core/AppMessages.h"
#include "platform/UsersTurn.h"

namespace {

constexpr auto GoodbyeLimit = std::chrono::seconds(3);

// What WM_APP_API_COMMAND asks for, in its wParam.
enum Command { Logon = 1, Request = 2, Disconnect = 3, SsoLogon = 5 };

struct ApiRequestPost {
  QString request;
  std::weak_ptr<CApiProcessor*> requester;
  qintptr callerTag = 0;
  bool firstElementOnly = false;
  std::chrono::milliseconds askedAt = platform::questionTime();
};

template <class T>
platform::Message command(Command what, T content) {
  return {WM_APP_API_COMMAND, what, 0, std::make_unique<T>(std::move(content))};
}

std::weak_ptr<CApiProcessor*> weak(const CApiProcessor* requester) {
  return requester ? requester->weak() : std::weak_ptr<CApiProcessor*>();
}

}  // namespace

CQuorvinAPIThread::CQuorvinAPIThread(ApiClientSettings settings) : settings_(std::move(settings)) {}

CQuorvinAPIThread::~CQuorvinAPIThread() {
  ended_ = true;
  // The thread comes to this after the requests that were posted before, so those are still sent.
  if (post({WM_APP_API_COMMAND, Disconnect})) saidGoodbye_.try_acquire_for(GoodbyeLimit);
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
  return connected_ && post(command(Logon, std::move(logon)));
}

bool CQuorvinAPIThread::PostSsoLogonRequest(LogonPost logon) {
  return connected_ && post(command(SsoLogon, std::move(logon)));
}

bool CQuorvinAPIThread::PostApiRequest(const QString& request, CApiProcessor* requester, qintptr callerTag) {
  return connected_ && post(command(Request, ApiRequestPost{request, weak(requester), callerTag, false}));
}

bool CQuorvinAPIThread::PostApiRequestSingle(const QString& request, CApiProcessor* requester) {
  return connected_ && post(command(Request, ApiRequestPost{request, weak(requester), 0, true}));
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

void CQuorvinAPIThread::onThreadMessage(platform::Message& message) {
  if (message.id != WM_APP_API_COMMAND) return;
  switch (message.wParam) {
    case Logon:
      client_->Logon(std::move(*message.payload.get<LogonPost>()));
      break;
    case SsoLogon:
      client_->SsoLogon(std::move(*message.payload.get<LogonPost>()));
      break;
    case Request: {
      auto& post = *message.payload.get<ApiRequestPost>();
      client_->SendApiRequest(post.request, std::move(post.requester), post.callerTag, post.firstElementOnly,
                              post.askedAt);
      break;
    }
    case Disconnect:
      quit();
      break;
  }
}

void CQuorvinAPIThread::onClientEvent(ApiClientEvent event) {
  if (ended_) return;
  if (event.kind == ApiClientEvent::Connection) connected_ = event.first != 0;
  if (settings_.callback) settings_.callback(std::move(event));
}
