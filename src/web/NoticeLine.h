// A line below a page, for what the program has to say about it. It stays hidden until then, and never takes the focus.
#pragma once

#include <QFrame>

#include <functional>

class QLabel;
class QPushButton;

class NoticeLine : public QFrame {
 public:
  NoticeLine();

  // With `retry`, a button offers that.
  void say(const QString& sentence, std::function<void()> retry = {});

 private:
  QLabel* const sentence_;
  QPushButton* const retryButton_;
  QPushButton* const closeButton_;
  std::function<void()> retry_;
};
