// The practice market in the test's own thread, behind a line as slow as the test wants it. Its answers come with the
// test's clock, so that an hour at the pads takes seconds, and the same hour can be played again.
#pragma once

#include <QTcpSocket>
#include <QTemporaryDir>

#include <map>

#include "core/XmlNode.h"
#include "net/CApiProcessor.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "practice/PracticeMarket.h"
#include "practice/trading/Request.h"
#include "practice/trading/TradingSession.h"
#include "support/Wait.h"

class LateMarket : public RequestGate {
 private:
  QTemporaryDir folder_;

 public:
  explicit LateMarket(const QString& logonId) : market(folder_.path()) {
    // A session begins with a link. Nothing goes over this one.
    market.trading.listen(QHostAddress::LocalHost);
    link_.connectToHost(QHostAddress::LocalHost, market.trading.serverPort());
    if (!waitFor([this] { return !market.trading.sessions().empty(); })) qFatal("The practice market has no session");
    session_ = market.trading.sessions().front();
    User* user = market.users.findByLogonId(logonId);
    session_->setUser(user);
    session_->setAccounts(market.accounts.ofClient(user->clientCode));
    market.prices.freeze(true);
    CApiProcessor::setGate(this);
  }
  ~LateMarket() override { CApiProcessor::setGate(nullptr); }

  // What becomes of an answer.
  struct Fate {
    std::chrono::milliseconds late{};
    bool isLost = false;
    QByteArray instead;  // in its place
  };
  std::function<Fate(const QString& request)> fateOf = [](const QString&) { return Fate(); };
  std::function<void(const XmlNode& request)> onRequest = [](const XmlNode&) {};

  bool isCut = false;
  // What is on its way goes with the link.
  void cut() {
    isCut = true;
    answers_.clear();
  }

  bool isConnected() const override { return !isCut; }
  void postRequest(const QString& text, CApiProcessor* requester, qintptr callerTag, bool) override {
    const XmlNode element = XmlNode::parse(text);
    if (!element) return;
    onRequest(element);
    const Fate fate = fateOf(element.name());
    const RequestRow* row = findRequest(element.name());
    if (!row || element.name().startsWith(u"PUSH_") || fate.isLost) return;
    Request request{market, *session_, element, row};
    CApiReplyData reply;
    reply.API = element.name();
    reply.element = XmlNode::parse(fate.instead.isEmpty() ? row->answer(request).toUtf8() : fate.instead);
    reply.requestText = std::make_shared<QString>(text);
    reply.callerTag = callerTag;
    reply.askedAt = platform::questionTime();
    reply.sentAt = platform::steadyNow();
    if (requester) reply.requester = requester->weak();
    answers_.emplace(platform::steadyNow() + fate.late, std::move(reply));
  }

  // From now on what it tells of these accounts by itself comes, too: in its order, and this much later.
  void tellOf(const std::vector<const Account*>& accounts, std::function<std::chrono::milliseconds()> late) {
    for (const Account* account : accounts) session_->registrations.insert({account->id, 1});
    market.traffic.onAdded = [this, late = std::move(late)](const TrafficLog::Entry& entry) {
      if (entry.kind != TrafficLog::Entry::Pushed) return;
      lastPushAt_ = std::max(lastPushAt_, platform::steadyNow() + late());
      CApiReplyData push;
      push.element = XmlNode::parse(entry.text);
      push.API = push.element.attr("API");
      push.isPush = true;
      answers_.emplace(lastPushAt_, std::move(push));
    };
  }

  std::optional<std::chrono::milliseconds> nextAnswerAt() const {
    return answers_.empty() ? std::nullopt : std::optional(answers_.begin()->first);
  }
  CApiReplyData takeAnswer() { return std::move(answers_.extract(answers_.begin()).mapped()); }

  PracticeMarket market;

 private:
  QTcpSocket link_;
  TradingSession* session_ = nullptr;
  std::multimap<std::chrono::milliseconds, CApiReplyData> answers_;  // and what is told, by when they come
  std::chrono::milliseconds lastPushAt_{};
};
