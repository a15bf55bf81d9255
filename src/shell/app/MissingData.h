// The server may refuse a list that the windows show, or the reports that keep them true. An empty list must not pass
// for a loaded one: the user is told once, and the status bar says so until they have asked for it again.
#pragma once

#include <set>

#include "net/CApiProcessor.h"
#include "platform/Messages.h"

class CHalvexClientApp;

class MissingData : public CApiProcessor, private platform::MessageTarget {
 public:
  explicit MissingData(CHalvexClientApp& app) : app_(app) {}

  // Everything is asked for; what is refused is told together, at the end.
  void beginLoad();
  void endLoad();
  // Of every reply, whoever has asked.
  void note(const CApiReplyData& reply);
  // Says what is missing, and asks the server again if the user wants.
  void offerToAskAgain();

  void OnApiReply(const CApiReplyData& reply) override;

 private:
  qintptr onMessage(platform::Message& message) override;
  void tell();

  CHalvexClientApp& app_;
  std::set<int> missing_;  // by their texts
  bool isLoading_ = true;
  bool isOffering_ = false;
};
