// Sends a question of a dialog or window to the server, and disables the form until the answer has come. When no answer
// can come any more, the form says so and is enabled again.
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
  // For windows without a DialogForm: how they disable their fields, and show an error. An empty sentence removes the
  // error.
  struct Form {
    std::function<void(bool waits)> setWaiting;
    std::function<void(const QString& sentence)> sayError;
  };
  ServerQuestion(CApiProcessor& asker, Form form);
  ServerQuestion(CApiProcessor& asker, DialogForm& form);

  // Sends a question. Without a connection, nothing is sent, and the user is told.
  void ask(const QString& request);
  // The same for a request that changes something. If no readable answer comes, `doubtId` is the text that says what
  // may have changed. A refusal is told even if the window has closed.
  void change(const QString& request, int doubtId = Text::ChangeInDoubt);
  // True when the reply answers the last question, however late. The form is then enabled again.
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
  std::chrono::milliseconds askedAt_{};  // replies to an equal question that was sent earlier are ignored
  int seconds_ = 0;
  platform::Timer clock_;
};
