// The trading link as the application has it: one object for each connection.
//
//   auto link = std::make_unique<CQuorvinAPIThread>(ApiClientSettings{server, demonstration, decoder, callback});
//   link->start();                                        // the callback hears of `Connection`
//   link->PostSsoLogonRequest(logon);                     // … of `SsoLogon`
//   link->PostApiRequest(request, requester);             // … of `Reply`, with the requester in it
//   CQuorvinAPIThread::end(std::move(link));              // logs off; the callback hears nothing more
//
// No call waits for anything.
#pragma once

#include <semaphore>

#include "net/CQuorvinAPIClient.h"
#include "platform/MessageThread.h"

class CQuorvinAPIThread : public platform::MessageThread {
 public:
  explicit CQuorvinAPIThread(ApiClientSettings settings);
  ~CQuorvinAPIThread() override;

  static void end(std::unique_ptr<CQuorvinAPIThread> link);

  // False when there is no connection: nothing was posted then, and no answer will come.
  bool PostLogonRequest(LogonPost logon);
  bool PostSsoLogonRequest(LogonPost logon);
  bool PostApiRequest(const QString& request, CApiProcessor* requester, qintptr callerTag = 0,
                      bool firstElementOnly = false);
  // Only the first element of the reply arrives.
  bool PostApiRequestSingle(const QString& request, CApiProcessor* requester) {
    return PostApiRequest(request, requester, 0, true);
  }

  bool isConnected() const { return connected_; }

 protected:
  bool initInstance() override;
  void exitInstance() override;

 private:
  void onClientEvent(ApiClientEvent event);

  ApiClientSettings settings_;
  std::unique_ptr<CQuorvinAPIClient> client_;  // made, used and ended on the thread
  std::atomic<bool> connected_ = false;
  std::atomic<bool> ended_ = false;
  std::binary_semaphore saidGoodbye_{0};
};
