// What views, dialogs and storages have in common: they send requests to the trading server, and get its replies and
// pushes.
#pragma once

#include <QString>

#include <memory>

#include "net/CApiReplyData.h"

class CApiProcessor;

// The way out, as a processor sees it. The application provides it; tests put a fake in its place.
class RequestGate {
 public:
  virtual ~RequestGate() = default;
  virtual bool isConnected() const = 0;
  // `requester` may be null: the answer then reaches the storages only.
  virtual void postRequest(const QString& request, CApiProcessor* requester, qintptr callerTag,
                           bool firstElementOnly) = 0;
};

class CApiProcessor {
 public:
  CApiProcessor() = default;
  virtual ~CApiProcessor() = default;
  CApiProcessor(const CApiProcessor&) = delete;
  CApiProcessor& operator=(const CApiProcessor&) = delete;

  virtual void OnApiReply(const CApiReplyData&) {}
  virtual void OnApiPush(const CApiReplyData&) {}
  // Called with each reply and push. Windows override it, so that they are not deleted before it returns.
  virtual void receive(const CApiReplyData& data) { data.isPush ? OnApiPush(data) : OnApiReply(data); }

  // False when the link is down: nothing was sent then and no reply will come.
  bool SendRequest(const QString& request) { return SendRequestWithContext(request, 0); }
  bool SendRequestWithContext(const QString& request, qintptr callerTag);

  // Expires with this processor. Replies are delivered through it, so that a closed window is never called.
  std::weak_ptr<CApiProcessor*> weak() const { return self_; }

  static void setGate(RequestGate* gate);
  static RequestGate* gate();

 private:
  std::shared_ptr<CApiProcessor*> self_ = std::make_shared<CApiProcessor*>(this);
};
