#include "practice/MarketThread.h"

MarketThread::MarketThread() {
  if (!MarketFolder::prepare(folder())) qFatal("No practice market in %s", qPrintable(folder()));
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
