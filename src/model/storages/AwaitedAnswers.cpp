#include "model/storages/AwaitedAnswers.h"

#include <QDebug>

#include "net/CApiProcessor.h"

void AwaitedAnswers::add(const QString& request) {
  requests_ << request;
  waitOn();
}

void AwaitedAnswers::strike(const CApiReplyData& reply) {
  if (!reply.requestText || !requests_.removeOne(*reply.requestText)) return;
  requests_.isEmpty() ? end() : waitOn();
}

void AwaitedAnswers::forget() {
  silence_.stop();
  requests_.clear();
}

void AwaitedAnswers::waitOn() {
  silence_.startOnce(longestSilence, [this] {
    const RequestGate* gate = CApiProcessor::gate();
    if (!gate || !gate->isConnected()) return forget();
    qWarning() << "The server leaves these without an answer:" << requests_;
    end();
  });
}

void AwaitedAnswers::end() {
  silence_.stop();
  onEnd_(std::exchange(requests_, {}));
}
