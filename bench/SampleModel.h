// The model as the program runs it, with a server that never answers.
#pragma once

#include "model/routing/ReplyDecoder.h"
#include "model/routing/ReplyRouter.h"
#include "model/storages/CMainStorage.h"

class SampleModel : private RequestGate {
 public:
  SampleModel() {
    CApiProcessor::setGate(this);
    router.OnApiReplyMessage(read("EXCHANGE_LISTALL",
                        "<ANSWERS><ROW Exchange='HKG' Zone='ZoneA'/><ROW Exchange='SSE' Zone='ZoneA'/>"
                        "<ROW Exchange='USEX' Zone='ZoneB'/></ANSWERS>"));
  }
  ~SampleModel() override { CApiProcessor::setGate(nullptr); }

  // What the packet thread does.
  static CApiReplyData read(const char* api, const QByteArray& text) {
    CApiReplyData reply;
    reply.API = QLatin1String(api);
    reply.element = XmlNode::parse(text);
    reply.rows = decodeReply(reply.API, reply.element);
    return reply;
  }
  // What the GUI thread does.
  void file(CApiReplyData reply) {
    reply.requester = model.weak();
    router.OnApiReplyMessage(reply);
  }

  CMainStorage model;
  CApiProcessor application;
  ReplyRouter router{model, application};

 private:
  bool isConnected() const override { return true; }
  void postRequest(const QString&, CApiProcessor*, qintptr, bool) override {}
};
