#include "quotes/feed/FramePacer.h"

#include <QThread>

#include "quotes/feed/FeedFixture.h"

namespace {

using FramePacing = FeedFixture;

TEST_F(FramePacing, WhatWasClickedDuringAStandstillFindsThePricesThatStoodThere) {
  int shown = 0;
  QObject window;
  FramePacer pacer(window, [&] { ++shown; });
  pacer.request();
  QThread::msleep(400);
  QCoreApplication::processEvents();  // with the clicks from before
  EXPECT_EQ(shown, 0);
  EXPECT_TRUE(waitFor([&] { return shown == 1; }));
}

}  // namespace
