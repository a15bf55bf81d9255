// A line below a web page for messages about it. It is hidden until `say`, and never takes the focus.
#pragma once

#include <QFrame>

#include <functional>

class QLabel;
class QPushButton;

class NoticeLine : public QFrame {
 public:
  NoticeLine();

  // With `retry`, the line has a button that calls it.
  void say(const QString& sentence, std::function<void()> retry = {});

 private:
  QLabel* const sentence_;
  QPushButton* const retryButton_;
  QPushButton* const closeButton_;
  std::function<void()> retry_;
};
