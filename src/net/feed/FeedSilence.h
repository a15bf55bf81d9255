// Ends the connection to a server of quotes that hangs. It would seem to stand, since the server's system still
// acknowledges every byte.
//
// Silence alone proves nothing: after the close no records come. But a server that works answers each registration with
// the present record of the code. So when nothing has come for a while, a code for which the server has already sent a
// record is registered once more, and something must come within 10 seconds. Another code would not do: it may not
// exist.
#pragma once

#include <functional>
#include <map>

#include "platform/Clock.h"

class FeedSilence {
 public:
  struct Owner {
    std::function<void()> askAgain;  // registers such a code once more, and calls `onAsked`; there may be none
    std::function<void()> hangUp;
  };
  explicit FeedSilence(Owner owner) : owner_(std::move(owner)) {}

  void onConnected();
  void onClosed() { second_.stop(); }
  void onAsked() { isAsked_ = true; }
  void onReceived();

 private:
  void onSecond();

  Owner owner_;
  platform::Timer second_;
  int seconds_ = 0;                 // without a byte
  int lively_ = 0;                  // seconds in which something came, since the last question
  int question_ = 0;                // after how many seconds without a byte it was asked; 0: something has come since
  bool isAsked_ = false;            // since the last byte
  int hungUpAfter_ = 0;             // the question that ended the connection before this one; 0: none did
  std::map<int, int> falseAlarms_;  // in a row, by question
};
