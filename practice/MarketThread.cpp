#include "practice/MarketThread.h"

#include <QCoreApplication>

namespace {

// The ports of this process. While its market restarts, no test beside it may take them: a client that comes back would
// meet another market there.
Ports ownPorts() {
  const auto first = quint16(20000 + QCoreApplication::applicationPid() % 2400 * 5);
  return {first, quint16(first + 1), quint16(first + 2), quint16(first + 3), quint16(first + 4)};
}

}  // namespace

MarketThread::MarketThread() {
  if (!MarketFolder::prepare(folder(), ownPorts())) qFatal("No practice market in %s", qPrintable(folder()));
  onThread_.moveToThread(&thread_);
  thread_.start();
  restart();
}

MarketThread::~MarketThread() {
  onThread([this] { market_.reset(); });
  thread_.quit();
  thread_.wait();
}

Ports MarketThread::ports() {
  return run([](PracticeMarket& market) { return market.ports(); });
}

void MarketThread::restart() {
  onThread([this] {
    market_.reset();
    market_ = std::make_unique<PracticeMarket>(folder());
    market_->tellsOfHolidays = false;  // no test may depend on the day it runs on
    market_->hasUnseenNews = false;    // nor on when a window takes the keyboard
    market_->prices.freeze(true);      // nor on how long it takes to begin
    if (!market_->start()) qFatal("The practice market does not start");
  });
}

void MarketThread::onThread(const std::function<void()>& work) {
  QMetaObject::invokeMethod(&onThread_, work, Qt::BlockingQueuedConnection);
}
