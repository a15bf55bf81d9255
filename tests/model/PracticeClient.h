// The model as the program runs it: over the real link, with a practice market at the other end.
#pragma once

#include <gtest/gtest.h>

#include <QSslCertificate>

#include "core/CLogonInfo.h"
#include "core/Deployment.h"
#include "model/routing/ReplyDecoder.h"
#include "model/routing/ReplyRouter.h"
#include "model/storages/CMainStorage.h"
#include "net/CQuorvinAPIThread.h"
#include "practice/MarketThread.h"
#include "support/FakeModelHost.h"
#include "support/Wait.h"

class PracticeClient : public testing::Test, protected RequestGate {
 protected:
  PracticeClient();
  ~PracticeClient() override;

  // Connects, logs on as DEMO and chooses the first account of each zone.
  void logon();
  // And loads everything; false when the link has broken on the way.
  bool load();
  // Hands a request on without anybody waiting for the answer.
  void send(const XmlElement& request) { application_.SendRequest(request.text()); }

  MarketThread market;
  FakeModelHost host;
  CMainStorage model;

 private:
  struct Application : CApiProcessor {
    void OnApiReply(const CApiReplyData& reply) override { answers[reply.API] = reply.element; }
    std::map<QString, XmlNode> answers;
  };

  bool isConnected() const override { return link_ && link_->isConnected(); }
  void postRequest(const QString& request, CApiProcessor* requester, qintptr callerTag, bool) override {
    link_->PostApiRequest(request, requester, callerTag);
  }
  void onEvent(ApiClientEvent& event);
  XmlNode ask(const QString& request);

  Application application_;
  ReplyRouter router_{model, application_};
  std::deque<CEAccount> accounts_;
  std::unique_ptr<CQuorvinAPIThread> link_;
  QString clientCode_;
  bool isBroken_ = false;
  QObject here_;
};
