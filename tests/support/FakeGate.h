// A way out to a server that answers what the test has written down, when the test says so.
#pragma once

#include <QStringList>

#include <deque>
#include <map>

#include "core/XmlNode.h"
#include "net/CApiProcessor.h"
#include "platform/UsersTurn.h"

class FakeGate : public RequestGate {
 public:
  FakeGate() { CApiProcessor::setGate(this); }
  ~FakeGate() override { CApiProcessor::setGate(nullptr); }

  bool connected = true;
  QStringList requests;                   // all that were sent, in order
  std::map<QString, QByteArray> answers;  // by the request's name; others get an empty ANSWERS

  bool isConnected() const override { return connected; }
  void postRequest(const QString& request, CApiProcessor* requester, qintptr callerTag, bool) override {
    requests << request;
    if (nameOf(request).startsWith(u"PUSH_") || request.isEmpty()) return;
    CApiReplyData reply;
    reply.API = nameOf(request);
    reply.requestText = std::make_shared<QString>(request);
    reply.callerTag = callerTag;
    reply.askedAt = platform::questionTime();
    reply.sentAt = platform::steadyNow();
    if (requester) reply.requester = requester->weak();
    waiting_.push_back(std::move(reply));
  }

  // The next answer, as it is now.
  bool hasAnswer() const { return !waiting_.empty(); }
  CApiReplyData takeAnswer() {
    CApiReplyData reply = std::move(waiting_.front());
    waiting_.pop_front();
    const auto answer = answers.find(reply.API);
    reply.element = XmlNode::parse(answer == answers.end() ? QByteArray("<ANSWERS/>") : answer->second);
    return reply;
  }
  // What a lost link takes with it.
  void forgetAnswers() { waiting_.clear(); }

  QStringList namesSent() const {
    QStringList names;
    for (const QString& request : requests) names << nameOf(request);
    return names;
  }

 private:
  static QString nameOf(const QString& request) { return request.section(u' ', 0, 0).mid(1); }

  std::deque<CApiReplyData> waiting_;
};
