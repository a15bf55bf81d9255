// One of each control, and its picture in each state: for the gallery, and for tests of what all controls must show.
#pragma once

#include <QImage>

#include <span>

class CMultiCombo;
class QWidget;

enum class ControlState { Rest, Hover, Pressed, Focus, Refused, ReadOnly, Disabled };

struct ControlSample {
  const char* name;
  int width, height;  // at zoom level S; 0: its own
  QWidget* (*make)(bool chinese, int zoom);

  // In the program's style and font. Null when the control has no such state. `scale` 1.5 is a screen at 150 %.
  QImage picture(ControlState state, bool chinese = false, int zoom = 0, qreal scale = 1) const;
};

std::span<const ControlSample> controlSamples();

QString either(bool chinese, const char* english, const char* other);
void fillFills(CMultiCombo& box, bool chinese);
