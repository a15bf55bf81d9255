// What a dialog or window has asked the server. The form rests until the answer is there. When none can come any more,
// it says so and is usable again.
//
//   void OnChange()                          { question_.ask(request); }
//   void OnApiReply(const CApiReplyData& r)  { if (!question_.isAnsweredBy(r)) return; … }
#pragma once

#include "net/CApiProcessor.h"
#include "platform/Clock.h"
#include "resources/Text.h"
#include "shell/requests/WatchedRequests.h"
#include "shell/views/DialogForm.h"

class ServerQuestion {
 public:
  // What a window that is no DialogForm does in its place. An empty sentence takes the last one back.
  struct Form {
    std::function<void(bool resting)> setResting;
    std::function<void(const QString& sentence)> sayError;
  };
  ServerQuestion(CApiProcessor& asker, Form form);
  ServerQuestion(CApiProcessor& asker, DialogForm& form);

  // Nothing is sent without a connection, and the user is told.
  void ask(const QString& request);
  // The same for what changes something: `doubt` says what may hold already when no answer comes that can be read. The
  // user hears of a refusal though the window has closed.
  void change(const QString& request, int doubtId = Text::ChangeInDoubt);
  // Wakes the form up. An answer that comes late counts as long as nothing else has been asked.
  bool isAnsweredBy(const CApiReplyData& reply);
  void forget();

 private:
  void start(const QString& request, std::chrono::milliseconds askedAt);
  void check();
  void giveUp(const QString& sentence);

  CApiProcessor& asker_;
  const Form form_;
  WatchedRequests changes_;
  int doubtId_ = 0;
  QString request_;
  std::chrono::milliseconds askedAt_{};  // the same may have been asked before
  int seconds_ = 0;
  platform::Timer clock_;
};
