#include "shell/views/ServerQuestion.h"

#include "model/ModelHost.h"
#include "net/LinkFailure.h"
#include "resources/Text.h"

namespace {

constexpr int kPatience = 30;  // seconds

}  // namespace

ServerQuestion::ServerQuestion(CApiProcessor& asker, DialogForm& form)
    : ServerQuestion(asker, Form{[&form](bool resting) { form.setResting(resting); },
                                 [&form](const QString& sentence) { form.sayError(sentence); }}) {
  form.keepRoomForNotice();
}

void ServerQuestion::ask(const QString& request, const QString& doubt) {
  form_.sayError({});
  if (!asker_.SendRequest(request)) return giveUp(textOf(Text::NotConnected));
  request_ = request;
  doubt_ = doubt;
  seconds_ = 0;
  form_.setResting(true);
  clock_.start(std::chrono::seconds(1), [this] { check(); });
}

bool ServerQuestion::isAnsweredBy(const CApiReplyData& reply) {
  if (request_.isEmpty() || !reply.requestText || *reply.requestText != request_) return false;
  forget();
  return true;
}

void ServerQuestion::forget() {
  request_.clear();
  clock_.stop();
  form_.setResting(false);
}

void ServerQuestion::check() {
  const bool isLost = !CApiProcessor::gate()->isConnected();
  if (!isLost && ++seconds_ < kPatience) return;
  const QString& why = textOf(linkFailureText(isLost ? LinkFailure::Lost : LinkFailure::NoAnswer));
  giveUp(doubt_.isEmpty() ? why : why + u'\n' + doubt_);
}

void ServerQuestion::giveUp(const QString& sentence) {
  clock_.stop();
  form_.setResting(false);
  form_.sayError(sentence);
}
