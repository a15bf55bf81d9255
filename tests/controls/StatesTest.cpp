#include <gtest/gtest.h>

#include <QApplication>

#include "controls/ControlSamples.h"
#include "look/Look.h"

TEST(Controls, EveryStateCanBeSeenOnEveryScreen) {
  look::dress();
  using enum ControlState;
  for (const ControlSample& sample : controlSamples()) {
    for (const qreal scale : {1., 1.5, 2.}) {
      const QImage rest = sample.picture(Rest, false, 0, scale);
      for (const ControlState state : {Focus, Refused, ReadOnly, Disabled})
        EXPECT_TRUE(sample.picture(state, false, 0, scale) != rest)
            << sample.name << ", state " << int(state) << " at " << scale;
    }
  }
}
