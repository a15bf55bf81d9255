// Notices a server of quotes that hangs: its computer still acknowledges every byte, so that the line seems to stand.
//
// Its records don't say what they answer, and after the close silence is natural. But a registration is answered with
// the present record of its code, also a repeated one. So when nothing has come for a while, a code that the server has
// told of is registered once more, and it must say something then. Other registrations prove nothing: there may be no
// such code, or nothing to tell.
#pragma once

#include <functional>
#include <map>

#include "platform/Clock.h"

class FeedSilence {
 public:
  struct Owner {
    std::function<void()> askAgain;  // for a code that the server has told of; there may be none
    std::function<void()> hangUp;
  };
  explicit FeedSilence(Owner owner) : owner_(std::move(owner)) {}

  void onConnected();
  void onClosed() { second_.stop(); }
  void onAsked() { isAsked_ = true; }  // again, for such a code
  void onReceived();

 private:
  void onSecond();

  Owner owner_;
  platform::Timer second_;
  int seconds_ = 0;                 // without a byte
  int lively_ = 0;                  // seconds in which something came, since the last question
  int question_ = 0;                // after how many quiet seconds it was asked; 0: something has come since
  bool isAsked_ = false;            // since the last byte
  int hungUpAfter_ = 0;             // which question, on the connection before this one
  std::map<int, int> falseAlarms_;  // in a row, by question
};
