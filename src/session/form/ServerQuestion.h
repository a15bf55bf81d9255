// What a dialog or window has asked the server. The form rests until the answer is there. When none can come any more,
// it says so and is usable again.
//
//   void OnChange()                          { question_.ask(request); }
//   void OnApiReply(const CApiReplyData& r)  { if (!question_.isAnsweredBy(r)) return; … }
#pragma once

#include "net/CApiProcessor.h"
#include "platform/Clock.h"
#include "session/form/SessionForm.h"

class ServerQuestion {
 public:
  ServerQuestion(CApiProcessor& asker, SessionForm& form) : asker_(asker), form_(form) { form.keepRoomForNotice(); }

  // Nothing is sent without a connection, and the user is told.
  void ask(const QString& request);
  // Wakes the form up. An answer that comes late counts as long as nothing else has been asked.
  bool isAnsweredBy(const CApiReplyData& reply);
  void forget();

 private:
  void check();
  void giveUp(const QString& sentence);

  CApiProcessor& asker_;
  SessionForm& form_;
  QString request_;
  int seconds_ = 0;
  platform::Timer clock_;
};
