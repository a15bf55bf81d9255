// Passes replies and pushes on, on the GUI thread and in the order of their arrival: first to the storages, then a
// reply to the object that has asked, and a push to those that are registered.
#pragma once

#include <vector>

#include "net/CApiProcessor.h"

class CMainStorage;

class ReplyRouter {
 public:
  // `application` sends the requests that follow from a push, and gets their answers.
  ReplyRouter(CMainStorage& model, CApiProcessor& application) : model_(model), application_(application) {}

  void OnApiReplyMessage(const CApiReplyData& reply);
  void OnApiPushMessage(const CApiReplyData& push);

  // From now on until it is gone, `OnApiPush` is called for each push that concerns windows.
  void RegisterProcessor(const CApiProcessor& listener);

 private:
  void tellChanges(const CApiReplyData& filed);
  void onDayEnd(const QString& zone);
  bool handleHere(const CApiReplyData& push);

  CMainStorage& model_;
  CApiProcessor& application_;
  std::vector<std::weak_ptr<CApiProcessor*>> m_mapPushSubscribers;
};
