// Whose doing it is what runs now. The keyboard, and what is typed, belong to the user: an answer, a push, a timer or a
// page that comes while they work elsewhere may show things, but takes neither.
//
// Application says so around every event, a message goes on as whoever posted it, and whoever delivers an answer says
// when it was asked for. So no window has to do anything. Other threads never act for the user.
#pragma once

#include <chrono>
#include <optional>

namespace platform {

// A key or a click of theirs is being handled.
bool isUserActing();
// Or else something for the window that has had their last key or click: most likely what they wait for.
bool isUsersTurn();
// May what runs now write where the user typed at that time? Only while they act, or as the answer to a later question.
bool mayReplace(std::chrono::milliseconds typedAt);

// Whoever presses sooner after something has changed by itself has not seen it, and means what was there before.
inline constexpr std::chrono::milliseconds kTimeToSee{600};

// When they pressed the key or button that is being handled. After a pause of the program that is long ago: what has
// changed since, they had not seen.
std::chrono::milliseconds pressedAt();

// When a request that is sent now was asked for: what an answer leads to is as old as the question before it.
std::chrono::milliseconds questionTime();

// As long as it lives, what runs is theirs. Tests have one around what a script does in the user's place.
class Turn {
 public:
  enum Whose { Others, Awaited, User };
  struct Mark {
    Whose whose;
    std::chrono::milliseconds askedAt{};    // 0: nobody has asked for it
    std::chrono::milliseconds pressedAt{};  // 0: nobody tells
  };
  static std::optional<Mark> now();  // nothing outside of all events

  explicit Turn(Whose whose, std::chrono::milliseconds askedAt = {}, std::chrono::milliseconds pressedAt = {});
  explicit Turn(std::chrono::milliseconds askedAt);  // an answer, and else as before
  ~Turn();

  // What runs now has asked the user something, and goes on with their answer.
  static void handOn();
  Turn(const Turn&) = delete;
  Turn& operator=(const Turn&) = delete;

 private:
  const std::optional<Mark> before_;
};

}  // namespace platform
