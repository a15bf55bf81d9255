#include "shell/views/ServerQuestion.h"

#include "model/ModelHost.h"
#include "net/LinkFailure.h"
#include "resources/Text.h"

namespace {

constexpr int kPatience = 30;  // seconds

}  // namespace

ServerQuestion::ServerQuestion(CApiProcessor& asker, Form form)
    : asker_(asker), form_(std::move(form)), changes_(asker, RequestSubject::Record) {
  changes_.showsDoubtItself = changes_.tellsRefusals = true;
  changes_.onChange = [this] {
    if (!changes_.doubt().isEmpty()) giveUp(textOf(doubtId_));
  };
}

ServerQuestion::ServerQuestion(CApiProcessor& asker, DialogForm& form)
    : ServerQuestion(asker, Form{[&form](bool waits) { form.setWaiting(waits); },
                                 [&form](const QString& sentence) { form.sayError(sentence); }}) {
  form.keepRoomForNotice();
}

void ServerQuestion::ask(const QString& request) {
  form_.sayError({});
  const auto now = platform::steadyNow();
  // Not "Nothing was sent": that could be read of the order or payment in the same window.
  if (!asker_.SendRequest(request)) return giveUp(textOf(Text::LinkLost));
  start(request, now);
}

void ServerQuestion::change(const QString& request, int doubtId) {
  form_.sayError({});
  if (!CApiProcessor::gate()->isConnected()) return giveUp(textOf(Text::NotConnected));
  doubtId_ = doubtId;
  const auto now = platform::steadyNow();
  if (changes_.send(request)) start(request, now);
}

void ServerQuestion::start(const QString& request, std::chrono::milliseconds askedAt) {
  request_ = request;
  askedAt_ = askedAt;
  seconds_ = 0;
  form_.setWaiting(true);
  clock_.start(std::chrono::seconds(1), [this] { check(); });
}

bool ServerQuestion::isAnsweredBy(const CApiReplyData& reply) {
  if (request_.isEmpty() || !reply.requestText || *reply.requestText != request_) return false;
  if (reply.sentAt < askedAt_) return false;
  forget();
  form_.sayError({});  // removes the error that no answer has come
  return true;
}

void ServerQuestion::forget() {
  request_.clear();
  clock_.stop();
  form_.setWaiting(false);
}

void ServerQuestion::check() {
  if (changes_.isWaiting()) return;  // RequestWatch gives up when no answer comes
  const bool isLost = !CApiProcessor::gate()->isConnected();
  if (!isLost && ++seconds_ < kPatience) return;
  giveUp(textOf(linkFailureText(isLost ? LinkFailure::Lost : LinkFailure::NoAnswer)));
}

void ServerQuestion::giveUp(const QString& sentence) {
  clock_.stop();
  form_.setWaiting(false);
  form_.sayError(sentence);
}
