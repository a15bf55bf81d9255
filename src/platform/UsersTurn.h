// Tells whether the code that runs now handles a key or click of the user, or something that came by itself: an answer,
// a push, a timer. Those may show things, but never move the keyboard or replace typed text while the user works.
//
// Application has a Turn around every event and message, so that windows need none. A message that was posted in the
// user's turn is handled in their turn, too. One from another thread never is.
#pragma once

#include <chrono>
#include <optional>

namespace platform {

// True while a key or click of the user is being handled, or a message that it has led to.
bool isUserActing();
// Also true for what comes by itself to the window of the user's last key or click: most likely, they wait for it.
bool isUsersTurn();
// True when what runs now may overwrite text typed at that time: it is the user's doing, or was asked for later.
bool mayReplace(std::chrono::milliseconds typedAt);

// A key or click that comes sooner than this after a change on the screen is meant for what was there before.
inline constexpr std::chrono::milliseconds kTimeToSee{600};

// When the key or button that is being handled was pressed; else the time now. When the program has stood still since,
// that is long ago, and the user had not seen what has changed meanwhile.
std::chrono::milliseconds pressedAt();

// When the user asked for a request that is sent now. One that an answer leads to is as old as the request before it.
std::chrono::milliseconds questionTime();

// While a Turn exists, what runs on this thread is the doing of `whose`. Tests use one where a script plays the user.
class Turn {
 public:
  enum Whose { Others, Awaited, User };
  struct Mark {
    Whose whose;
    std::chrono::milliseconds askedAt{};    // 0: it was not asked for
    std::chrono::milliseconds pressedAt{};  // 0: unknown
  };
  static std::optional<Mark> now();  // nothing while no event is handled

  explicit Turn(Whose whose, std::chrono::milliseconds askedAt = {}, std::chrono::milliseconds pressedAt = {});
  explicit Turn(std::chrono::milliseconds askedAt);  // for an answer: changes only the time of its request
  ~Turn();

  // Call this after a dialog that the user has answered: what follows is their doing.
  static void handOn();
  Turn(const Turn&) = delete;
  Turn& operator=(const Turn&) = delete;

 private:
  const std::optional<Mark> before_;
};

}  // namespace platform
