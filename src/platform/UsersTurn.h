// Tells whether the code that runs now handles a key or click of the user, or something that came by itself: an answer,
// a push, a timer. Such code may show things, but never moves the keyboard or replaces typed text while the user works.
//
// Application has a Turn around every event and message, so that windows need none. A message that was posted in the
// user's turn is handled in the user's turn, too. A message from another thread never is.
#pragma once

#include <chrono>
#include <optional>

#include "platform/HandTimes.h"

namespace platform {

// True while a key or click of the user is being handled, or a message that it has led to.
bool isUserActing();
// Also true for what comes by itself to the window of the user's last key or click: most likely, the user waits for it.
bool isUsersTurn();
// True when what runs now is the user's doing, or answers a request that was sent after this time. Else it must not
// replace what the user typed then.
bool wasAskedForSince(std::chrono::milliseconds then);

// When the user pressed the key or button that is being handled; else the time now. When the program has stood still
// since, that is long ago, and the user had not seen what has changed meanwhile.
std::chrono::milliseconds pressedAt();

// The time at which the user asked for a request that is sent now. A request that follows from an answer is as old as
// the request before it.
std::chrono::milliseconds questionTime();

// While a Turn exists, what runs on this thread counts as the doing of `whose`. Tests use a Turn where a script plays
// the user.
class Turn {
 public:
  enum Whose { Others, Awaited, User };
  struct Mark {
    Whose whose;
    std::chrono::milliseconds askedAt{};    // of the request behind it; 0: there was none
    std::chrono::milliseconds pressedAt{};  // 0: unknown
  };
  static std::optional<Mark> now();  // nothing while no event is handled

  explicit Turn(Whose whose, std::chrono::milliseconds askedAt = {}, std::chrono::milliseconds pressedAt = {});
  explicit Turn(std::chrono::milliseconds askedAt);  // for an answer: changes only the time of its request
  ~Turn();

  // What follows on this thread is the user's doing: for code that came by itself, once the user has answered its
  // dialog.
  static void goOnAsUser();
  Turn(const Turn&) = delete;
  Turn& operator=(const Turn&) = delete;

 private:
  const std::optional<Mark> before_;
};

}  // namespace platform
