// Plays a day's traffic again: every push that clients have had since the market was started, in its order and at its
// distance from the others, at any speed.
//
// Orders get new versions, so that clients take each push as news. After each round, they have the same records.
#pragma once

#include <QTimer>

#include <vector>

class PracticeMarket;

class Replay {
 public:
  explicit Replay(PracticeMarket& market);

  // How many times faster than it was, and how many times over.
  void start(double speed, int rounds = 1);
  void stop() { next_.stop(); }
  bool isRunning() const { return next_.isActive(); }
  int roundsLeft() const { return isRunning() ? roundsLeft_ : 0; }

 private:
  struct Push {
    qint64 atMs = 0;
    QString account;
    QString element;
  };
  void record();
  void play();
  QString asNews(const QString& element) const;

  PracticeMarket& market_;
  std::vector<Push> pushes_;
  size_t at_ = 0;
  double speed_ = 1;
  int roundsLeft_ = 0;
  QTimer next_;
};
