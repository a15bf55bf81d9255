// What surrounds a Program: a fresh practice market, and a computer with empty settings. A test that fails prints what
// the program has logged.
#pragma once

#include <QMutex>
#include <QTemporaryDir>

#include "platform/Clock.h"
#include "program/Program.h"

class JourneyFixture : public testing::Test {
 protected:
  JourneyFixture();
  ~JourneyFixture() override;

  // Registers this computer for a user of the market, as an earlier run would have left it.
  void registerFor(const QString& logonId);
  // From now on time passes for the program and the market only by hand. Before there is a Program.
  platform::TestClock& stopTime();
  // The folder of everything that the program writes.
  QString home() const { return home_.path(); }
  static QStringList logged();

  // What the market does wrong
  void refuseNext(const char* request, const QString& description);
  void ignoreNext(const char* request);
  void cutLinks();
  // What the market has got of this name so far, as it came.
  QStringList received(const char* request);
  // How often the market has been asked this, and a wait until it is more often than `before`.
  int timesAsked(const char* request);
  bool isAsked(const char* request, int before = 0);
  // Until the program has handled all that the market has sent it, and the answers to all that it has asked since.
  void awaitAnswers();

  MarketThread market;

 private:
  QTemporaryDir home_;
  std::optional<platform::TestClock> clock_;
};
