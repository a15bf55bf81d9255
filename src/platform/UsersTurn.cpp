#include "platform/UsersTurn.h"

#include <utility>

#include "platform/Clock.h"

namespace platform {
namespace {

thread_local std::optional<Turn::Mark> current;

Turn::Whose whoseNow() { return current ? current->whose : Turn::User; }  // no event: the program starts

}  // namespace

bool isUserActing() { return whoseNow() == Turn::User; }
bool isUsersTurn() { return whoseNow() != Turn::Others; }
bool wasAskedForSince(std::chrono::milliseconds then) { return isUserActing() || then <= current->askedAt; }

std::chrono::milliseconds pressedAt() {
  return isUserActing() && current && current->pressedAt.count() > 0 ? current->pressedAt : steadyNow();
}

std::chrono::milliseconds questionTime() { return isUserActing() ? steadyNow() : current->askedAt; }

std::optional<Turn::Mark> Turn::now() { return current; }

Turn::Turn(Whose whose, std::chrono::milliseconds askedAt, std::chrono::milliseconds pressedAt)
    : before_(std::exchange(current, Mark{whose, askedAt, pressedAt})) {}
Turn::Turn(std::chrono::milliseconds askedAt) : before_(current) {
  if (current) current->askedAt = askedAt;
}
Turn::~Turn() { current = before_; }

void Turn::goOnAsUser() {
  if (current) current->whose = User, current->pressedAt = {};
}

}  // namespace platform
