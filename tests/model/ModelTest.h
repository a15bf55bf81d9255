// A model with a small market around it: one account in Hong Kong, one in the US.
#pragma once

#include <gtest/gtest.h>

#include "model/routing/ReplyDecoder.h"
#include "model/routing/ReplyRouter.h"
#include "model/storages/CMainStorage.h"
#include "support/FakeGate.h"
#include "support/FakeModelHost.h"

class ModelTest : public testing::Test {
 protected:
  struct Listener : CApiProcessor {
    QStringList replies, pushes;
    void OnApiReply(const CApiReplyData& reply) override { replies << reply.API; }
    void OnApiPush(const CApiReplyData& push) override { pushes << push.API; }
  };

  ModelTest();

  static CEAccount eAccount(const char* id, const char* type, bool isGlobal);

  // As the client's packet thread and the program's queue hand them over.
  void answer(CApiReplyData reply);
  void answerAll();
  void answerUpTo(const QString& api);
  void push(const QByteArray& element);
  void file(const char* api, const QByteArray& element);

  // A whole load, from the logon on.
  void load();
  QStringList sentSince(qsizetype count) const { return gate.requests.mid(count); }

  FakeGate gate;
  FakeModelHost host;
  CEAccount hkAccount = eAccount("H1", "M", false);
  CEAccount globalAccount = eAccount("G1", "MG", true);
  CMainStorage model;
  Listener application;
  ReplyRouter router{model, application};
};
