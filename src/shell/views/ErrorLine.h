// The line above a list that says why it is empty or old, so that it does not pass for the server's answer.
#pragma once

#include <QLabel>

#include "look/Look.h"

class ErrorLine : public QLabel {
 public:
  ErrorLine() {
    setTextFormat(Qt::PlainText);
    setWordWrap(true);
    setContentsMargins(8, 0, 8, 5);
    look::setTextColour(*this, look::kError);
    hide();
  }

  void say(const QString& sentence) {
    setText(sentence);
    setVisible(!sentence.isEmpty());
  }
};
