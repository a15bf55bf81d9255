// Controls that show the state of a quote window's connection.
#pragma once

#include <QWidget>

#include "quotes/feed/LineState.h"

class FeedUser;
class FormTexts;
class QHBoxLayout;
class QLabel;

// A sign, with words beside it as long as no quotes come.
class LineLamp : public QWidget {
  Q_OBJECT
 public:
  explicit LineLamp(FormTexts& texts);
  void setState(LineState state);

 private:
  void showState();

  LineState state_ = LineState::Connecting;
  QLabel* words_;
  QLabel* sign_;
};

// The feed's lamp, and the list of its servers to choose from.
QHBoxLayout* feedControls(FormTexts& texts, FeedUser& feed);
